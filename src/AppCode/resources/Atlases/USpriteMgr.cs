using GameEngine;
using GameEngine.ResNS.Atlas;
using GameEngine.UpdateSys;
using GameEngine.Utils;
using Plugins.Common;

/// <summary>Loads sprite atlases and provides their sprites by name.</summary>
[LuaVisible]
public sealed class USpriteMgr
{
    private const string PlaceholderAtlas = "Icon_PreSprite";

    private static readonly SessionSingleton<USpriteMgr> s_instance =
        new(static () => new USpriteMgr(), static sprites => sprites.Destroy());

    private readonly Dictionary<string, AssetLoadDict> _atlases = [];

    /// <summary>Missing sprites that have been logged.</summary>
    private readonly HashSet<(string Atlas, string Sprite)> _missingSprites = [];

    private string _atlasBasePath = "UI/Atlas/asset/";

    /// <summary>Like <see cref="_atlasBasePath"/>, but in the folder of the map variant.</summary>
    private string _atlasThemeParkMapBasePath = "UI/Atlas/asset/";

    private bool _areCommonAtlasesRequested;

    /// <summary>Whether loading the common atlases has ended, successfully or not.</summary>
    private bool _areCommonAtlasesLoaded;

    /// <summary>Common atlases whose sprites aren't available yet.</summary>
    private List<string> _pendingAtlasNames = [];

    /// <summary>The atlases that are loading, with the images that wait for them.</summary>
    private readonly Dictionary<string, ImageCachedInfoList> _waitingImagesByAtlas = [];

    private USpriteMgr()
    {
    }

    public static USpriteMgr Instance => s_instance.Value;

    /// <param name="basePath">Must end with a slash.</param>
    public void SetAtlasBasePath(string basePath)
    {
        GameLogger.Assert(basePath.EndsWith('/'));
        _atlasBasePath = basePath;
        _atlasThemeParkMapBasePath = GameTPHelper.GetTPMapPath(basePath);
    }

    /// <summary>Loads the common atlases on the first call. <see cref="InitAtlas"/> then makes their sprites available.</summary>
    public void PrepareAtlas(string[] dependAtlasNames, string[] undependAtlasNames, Action? onAllLoaded, Action? onOneLoaded)
    {
        if (_areCommonAtlasesRequested)
            return;

        _areCommonAtlasesRequested = true;
        _pendingAtlasNames = [.. dependAtlasNames, .. undependAtlasNames];
        UIResLoadMgr.Instance.PrepareAtlasRes([.. _pendingAtlasNames.Select(GetCommonAtlasPath)], () =>
        {
            _areCommonAtlasesLoaded = true;
            try
            {
                onAllLoaded?.Invoke();
            }
            catch (Exception exception)
            {
                GameLogger.Error("USpriteMgr Init onAllLoaded Error ({0})", exception.Message);
            }
        }, onOneLoaded);
    }

    /// <summary>Makes the sprites of the common atlases available.</summary>
    public void InitAtlas()
    {
        if (!_areCommonAtlasesLoaded)
            return;

        foreach (var name in _pendingAtlasNames)
        {
            if (UIResLoadMgr.Instance.PopAtlasRes(GetCommonAtlasPath(name)) is not Bundle bundle)
                continue;

            var atlas = new AtlasAssetLoadDict();
            atlas.SetRes(bundle, name, null, needDependKeep: true, null);
            RegisterAtlas(name, atlas);
        }

        _pendingAtlasNames = [];
    }

    /// <summary>Returns null if the atlas isn't loaded or has no such sprite. This is logged once per sprite.</summary>
    public Sprite? GetSprite(string atlasName, string? spriteName)
    {
        var sprite = FindSprite(atlasName, spriteName);
        if (sprite == null)
            LogMissingSpriteOnce(atlasName, spriteName);
        return sprite;
    }

    /// <summary>The material for images that use the atlas; null if it has none.</summary>
    public Material? GetMat(string atlasName) => GetAsset<Material>(atlasName, atlasName + "_mat");

