namespace Platform;

/// <summary>How a text is laid out.</summary>
public readonly record struct TextSettings
{
    public TextSettings()
    {
    }

    /// <summary>The rectangle's size in units of the layout; 0 or less sets no bounds.</summary>
    public Vector2 Extents { get; init; }

    /// <summary>None is the built-in font.</summary>
    public Font? Font { get; init; }

    public int FontSize { get; init; } = 14;

    public FontStyle Style { get; init; }

    /// <summary>Whether tags set size, style and colour.</summary>
    public bool RichText { get; init; } = true;

    public TextAlignment Alignment { get; init; }

    /// <summary>Whether the ink is aligned instead of the lines.</summary>
    public bool AlignByGeometry { get; init; }

    /// <summary>Pixels for one unit of the layout. All results are in pixels.</summary>
    public float ScaleFactor { get; init; } = 1;

    public Color Color { get; init; } = Color.White;

    /// <summary>The fraction of the rectangle that the results count from.</summary>
    public Vector2 Pivot { get; init; }

    /// <summary>The distance of two lines in line heights.</summary>
    public float LineSpacing { get; init; } = 1;

    /// <summary>Whether the largest size that fits is taken.</summary>
    public bool BestFit { get; init; }

    public int BestFitMin { get; init; } = 10;

    public int BestFitMax { get; init; } = 40;

    public HorizontalOverflow HorizontalOverflow { get; init; }

    public VerticalOverflow VerticalOverflow { get; init; }
}
