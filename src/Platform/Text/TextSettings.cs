namespace Platform;

public readonly record struct TextSettings
{
    public TextSettings()
    {
    }

    /// <summary>Size of the rectangle in layout units. A width or height of 0 or less is unlimited.</summary>
    public Vector2 Extents { get; init; }

    /// <summary>Null for the built-in font.</summary>
    public Font? Font { get; init; }

    public int FontSize { get; init; } = 14;

    public FontStyle Style { get; init; }

    /// <summary>Whether tags can change the size, style and color.</summary>
    public bool RichText { get; init; } = true;

    public TextAlignment Alignment { get; init; }

    /// <summary>Whether to align the visible pixels instead of the full line height and character widths.</summary>
    public bool AlignByGeometry { get; init; }

    /// <summary>Pixels per layout unit. All results are in pixels.</summary>
    public float ScaleFactor { get; init; } = 1;

    public Color Color { get; init; } = Color.White;

    /// <summary>Origin of the resulting positions, as a fraction of the rectangle.</summary>
    public Vector2 Pivot { get; init; }

    /// <summary>Distance between lines, as a multiple of the line height.</summary>
    public float LineSpacing { get; init; } = 1;

    /// <summary>Whether to use the largest font size at which the text fits, from <see cref="BestFitMin"/> to <see cref="BestFitMax"/>.</summary>
    public bool BestFit { get; init; }

    public int BestFitMin { get; init; } = 10;

    public int BestFitMax { get; init; } = 40;

    public HorizontalOverflow HorizontalOverflow { get; init; }

    public VerticalOverflow VerticalOverflow { get; init; }
}
