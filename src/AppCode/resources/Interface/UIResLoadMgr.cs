using System.Collections;
using GameEngine;
using GameEngine.ResNS;
using GameEngine.ResNS.Atlas;

/// <summary>Manages the resources that all screens share: three fonts, the loading view and the atlases loaded at the start.</summary>
[LuaVisible]
public sealed partial class UIResLoadMgr
{
    private static readonly PerRun<UIResLoadMgr> s_instance = new(static () => new UIResLoadMgr(), static shared => shared.ReleaseAllRes());

    private readonly IUIResLoader _loader = new ABUIResLoader();

    private UIResLoadMgr()
    {
    }

    public static UIResLoadMgr Instance => s_instance.Value;

    /// <summary>Loads the font unless it is already loaded.</summary>
    public IEnumerator IEPrepareFont(string fontPath)
    {
        yield return font != null ? null : _loader.PrepareFont(fontPath);
    }

    public IEnumerator IEPrepareFont2(string fontPath)
    {
        yield return font2 != null ? null : _loader.PrepareFont2(fontPath);
    }

    public IEnumerator IEPrepareFlyFont(string fontPath)
    {
        yield return flyfont != null ? null : _loader.PrepareFlyFont(fontPath);
    }

    /// <summary>Loads the loading view and shows it in place of the current one.</summary>
    public IEnumerator IEPrepareLoadView(string loadViewPath, Action? onLoadViewSucceed)
    {
        yield return _loader.PrepareLoadView(loadViewPath, onLoadViewSucceed);
    }

    /// <summary>
    /// Loads atlas bundles in parallel and keeps them until they are taken. If there are no paths, the callbacks aren't called.
    /// </summary>
    public void PrepareAtlasRes(string[] atlasPaths, Action? onAllLoaded, Action? onOneLoaded) =>
        _loader.PrepareAtlasRes(atlasPaths, onAllLoaded, onOneLoaded);

    public Bundle? GetAtlasRes(string atlas) => _loader.GetAtlasRes(atlas);

    /// <summary>Removes a loaded bundle, which then belongs to the caller.</summary>
    public Bundle? PopAtlasRes(string atlas) => _loader.PopAtlasRes(atlas);

    /// <summary>Removes a loaded bundle without closing it.</summary>
    public void RemoveAtlasRes(string atlas) => _loader.RemoveAtlasRes(atlas);

    public void DestroyAtlasRes(string atlas) => _loader.DestroyAtlasRes(atlas);

    [LuaVisible(false)]
    public void ReleaseAllAtlasRes() => _loader.ReleaseAllAtlasRes();

    public void ReleaseAllRes()
    {
        ReleaseAllFontRes();
        ReleaseAllAtlasRes();
    }

    /// <summary>Destroys unused cached resources and runs a garbage collection.</summary>
    public void ClearRes() => ResManager.Instance.Clearup();

    public void ClearUnusedAssets() => AssetMemory.CollectUnused();
}
