using System.Collections;
using GameEngine;
using GameEngine.ResNS;
using GameEngine.ResNS.Atlas;

/// <summary>Holds what all screens share: three fonts, the loading view, and the atlases that are loaded at the start.</summary>
[LuaVisible]
public sealed partial class UIResLoadMgr
{
    private static readonly PerRun<UIResLoadMgr> s_instance = new(static () => new UIResLoadMgr(), static shared => shared.ReleaseAllRes());

    private readonly IUIResLoader _loader = new ABUIResLoader();

    private UIResLoadMgr()
    {
    }

    public static UIResLoadMgr Instance => s_instance.Value;

    /// <summary>Tasks that load the fonts, unless they are there.</summary>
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

    /// <summary>A task that shows the loading view in place of an older one.</summary>
    public IEnumerator IEPrepareLoadView(string loadViewPath, Action? onLoadViewSucceed)
    {
        yield return _loader.PrepareLoadView(loadViewPath, onLoadViewSucceed);
    }

    /// <summary>Opens atlas bundles at once; they wait here until they are taken. Without paths nobody is called.</summary>
    public void PrepareAtlasRes(string[] atlasPaths, Action? onAllLoaded, Action? onOneLoaded) =>
        _loader.PrepareAtlasRes(atlasPaths, onAllLoaded, onOneLoaded);

    public Bundle? GetAtlasRes(string atlas) => _loader.GetAtlasRes(atlas);

    /// <summary>Hands a prepared bundle over to the caller.</summary>
    public Bundle? PopAtlasRes(string atlas) => _loader.PopAtlasRes(atlas);

    /// <summary>Forgets a prepared bundle, which stays open.</summary>
    public void RemoveAtlasRes(string atlas) => _loader.RemoveAtlasRes(atlas);

    public void DestroyAtlasRes(string atlas) => _loader.DestroyAtlasRes(atlas);

    [LuaVisible(false)]
    public void ReleaseAllAtlasRes() => _loader.ReleaseAllAtlasRes();

    public void ReleaseAllRes()
    {
        ReleaseAllFontRes();
        ReleaseAllAtlasRes();
    }

    /// <summary>Destroys the cached resources that nobody uses, and collects all memory.</summary>
    public void ClearRes() => ResManager.Instance.Clearup();

    public void ClearUnusedAssets() => AssetMemory.CollectUnused();
}
