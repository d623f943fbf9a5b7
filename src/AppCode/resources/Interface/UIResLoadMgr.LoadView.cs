using Plugins.Base;

public sealed partial class UIResLoadMgr
{
    private const string ParentPath = "UIRoot/Canvas/TopView";

    /// <summary>None until the first one is loaded.</summary>
    public SceneObject? loadViewGO { get; set; }

    internal void ShowLoadView(SceneObject template, Action? onLoadViewSucceed)
    {
        if (loadViewGO != null)
            loadViewGO.DestroyNow();

        var parent = SceneObject.Find(ParentPath);
        var view = template.Instantiate("LoadingView", parent == null ? null : parent.Transform);
        loadViewGO = view;
        SceneObject? background = null;
        AddBackground(view, ref background);
        AddLogo(view);
        try
        {
            onLoadViewSucceed?.Invoke();
        }
        catch (Exception exception)
        {
            BaseLogger.Error("UIResLoadMgr PrepareLoadView onLoadViewLoaded Error ({0})", exception.Message);
        }

        BindLoadView(view, background);
    }

    internal void UnbindLoadView() => BindLoadView(null, null);

    /// <summary>Puts the common background under the view. This and the next two are written in the boot's folder.</summary>
    partial void AddBackground(SceneObject view, ref SceneObject? background);

    /// <summary>Puts the region's logo on the view.</summary>
    partial void AddLogo(SceneObject view);

    /// <summary>Lets the loading screen's controller show its progress there; none unbinds it.</summary>
    partial void BindLoadView(SceneObject? view, SceneObject? background);
}
