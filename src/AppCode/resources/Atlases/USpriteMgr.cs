using GameEngine;
using GameEngine.ResNS.Atlas;
using GameEngine.UpdateSys;
using GameEngine.Utils;

/// <summary>Loads sprite atlases and provides their sprites by name.</summary>
[LuaVisible]
public sealed partial class USpriteMgr
{
    private const string AtlasSuffix = ".assetbundle";

    private static readonly PerRun<USpriteMgr> s_instance = new(static () => new USpriteMgr(), static sprites => sprites.Destroy());

    private readonly Dictionary<string, AssetLoadDict> _atlases = [];

    /// <summary>Missing sprites that have been logged.</summary>
    private readonly HashSet<(string Atlas, string Sprite)> _missingSprites = [];

    private string _atlasBasePath = "UI/Atlas/asset/";

    /// <summary>The map variant's counterpart of <see cref="_atlasBasePath"/>.</summary>
    private string _atlasThemeParkMapBasePath = "UI/Atlas/asset/";

    private bool _isCommonRequested;

    /// <summary>Whether loading the common atlases has ended, successfully or not.</summary>
    private bool _isCommonLoaded;

    /// <summary>Common atlases whose sprites aren't available yet.</summary>
    private List<string> _preparedNames = [];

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
        if (_isCommonRequested)
            return;

        _isCommonRequested = true;
        _preparedNames = [.. dependAtlasNames, .. undependAtlasNames];
        UIResLoadMgr.Instance.PrepareAtlasRes([.. _preparedNames.Select(PathOfCommon)], () =>
        {
            _isCommonLoaded = true;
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
        if (!_isCommonLoaded)
            return;

        foreach (var name in _preparedNames)
        {
            if (UIResLoadMgr.Instance.PopAtlasRes(PathOfCommon(name)) is not Bundle bundle)
                continue;

            var atlas = new AtlasAssetLoadDict();
            atlas.SetRes(bundle, name, null, needDependKeep: true, null);
            Register(name, atlas);
        }

        _preparedNames = [];
    }

    /// <summary>Returns null if the atlas isn't loaded or has no such sprite. This is logged once per sprite.</summary>
    public Sprite? GetSprite(string atlasName, string? spriteName)
    {
        var sprite = FindSprite(atlasName, spriteName);
        if (sprite == null && !string.IsNullOrEmpty(spriteName) && _missingSprites.Add((atlasName, spriteName)))
        {
            GameConsole.Warn(_atlases.ContainsKey(atlasName)
                ? $"The atlas {atlasName} has no sprite {spriteName}."
                : $"The atlas {atlasName} is not loaded, so there is no sprite {spriteName}.");
        }

        return sprite;
    }

    /// <summary>The material for images that use the atlas; null if it has none.</summary>
    public Material? GetMat(string atlasName) => GetAsset<Material>(atlasName, atlasName + "_mat");

    /// <summary>Unloads all atlases.</summary>
    public void Destroy()
    {
        CancelAllSetImageSprite();
        _waitingImages.Clear();
        foreach (var atlas in _atlases.Values)
            atlas.Destroy();
        _atlases.Clear();
        _isCommonRequested = false;
        _isCommonLoaded = false;
    }

    /// <summary>Like <see cref="GetSprite"/>, but logs nothing if the sprite is missing.</summary>
    internal Sprite? FindSprite(string atlasName, string? spriteName) => GetAsset<Sprite>(atlasName, spriteName);

    private void Register(string atlasName, AssetLoadDict atlas)
    {
        var isNew = _atlases.TryAdd(atlasName, atlas);
        GameLogger.Assert(isNew, "{0} is loaded already", atlasName);
        if (!isNew)
            atlas.Destroy();
    }

    private T? GetAsset<T>(string atlasName, string? name) where T : EngineObject =>
        _atlases.TryGetValue(atlasName, out var atlas) && name != null ? atlas.GetAsset<T>(name) : null;

    private string PathOfCommon(string atlasName) => _atlasThemeParkMapBasePath + atlasName + AtlasSuffix;

    /// <summary>"folder/|name" is an atlas below that folder. Other names belong to the map variant.</summary>
    private string PathOf(string atlasName) => atlasName.Split('|', 2) is [var folder, var name]
        ? folder + _atlasBasePath + name + AtlasSuffix
        : PathOfCommon(atlasName);
}
