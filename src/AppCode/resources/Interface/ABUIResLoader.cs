using Plugins.Base;

namespace GameEngine.ResNS.Atlas;

/// <summary>Loads the resources that all screens share, directly from their bundles.</summary>
public sealed class ABUIResLoader : IUIResLoader
{
    /// <summary>Loaded bundles that haven't been taken yet, by path.</summary>
    private readonly Dictionary<string, Bundle> _preparedAtlases = [];

    public Coroutine PrepareFont(string fontPath) => LoadFont(
        fontPath, "SIMKAI", "Font load error, all text will not display",
        static (bundle, font) => (UIResLoadMgr.Instance.fontAB, UIResLoadMgr.Instance.font) = (bundle, font));

    public Coroutine PrepareFont2(string fontPath) => LoadFont(
        fontPath, "FZGBK", "Font2 load error, all text will not display",
        static (bundle, font) => (UIResLoadMgr.Instance.font2AB, UIResLoadMgr.Instance.font2) = (bundle, font));

    public Coroutine PrepareFlyFont(string fontPath) => LoadFont(
        fontPath, "CYCJH", "Font load error, all text will not display",
        static (bundle, font) => (UIResLoadMgr.Instance.flyFontAB, UIResLoadMgr.Instance.flyfont) = (bundle, font));

    public Coroutine PrepareLoadView(string loadViewPath, Action? onLoadViewSucceed) =>
        ResManager.Instance.SimLoadRes(loadViewPath, asset =>
        {
            if (asset is SceneObject template)
                UIResLoadMgr.Instance.ShowLoadView(template, onLoadViewSucceed);
            else
                UIResLoadMgr.Instance.UnbindLoadView();
        });

    public void PrepareAtlasRes(string[] atlasPaths, Action? onAllLoaded, Action? onOneLoaded)
    {
        var remaining = atlasPaths.Length;
        foreach (var path in atlasPaths)
        {
            ResManager.Instance.SimLoadAB(path, loaded =>
            {
                KeepAtlas(path, loaded);
                InvokeCallback(onOneLoaded, "UIResLoadMgr PrepareAtlasRes onOneLoaded ({0})");
                if (--remaining == 0)
                    InvokeCallback(onAllLoaded, "UIResLoadMgr PrepareAtlasRes onAllLoaded ({0})");
            });
        }
    }

    public Bundle? GetAtlasRes(string atlas) => _preparedAtlases.GetValueOrDefault(atlas);

    public Bundle? PopAtlasRes(string atlas) => _preparedAtlases.Remove(atlas, out var bundle) ? bundle : null;

    public void RemoveAtlasRes(string atlas) => _preparedAtlases.Remove(atlas);

    public void DestroyAtlasRes(string atlas)
    {
        if (_preparedAtlases.Remove(atlas, out var bundle))
            bundle.Close(destroyAssets: true);
    }

    public void ReleaseAllAtlasRes()
    {
        foreach (var bundle in _preparedAtlases.Values)
            bundle.Close(destroyAssets: true);
        _preparedAtlases.Clear();
    }

    private static Coroutine LoadFont(string path, string fontName, string error, Action<Bundle, Font?> onLoaded) =>
        ResManager.Instance.SimLoadAB(path, loaded =>
        {
            if (loaded is Bundle bundle)
                onLoaded(bundle, bundle.Load<Font>(fontName));
            else
                BaseLogger.Error(error);
        });

    private static void InvokeCallback(Action? callback, string errorFormat)
    {
        try
        {
            callback?.Invoke();
        }
        catch (Exception exception)
        {
            BaseLogger.Error(errorFormat, exception.Message);
        }
    }

    private void KeepAtlas(string path, EngineObject? loaded)
    {
        if (loaded is Bundle bundle)
        {
            _preparedAtlases[path] = bundle;

            // Decodes the texture in the background so that it is ready when the sprites are needed.
            if (bundle.AssetNames.Count > 0)
                bundle.LoadAsync(bundle.AssetNames[^1]);
        }
        else if (loaded != null)
        {
            BaseLogger.Error("Atlas Load {0} is not AssetBundle ({1})", path, loaded.GetType().Name);
        }
        else
        {
            BaseLogger.Error("Atlas Load {0} Error", path);
        }
    }
}
