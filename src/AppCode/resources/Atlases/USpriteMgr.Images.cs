using GameEngine.ResNS.Atlas;
using GameEngine.Utils;

// While an atlas is loading, its images show a placeholder.
public sealed partial class USpriteMgr
{
    private const string PlaceholderAtlas = "Icon_PreSprite";

    /// <summary>The atlases that are loading, with the images that wait for them.</summary>
    private readonly Dictionary<string, ImageCachedInfoList> _waitingImages = [];

    /// <param name="id">The sprite's name.</param>
    /// <param name="defaultName">A fallback sprite in the same atlas.</param>
    /// <param name="defaultId">The placeholder's name.</param>
    /// <param name="loadCompleteCb">Called once the image shows a sprite of the atlas.</param>
    public void SetImageSprite(
        string atlasName, string id, Image curImg, string? defaultName, string? defaultId, Action? loadCompleteCb)
    {
        ForgetEarlierRequests(atlasName, curImg);
        var info = new ImageCachedInfo(id, defaultName, curImg, loadCompleteCb);
        if (_atlases.ContainsKey(atlasName))
        {
            SetLoadedSprite(atlasName, info);
            return;
        }

        curImg.Sprite = FindSprite(PlaceholderAtlas, defaultId);
        SetImageMat(PlaceholderAtlas, curImg);
        if (_waitingImages.TryGetValue(atlasName, out var waiting))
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
        if (!_waitingImages.TryGetValue(atlasName, out var waiting))
            return;

        var index = waiting.Images.FindIndex(info => info.Id == id && info.Image == curImg);
        if (index >= 0)
            waiting.Images.RemoveAt(index);
    }

    /// <summary>Cancels all pending sprites. The images keep their placeholders.</summary>
    public void CancelAllSetImageSprite()
    {
        foreach (var waiting in _waitingImages.Values)
            waiting.Images.Clear();
    }

    [LuaVisible(false)]
    public void OnLoadUIAtlasComplete(bool result, object? param)
    {
        var (atlasName, atlas) = (AtlasInfo)param!;
        if (!_waitingImages.TryGetValue(atlasName, out var waiting) || waiting.Assets != atlas)
        {
            GameLogger.Warning(
                "isInit({0}), {1} OnLoadUIAtlasComplete no ImageCacheInfoList, delete AssetLoadDict", _isCommonRequested, atlasName);
            atlas.Destroy();
            return;
        }

        Register(atlasName, atlas);

        // The first image is taken each time, since a callback may change the list.
        while (waiting.Images is [var info, ..])
        {
            waiting.Images.RemoveAt(0);
            ShowArrived(atlasName, info);
        }

        if (_waitingImages.GetValueOrDefault(atlasName) == waiting)
            _waitingImages.Remove(atlasName);
    }

    /// <summary>Drops the image's earlier requests, so that an atlas that loads later doesn't replace the new sprite.</summary>
    private void ForgetEarlierRequests(string atlasName, Image img)
    {
        foreach (var (name, waiting) in _waitingImages)
        {
            if (name != atlasName || _atlases.ContainsKey(name))
                waiting.Images.RemoveAll(info => info.Image == img);
        }
    }

    private void LoadAtlas(string atlasName, ImageCachedInfo first)
    {
        var atlas = new AtlasAssetLoadDict();
        _waitingImages.Add(atlasName, new ImageCachedInfoList(atlas, [first]));
        _preparedNames.Remove(atlasName);

        var path = PathOf(atlasName);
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
    }

    private void ShowArrived(string atlasName, ImageCachedInfo info)
    {
        var sprite = FindSprite(atlasName, info.Id);
        if (sprite == null || info.Image == null)
        {
            GameLogger.Info("Set Sprite error, id is {0}", info.Id);
            if (info.Image == null || info.DefaultId == null || info.Image.Sprite is Sprite shown && shown.Name == info.DefaultId)
                return;

            sprite = FindSprite(atlasName, info.DefaultId);
        }

        if (sprite == null)
            return;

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
