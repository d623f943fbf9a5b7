using Plugins.UI;

public sealed partial class UIResLoadMgr
{
    partial void AddBackground(SceneObject view, ref SceneObject? background) =>
        background = CommonBG.Instance.AddBG(view.Transform, CommonBG.CommonBgFitMode.ShowAll);

    partial void AddLogo(SceneObject view) => AreaLogoMgr.ApplyToTransform(view.Transform);

    partial void BindLoadView(SceneObject? view, SceneObject? background) => GameLoadingView.Instance.SetViewGO(view, background);
}