    /// <summary>Unloads all atlases.</summary>
    public void Destroy()
    {
        CancelAllSetImageSprite();
        _waitingImagesByAtlas.Clear();
        foreach (var atlas in _atlases.Values)
            atlas.Destroy();
        _atlases.Clear();
        _areCommonAtlasesRequested = false;
        _areCommonAtlasesLoaded = false;
    }

    /// <summary>Shows a sprite in an image. While the atlas is loading, the image shows a placeholder.</summary>
    /// <param name="id">The sprite's name.</param>
    /// <param name="defaultName">A fallback sprite in the same atlas.</param>
    /// <param name="defaultId">The placeholder's name.</param>
    /// <param name="loadCompleteCb">Called once the image shows a sprite of the atlas.</param>
    public void SetImageSprite(
        string atlasName, string id, Image curImg, string? defaultName, string? defaultId, Action? loadCompleteCb)
    {
        DropEarlierRequests(atlasName, curImg);
        var info = new ImageCachedInfo(id, defaultName, curImg, loadCompleteCb);
        if (_atlases.ContainsKey(atlasName))
        {
            SetLoadedSprite(atlasName, info);
            return;
        }

        curImg.Sprite = FindSprite(PlaceholderAtlas, defaultId);
        SetImageMat(PlaceholderAtlas, curImg);
        if (_waitingImagesByAtlas.TryGetValue(atlasName, out var waiting))
            waiting.Images.Add(info);
        else
            LoadAtlas(atlasName, info);
    }

    /// <summary>Gives an image the atlas's material, if there is one.</summary>
    [LuaVisible(false)]
    public void SetImageMat(string atlasName, Image img)
    {
        var material = GetMat(atlasName);
        if (material != null)
            img.Material = material;
    }

    /// <summary>Cancels a pending sprite. The image keeps its placeholder.</summary>
    public void CancelSetImageSprite(string atlasName, string id, Image curImg)
    {
        if (!_waitingImagesByAtlas.TryGetValue(atlasName, out var waiting))
            return;

        var index = waiting.Images.FindIndex(info => info.Id == id && info.Image == curImg);
        if (index >= 0)
            waiting.Images.RemoveAt(index);
    }

    /// <summary>Cancels all pending sprites. The images keep their placeholders.</summary>
    public void CancelAllSetImageSprite()
    {
        foreach (var waiting in _waitingImagesByAtlas.Values)
            waiting.Images.Clear();
    }

    [LuaVisible(false)]
    public void OnLoadUIAtlasComplete(bool result, object? param)
    {
        var (atlasName, atlas) = (AtlasInfo)param!;
        if (!_waitingImagesByAtlas.TryGetValue(atlasName, out var waiting) || waiting.Assets != atlas)
        {
            GameLogger.Warning(
                "isInit({0}), {1} OnLoadUIAtlasComplete no ImageCacheInfoList, delete AssetLoadDict",
                _areCommonAtlasesRequested, atlasName);
            atlas.Destroy();
            return;
        }

        RegisterAtlas(atlasName, atlas);

        // The first image is taken each time, since a callback may change the list.
        while (waiting.Images is [var info, ..])
        {
            waiting.Images.RemoveAt(0);
            ShowAwaitedSprite(atlasName, info);
        }

        if (_waitingImagesByAtlas.GetValueOrDefault(atlasName) == waiting)
            _waitingImagesByAtlas.Remove(atlasName);
    }

    /// <summary>Like <see cref="GetSprite"/>, but logs nothing if the sprite is missing.</summary>
    internal Sprite? FindSprite(string atlasName, string? spriteName) => GetAsset<Sprite>(atlasName, spriteName);

    private void LogMissingSpriteOnce(string atlasName, string? spriteName)
    {
        if (string.IsNullOrEmpty(spriteName) || !_missingSprites.Add((atlasName, spriteName)))
            return;

        GameConsole.Warn(_atlases.ContainsKey(atlasName)
            ? $"The atlas {atlasName} has no sprite {spriteName}."
            : $"The atlas {atlasName} is not loaded, so there is no sprite {spriteName}.");
    }

