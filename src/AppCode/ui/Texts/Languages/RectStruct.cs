/// <summary>An element's layout in one language, stored in the element's template.</summary>
public sealed class RectStruct
{
    private const int MinFontSize = 1;
    private const int DefaultMaxFontSize = 40;

    public LanguageDefine.LanguageType language = LanguageDefine.LanguageType.CHN;
    public Vector2 pivot;
    public Vector2 sizeDelta;
    public Vector2 anchoredPosition;
    public Vector2 anchorMax;
    public Vector2 anchorMin;

    /// <summary>In degrees.</summary>
    public Vector3 rotation;
    public Vector3 scale = Vector3.One;

    /// <summary>Whether the text's settings are stored, too.</summary>
    public bool needChangeText;
    public HorizontalOverflow horizontalWrapMode;
    public VerticalOverflow verticalWrapMode = VerticalOverflow.Overflow;
    public bool isBestFit;
    public int _minFitSize = MinFontSize;
    public int _maxFitSize = DefaultMaxFontSize;
    public int fontSize = 10;

    /// <summary>Not used by the game.</summary>
    public bool expanded = true;
    public LgTextAnchor lgAlignment;

    public RectStruct()
    {
    }

    public RectStruct(UIRect? rectangle, LanguageDefine.LanguageType language)
    {
        this.language = language;
        SetRect(rectangle);
    }

    public int minFitSize
    {
        get => Math.Max(MinFontSize, _minFitSize);
        set => _minFitSize = Math.Max(MinFontSize, value);
    }

    public int maxFitSize
    {
        get => _maxFitSize < 1 ? DefaultMaxFontSize : _maxFitSize;
        set => _maxFitSize = value < 1 ? DefaultMaxFontSize : value;
    }

    /// <summary>Copies an element's current layout.</summary>
    public void SetRect(UIRect? rectangle)
    {
        if (rectangle == null)
            return;

        pivot = rectangle.Pivot;
        anchorMax = rectangle.AnchorMax;
        anchorMin = rectangle.AnchorMin;
        sizeDelta = rectangle.SizeDelta;
        anchoredPosition = rectangle.AnchoredPosition;
        scale = rectangle.LocalScale;
        rotation = rectangle.LocalEulerAngles;
        if (rectangle.GetComponent<Text>() is Text text)
            SetText(text);
    }

    public void ApplyTo(UIRect rectangle)
    {
        // The position is relative to the pivot and the anchors, so these are set first.
        rectangle.Pivot = pivot;
        rectangle.AnchorMin = anchorMin;
        rectangle.AnchorMax = anchorMax;
        rectangle.SizeDelta = sizeDelta;
        rectangle.AnchoredPosition = anchoredPosition;
        rectangle.LocalEulerAngles = rotation;
        rectangle.LocalScale = scale;
        if (needChangeText && rectangle.GetComponent<Text>() is Text text)
            ApplyTo(text);
    }

    private void SetText(Text text)
    {
        horizontalWrapMode = text.HorizontalOverflow;
        verticalWrapMode = text.VerticalOverflow;
        isBestFit = text.BestFit;
        fontSize = text.FontSize;
        minFitSize = text.BestFitMin;
        maxFitSize = text.BestFitMax;
        lgAlignment = (LgTextAnchor)(text.Alignment + 1);
        needChangeText = true;
    }

    private void ApplyTo(Text text)
    {
        text.FontSize = fontSize;
        text.VerticalOverflow = verticalWrapMode;
        text.HorizontalOverflow = horizontalWrapMode;
        text.BestFit = isBestFit;
        if (isBestFit)
            (text.BestFitMin, text.BestFitMax) = (minFitSize, maxFitSize);
        if (lgAlignment != LgTextAnchor.UnDefined)
            text.Alignment = (TextAlignment)(lgAlignment - 1);
    }
}

/// <summary>A text alignment, or none. The values are those of TextAlignment plus 1.</summary>
public enum LgTextAnchor
{
    UnDefined,
    UpperLeft,
    UpperCenter,
    UpperRight,
    MiddleLeft,
    MiddleCenter,
    MiddleRight,
    LowerLeft,
    LowerCenter,
    LowerRight,
}
