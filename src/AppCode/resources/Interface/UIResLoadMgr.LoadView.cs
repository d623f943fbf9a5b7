using Plugins.Base;

public sealed partial class UIResLoadMgr
{
    private const string ParentPath = "UIRoot/Canvas/TopView";

    /// <summary>Null until the first view is loaded.</summary>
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

    /// <summary>Adds the common background behind the view. Like the next two methods, this is implemented in the boot folder.</summary>
    partial void AddBackground(SceneObject view, ref SceneObject? background);

    /// <summary>Adds the regional logo to the view.</summary>
    partial void AddLogo(SceneObject view);

    /// <summary>Connects the view to the loading screen's progress. Null disconnects it.</summary>
    partial void BindLoadView(SceneObject? view, SceneObject? background);
}
