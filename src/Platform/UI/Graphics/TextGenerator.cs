namespace Platform;

/// <summary>Lays out text in pixels, to measure or to draw it. Main thread only.</summary>
public sealed class TextGenerator
{
    private string? _text;
    private TextSettings _settings;
    private TextLayout _layout = TextLayout.Empty;
    private UIVertex[] _vertices = [];
    private bool _areVerticesStale = true;

    /// <summary>Length of <see cref="Characters"/>: one more than the length of the text, or less if the text was truncated.</summary>
    public int CharacterCount => _layout.Characters.Length;

    /// <summary>One entry per character, including those of tags, and another one for the position after the last character.</summary>
    public ReadOnlySpan<TextCharacter> Characters => _layout.Characters;

    public ReadOnlySpan<TextLine> Lines => _layout.Lines;

    /// <summary>Four for each entry of <see cref="Characters"/>: top left, top right, bottom right, bottom left.</summary>
    public ReadOnlySpan<UIVertex> Vertices
    {
        get
        {
            if (_areVerticesStale)
                WriteVertices();
            return _vertices.AsSpan(0, CharacterCount * 4);
        }
    }

    /// <summary>
    /// The resulting font size in layout units. It differs from the requested one only with <see cref="TextSettings.BestFit"/>.
    /// </summary>
    public int EffectiveFontSize => _layout.FontSize;

    /// <summary>Lays out the text. Does nothing if neither the text nor the settings have changed.</summary>
    public void LayOut(string text, in TextSettings settings)
    {
        if (ReferenceEquals(text, _text) && settings == _settings)
            return;

        _text = text;
        _settings = settings;
        _layout = TextLayout.Get(text, settings);
        _areVerticesStale = true;
    }

    /// <summary>Returns the width of the longest line without line wrapping.</summary>
    public float GetPreferredWidth(string text, in TextSettings settings) => TextLayout.Get(text, settings with
    {
        Extents = Vector2.Zero,
        BestFit = false,
        HorizontalOverflow = HorizontalOverflow.Overflow,
        VerticalOverflow = VerticalOverflow.Overflow,
    }).Size.X;

    /// <summary>Returns the height of all lines if they are wrapped at the width of the extents.</summary>
    public float GetPreferredHeight(string text, in TextSettings settings) => TextLayout.Get(text, settings with
    {
        Extents = settings.Extents with { Y = 0 },
        BestFit = false,
        VerticalOverflow = VerticalOverflow.Overflow,
    }).Size.Y;

    /// <summary>Forces the next call to lay out the text again, such as after the font's texture was rebuilt.</summary>
    public void Invalidate() => _text = null;

    /// <summary>Adds a quad for each character.</summary>
    internal void WriteQuads(UIMeshBuilder mesh, float unitsPerPixel)
    {
        var count = _layout.IsTruncated ? CharacterCount : CharacterCount - 1;
        var first = mesh.VertexCount;
        _layout.WriteVertices(mesh.AddVertices(count * 4), _settings.Color, unitsPerPixel);
        for (var i = 0; i < count; i++)
            mesh.AddQuadTriangles(first + i * 4);
    }

    private void WriteVertices()
    {
        if (_vertices.Length < CharacterCount * 4)
            _vertices = new UIVertex[CharacterCount * 4];
        _layout.WriteVertices(_vertices.AsSpan(0, CharacterCount * 4), _settings.Color, 1);
        _areVerticesStale = false;
    }
}
