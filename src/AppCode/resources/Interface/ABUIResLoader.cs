using Plugins.Base;

namespace GameEngine.ResNS.Atlas;

/// <summary>Loads the resources that all screens share, directly from their bundles.</summary>
public sealed partial class ABUIResLoader : IUIResLoader
{
    public FrameTask PrepareFont(string fontPath) => LoadFont(
        fontPath, "SIMKAI", "Font load error, all text will not display",
        static (bundle, font) => (UIResLoadMgr.Instance.fontAB, UIResLoadMgr.Instance.font) = (bundle, font));

    public FrameTask PrepareFont2(string fontPath) => LoadFont(
        fontPath, "FZGBK", "Font2 load error, all text will not display",
        static (bundle, font) => (UIResLoadMgr.Instance.font2AB, UIResLoadMgr.Instance.font2) = (bundle, font));

    public FrameTask PrepareFlyFont(string fontPath) => LoadFont(
        fontPath, "CYCJH", "Font load error, all text will not display",
        static (bundle, font) => (UIResLoadMgr.Instance.flyFontAB, UIResLoadMgr.Instance.flyfont) = (bundle, font));

    public FrameTask PrepareLoadView(string loadViewPath, Action? onLoadViewSucceed) =>
        ResManager.Instance.SimLoadRes(loadViewPath, asset =>
        {
            if (asset is SceneObject template)
                UIResLoadMgr.Instance.ShowLoadView(template, onLoadViewSucceed);
            else
                UIResLoadMgr.Instance.UnbindLoadView();
        });

    private static FrameTask LoadFont(string path, string name, string error, Action<Bundle, Font?> onLoaded) =>
        ResManager.Instance.SimLoadAB(path, loaded =>
        {
            if (loaded is Bundle bundle)
                onLoaded(bundle, bundle.Load<Font>(name));
            else
                BaseLogger.Error(error);
        });
}
