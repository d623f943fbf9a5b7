using Plugins.Base;
using Plugins.UI;

// The loading view.
public sealed partial class UIResLoadMgr
{
    private const string LoadViewParentPath = "UIRoot/Canvas/TopView";

    internal partial void ShowLoadView(SceneObject template, Action? onLoadViewSucceed)
    {
        if (loadViewGO != null)
            loadViewGO.DestroyNow();

        var parent = SceneObject.Find(LoadViewParentPath);
        var view = template.Instantiate("LoadingView", parent == null ? null : parent.Transform);
        loadViewGO = view;
        var background = CommonBG.Instance.AddBG(view.Transform, CommonBG.CommonBgFitMode.ShowAll);
        AreaLogoMgr.ApplyToTransform(view.Transform);
        try
        {
            onLoadViewSucceed?.Invoke();
        }
        catch (Exception exception)
        {
            BaseLogger.Error("UIResLoadMgr PrepareLoadView onLoadViewLoaded Error ({0})", exception.Message);
        }

        GameLoadingView.Instance.SetViewGO(view, background);
    }

    internal partial void UnbindLoadView() => GameLoadingView.Instance.SetViewGO(null, null);
}
