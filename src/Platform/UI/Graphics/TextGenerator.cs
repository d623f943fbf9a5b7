namespace Platform;

/// <summary>
/// Lays texts out, to measure them and to draw them. Every character of the text has a record and four vertices, tags
/// included; a closing record follows the last one. All lengths are in pixels. Main thread only.
/// </summary>
public sealed class TextGenerator
{
    private string? _text;
    private TextSettings _settings;
    private TextLayout _layout = TextLayout.Empty;
    private UiVertex[] _vertices = [];
    private bool _areVerticesStale = true;

    /// <summary>Characters with a record: one more than the text has, or fewer when it was cut off.</summary>
    public int CharacterCount => _layout.Characters.Length;

    public ReadOnlySpan<TextCharacter> Characters => _layout.Characters;

    public ReadOnlySpan<TextLine> Lines => _layout.Lines;

    /// <summary>Four for each character record: top left, top right, bottom right, bottom left.</summary>
    public ReadOnlySpan<UiVertex> Vertices
    {
        get
        {
            if (_areVerticesStale)
                WriteVertices();
            return _vertices.AsSpan(0, CharacterCount * 4);
        }
    }

    /// <summary>The font size that was used, in units of the layout; another one than asked for only by best fit.</summary>
    public int FontSizeUsed => _layout.FontSize;

    /// <summary>Lays the text out; nothing to do when neither it nor the settings have changed.</summary>
    public void Populate(string text, in TextSettings settings)
    {
        if (ReferenceEquals(text, _text) && settings == _settings)
            return;

        _text = text;
        _settings = settings;
        _layout = TextLayout.Get(text, settings);
        _areVerticesStale = true;
    }

    /// <summary>The width of the longest line when none is wrapped.</summary>
    public float GetPreferredWidth(string text, in TextSettings settings) => TextLayout.Get(text, settings with
    {
        Extents = Vector2.Zero,
        BestFit = false,
        HorizontalOverflow = HorizontalOverflow.Overflow,
        VerticalOverflow = VerticalOverflow.Overflow,
    }).Size.X;

    /// <summary>The height of all lines when they are wrapped at the width of the extents.</summary>
    public float GetPreferredHeight(string text, in TextSettings settings) => TextLayout.Get(text, settings with
    {
        Extents = settings.Extents with { Y = 0 },
        BestFit = false,
        VerticalOverflow = VerticalOverflow.Overflow,
    }).Size.Y;

    /// <summary>Lets the next call lay out again, such as after the font's texture was rebuilt.</summary>
    public void Invalidate() => _text = null;

    /// <summary>Adds the quads of all characters, the closing record's excepted.</summary>
    /// <param name="unit">What a pixel becomes.</param>
    internal void WriteQuads(VertexHelper vh, float unit)
    {
        var count = _layout.IsCut ? CharacterCount : CharacterCount - 1;
        var first = vh.VertexCount;
        _layout.WriteVertices(vh.Extend(count * 4), _settings.Color, unit);
        for (var i = 0; i < count; i++)
            vh.AddQuadTriangles(first + i * 4);
    }

    private void WriteVertices()
    {
        if (_vertices.Length < CharacterCount * 4)
            _vertices = new UiVertex[CharacterCount * 4];
        _layout.WriteVertices(_vertices.AsSpan(0, CharacterCount * 4), _settings.Color, 1);
        _areVerticesStale = false;
    }
}
