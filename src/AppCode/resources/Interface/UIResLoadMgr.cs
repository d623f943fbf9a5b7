using System.Collections;
using GameEngine;
using GameEngine.ResNS;
using GameEngine.ResNS.Atlas;

/// <summary>Manages the resources that all screens share: three fonts, the loading view and the atlases loaded at startup.</summary>
[LuaVisible]
public sealed partial class UIResLoadMgr
{
    private static readonly SessionSingleton<UIResLoadMgr> s_instance =
        new(static () => new UIResLoadMgr(), static shared => shared.ReleaseAllRes());

    private readonly IUIResLoader _loader = new ABUIResLoader();
    private Font? _flyfont;

    private UIResLoadMgr()
    {
    }

    public static UIResLoadMgr Instance => s_instance.Value;

    [LuaVisible(false)]
    public Bundle? fontAB { get; set; }

    public Font? font { get; set; }

    [LuaVisible(false)]
    public Bundle? font2AB { get; set; }

    public Font? font2 { get; set; }

    [LuaVisible(false)]
    public Bundle? flyFontAB { get; set; }

    /// <summary>The font of the labels that float over the map.</summary>
    public Font? flyfont
    {
        get => _flyfont;
        set
        {
            _flyfont = value;
            UseFlyFont(value);
        }
    }

    /// <summary>Null until the first view is loaded.</summary>
    public SceneObject? loadViewGO { get; set; }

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

    public void ClearUnusedAssets() => AssetMemory.CollectGarbage();

    [LuaVisible(false)]
    public void ReleaseAllFontRes()
    {
        Release(font, fontAB);
        Release(font2, font2AB);
        Release(_flyfont, flyFontAB);
        (font, font2, _flyfont) = (null, null, null);
        (fontAB, font2AB, flyFontAB) = (null, null, null);
    }

    // The following methods are implemented in the folders "boot" and "ui".

    /// <summary>Shows a copy of the loading view in place of the current one, and connects it to the progress.</summary>
    internal partial void ShowLoadView(SceneObject template, Action? onLoadViewSucceed);

    /// <summary>Disconnects the loading view from the progress.</summary>
    internal partial void UnbindLoadView();

    /// <summary>Sets the font of the labels that float over the map.</summary>
    private partial void UseFlyFont(Font? font);

    private static void Release(Font? font, Bundle? bundle)
    {
        if (font != null)
            font.DestroyNow();
        if (bundle != null)
            bundle.Close(destroyAssets: true);
    }
}
