public sealed partial class UIResLoadMgr
{
    private Font? _flyfont;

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

    [LuaVisible(false)]
    public void ReleaseAllFontRes()
    {
        Release(font, fontAB);
        Release(font2, font2AB);
        Release(_flyfont, flyFontAB);
        (font, font2, _flyfont) = (null, null, null);
        (fontAB, font2AB, flyFontAB) = (null, null, null);
    }

    private static void Release(Font? font, Bundle? bundle)
    {
        if (font != null)
            font.DestroyNow();
        if (bundle != null)
            bundle.Close(destroyAssets: true);
    }

    /// <summary>Sets the font of the floating labels. Implemented in their folder.</summary>
    partial void UseFlyFont(Font? font);
}
