// Measures the text, and updates its layout when necessary.
public sealed partial class TextPlus
{
    private static readonly Dictionary<Font, HashSet<TextPlus>> s_elementsByFont = [];

    public float preferredWidth =>
        _generator.GetPreferredWidth(_layoutText, GetGenerationSettings(Vector2.Zero)) / PixelsPerUnit;

    public float preferredHeight =>
        _generator.GetPreferredHeight(_layoutText, GetGenerationSettings(new Vector2(GetPixelAdjustedRect().width, 0))) / PixelsPerUnit;

    /// <summary>Returns the size that a string with tags would have in this element, in pixels.</summary>
    public Vector2 CalcTextSize(string text) => StaticCalcTextSize(this, text);

    public Vector2[] CalcTextSizeArray(string[] texts) => StaticCalcTextSizeArray(this, texts);

    public static Vector2 StaticCalcTextSize(TextPlus textPlus, string text)
    {
        if (ParseRawText(text, textPlus.fontSize, out var root))
        {
            text = Write(root!, null);
            s_rootMarkPool.Release(root);
        }

        var settings = textPlus.GetGenerationSettings(textPlus.UIRect.Rect.Size);
        var generator = textPlus._generator;
        return new Vector2(generator.GetPreferredWidth(text, settings), generator.GetPreferredHeight(text, settings));
    }

    public static Vector2[] StaticCalcTextSizeArray(TextPlus textPlus, string[] texts) =>
        Array.ConvertAll(texts, text => StaticCalcTextSize(textPlus, text));

    /// <summary>Returns the pivot that corresponds to an alignment, as a fraction of the rectangle.</summary>
    public static Vector2 GetTextAnchorPivot(TextAlignment anchor) =>
        Enum.IsDefined(anchor) ? new Vector2((int)anchor % 3 / 2f, 1 - (int)anchor / 3 / 2f) : Vector2.Zero;

    /// <summary>Returns the generator's settings for a rectangle of the given size.</summary>
    public TextSettings GetGenerationSettings(Vector2 extents) => new()
    {
        Extents = extents,
        Font = font,
        FontSize = fontSize,
        Style = fontStyle,
        RichText = supportRichText,
        Alignment = alignment,
        AlignByGeometry = alignByGeometry,
        ScaleFactor = PixelsPerUnit,
        Color = Color,
        Pivot = UIRect.Pivot,
        LineSpacing = lineSpacing,
        BestFit = resizeTextForBestFit,
        BestFitMin = resizeTextMinSize,
        BestFitMax = resizeTextMaxSize,
        HorizontalOverflow = horizontalOverflow,
        VerticalOverflow = verticalOverflow,
    };

    protected override void OnRectChanged()
    {
        if (!Engine.Current.UI.RebuildQueue.IsRebuildingLayout)
            MarkLayoutDirty();
        MarkVerticesDirty();
        _areImagesDirty = true;
    }

    protected override void OnScaleFactorChanged()
    {
        MarkAllDirty();
        _areImagesDirty = true;
    }

    private void TrackFontTexture()
    {
        if (font == null)
            return;

        if (s_elementsByFont.Count == 0)
            Font.TextureRebuilt += OnTextureRebuilt;
        s_elementsByFont.GetOrAdd(font).Add(this);
    }

    private void UntrackFontTexture()
    {
        // Unlike a comparison with null, this pattern also matches a destroyed font, which is still the key.
        if (font is not Font key || !s_elementsByFont.TryGetValue(key, out var elements))
            return;

        elements.Remove(this);
        if (elements.Count == 0)
            s_elementsByFont.Remove(key);
        if (s_elementsByFont.Count == 0)
            Font.TextureRebuilt -= OnTextureRebuilt;
    }

    private static void OnTextureRebuilt(Font font)
    {
        if (!s_elementsByFont.TryGetValue(font, out var elements))
            return;

        // Only mark the elements, because one of them may be building its mesh right now. All are rebuilt before the frame is drawn.
        foreach (var element in elements)
        {
            element._generator.Invalidate();
            element.MarkAllDirty();
        }
    }
}