    private void RegisterAtlas(string atlasName, AssetLoadDict atlas)
    {
        var isNew = _atlases.TryAdd(atlasName, atlas);
        GameLogger.Assert(isNew, "{0} is loaded already", atlasName);
        if (!isNew)
            atlas.Destroy();
    }

    private T? GetAsset<T>(string atlasName, string? name) where T : EngineObject =>
        _atlases.TryGetValue(atlasName, out var atlas) && name != null ? atlas.GetAsset<T>(name) : null;

    private string GetCommonAtlasPath(string atlasName) => _atlasThemeParkMapBasePath + atlasName + DriverCommPaths.ABFilePostfix;

    /// <summary>"folder/|name" stands for an atlas below that folder, any other name for one in the folder of the map variant.</summary>
    private string GetAtlasPath(string atlasName) => atlasName.Split('|', 2) is [var folder, var name]
        ? folder + _atlasBasePath + name + DriverCommPaths.ABFilePostfix
        : GetCommonAtlasPath(atlasName);

    /// <summary>Drops the image's earlier requests so that an atlas that loads later doesn't replace the new sprite.</summary>
    private void DropEarlierRequests(string atlasName, Image img)
    {
        foreach (var (name, waiting) in _waitingImagesByAtlas)
        {
            if (name != atlasName || _atlases.ContainsKey(name))
                waiting.Images.RemoveAll(info => info.Image == img);
        }
    }

    private void LoadAtlas(string atlasName, ImageCachedInfo first)
    {
        var atlas = new AtlasAssetLoadDict();
        _waitingImagesByAtlas.Add(atlasName, new ImageCachedInfoList(atlas, [first]));
        _pendingAtlasNames.Remove(atlasName);

        var path = GetAtlasPath(atlasName);
        var info = new AtlasInfo(atlasName, atlas);
        if (UIResLoadMgr.Instance.PopAtlasRes(path) is Bundle prepared)
            atlas.SetRes(prepared, atlasName, OnLoadUIAtlasComplete, needDependKeep: true, info);
        else
            atlas.Load(path, OnLoadUIAtlasComplete, needDependKeep: true, info);
    }

    private void SetLoadedSprite(string atlasName, ImageCachedInfo info)
    {
        var sprite = FindSprite(atlasName, info.Id);
        if (sprite == null)
        {
            sprite = FindSprite(atlasName, info.DefaultId);
            GameLogger.Warning("{0}图集里{1}(Sprite type)不存在 [控件:{2}]", atlasName, info.Id, info.Image.Name);
        }

        if (sprite != null)
            Show(atlasName, sprite, info);
        else
            LogMissingSpriteOnce(atlasName, info.Id);
    }

    private void ShowAwaitedSprite(string atlasName, ImageCachedInfo info)
    {
        var sprite = FindSprite(atlasName, info.Id);
        if (sprite == null || info.Image == null)
        {
            GameLogger.Info("Set Sprite error, id is {0}", info.Id);
            if (info.Image == null || info.Image.Sprite is Sprite shown && shown.Name == info.DefaultId)
                return;

            sprite = FindSprite(atlasName, info.DefaultId);
        }

        if (sprite == null)
        {
            LogMissingSpriteOnce(atlasName, info.Id);
            return;
        }

        try
        {
            Show(atlasName, sprite, info);
        }
        catch (Exception exception)
        {
            GameLogger.Error("{0} loadCompleteCb error ({1})", atlasName, exception.Message);
        }
    }

    private void Show(string atlasName, Sprite sprite, ImageCachedInfo info)
    {
        info.Image.Sprite = sprite;
        SetImageMat(atlasName, info.Image);
        info.OnLoaded?.Invoke();
    }

    /// <summary>The parameter of <see cref="OnLoadUIAtlasComplete"/>.</summary>
    private sealed record AtlasInfo(string Name, AssetLoadDict Assets);

    /// <summary>An image that waits for its atlas.</summary>
    private sealed record ImageCachedInfo(string Id, string? DefaultId, Image Image, Action? OnLoaded);

    private sealed record ImageCachedInfoList(AssetLoadDict Assets, List<ImageCachedInfo> Images);
}
