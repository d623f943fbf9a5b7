namespace Platform.Tests.UI;

public sealed class TextGeneratorTests : IDisposable
{
    private const int Size = 20;

    private readonly TestGame _game = new();
    private readonly TextGenerator _generator = new();

    public void Dispose() => _game.Dispose();

    [Fact]
    public void Populate_CreatesRecordAndVertices_ForEveryCharacter()
    {
        const string Text = "a<b>b</b> <color=red>c</color>\n<size=40>d</size>";

        _generator.LayOut(Text, Settings());

        Assert.Equal(Text.Length + 1, _generator.CharacterCount);
        Assert.Equal((Text.Length + 1) * 4, _generator.Vertices.Length);
        for (var i = 0; i < Text.Length; i++)
        {
            var isSeen = i is 0 or 4 or 9 or 21 || i == Text.LastIndexOf('d');
            Assert.Equal(isSeen, _generator.Characters[i].Width > 0);
            Assert.Equal(isSeen, AreaOf(i) > 0);
        }

        Assert.Equal(new Color32(255, 0, 0), _generator.Vertices[21 * 4].color);
        Assert.Equal(new Color32(255, 255, 255), _generator.Vertices[0].color);
    }

    [Fact]
    public void GlyphVertices_AreClockwise_FromTopLeft()
    {
        _generator.LayOut("W", Settings());

        var vertices = _generator.Vertices;
        Assert.True(vertices[0].position.X < vertices[1].position.X && vertices[0].position.Y == vertices[1].position.Y);
        Assert.True(vertices[2].position.Y < vertices[1].position.Y && vertices[2].position.X == vertices[1].position.X);
        Assert.Equal((vertices[0].position.X, vertices[2].position.Y), (vertices[3].position.X, vertices[3].position.Y));
    }

    [Fact]
    public void WrappedText_HasLinesStartingAtBreaks()
    {
        _generator.LayOut("one two three\nfour", Settings() with { Extents = new Vector2(WidthOf("one two") + 1, 0) });

        Assert.Equal([0, 8, 14], _generator.Lines.ToArray().Select(line => line.FirstCharacter));
        var height = _generator.Lines[0].Height;
        Assert.Equal([0f, -height, -2 * height], _generator.Lines.ToArray().Select(line => line.Top));
        Assert.Equal(_generator.Lines[1].Top, _generator.Characters[8].CursorPosition.Y);
        Assert.Equal(0, _generator.Characters[8].CursorPosition.X);

        _generator.LayOut("one\ntwo", Settings() with { LineSpacing = 1.5f });
        Assert.Equal(-1.5f * height, _generator.Lines[1].Top);
    }

    [Fact]
    public void BoldAndItalicGlyphs_AreWider()
    {
        _generator.LayOut("l<b>l</b><i>l</i>", Settings() with { FontSize = 60 });

        Assert.True(AreaOf(4) > AreaOf(0) && AreaOf(12) > AreaOf(0));
    }

    [Theory]
    [InlineData("你好，世界", 2, "你|好，|世界")]
    [InlineData("说：“你好”", 3, "说：|“你|好”")]
    [InlineData("abcdefgh", 2, "abc|def|gh")]
    public void LineBreak_KeepsPunctuationWithItsText(string text, int charactersPerLine, string expected)
    {
        var width = text[0] < 256 ? WidthOf(text[..3]) : charactersPerLine * Size;
        _generator.LayOut(text, Settings() with { Extents = new Vector2(width, 0) });

        var starts = _generator.Lines.ToArray().Select(line => line.FirstCharacter).Append(text.Length).ToArray();
        Assert.Equal(expected, string.Join('|', starts.Zip(starts.Skip(1), (first, end) => text[first..end])));
    }

    [Fact]
    public void Populate_OmitsLinesOutsideRectangle()
    {
        const string Text = "first\nsecond\nthird";
        _generator.LayOut(Text, Settings());
        var height = _generator.Lines[0].Height;

        _generator.LayOut(Text, Settings() with { Extents = new Vector2(500, height * 2) });

        Assert.Equal("first\nsecond\n".Length, _generator.CharacterCount);
        Assert.Equal(2, _generator.Lines.Length);
        Assert.Equal(_generator.CharacterCount * 4, _generator.Vertices.Length);
    }

    [Fact]
    public void InlineQuad_IsStoredInRecordOfItsFirstCharacter()
    {
        const string Text = "a<quad size=20 height=20 width=50/>b";
        _generator.LayOut(Text, Settings());

        var a = _generator.Characters[0].Width;
        Assert.Equal(50, _generator.Characters[1].Width);
        Assert.Equal(0, _generator.Characters[2].Width);
        Assert.Equal(a + 50, _generator.Characters[Text.Length - 1].CursorPosition.X);

        var vertices = _generator.Vertices.Slice(4, 4);
        Assert.Equal(new Vector2(50, -20), Flat(vertices[2].position - vertices[0].position));
        Assert.Equal(a, vertices[0].position.X);
    }

    [Theory]
    [InlineData(TextAlignment.UpperLeft, 0, 0)]
    [InlineData(TextAlignment.MiddleCenter, 0.5f, 0.5f)]
    [InlineData(TextAlignment.LowerRight, 1, 1)]
    public void Alignment_PositionsTextInRectangle(TextAlignment alignment, float right, float down)
    {
        var extents = new Vector2(301, 101);
        _generator.LayOut("Hello", Settings() with { Extents = extents, Alignment = alignment, Pivot = new Vector2(0, 1) });

        var spare = extents - new Vector2(WidthOf("Hello"), _generator.Lines[0].Height);
        Assert.Equal(spare.X * right, _generator.Characters[0].CursorPosition.X, 1f);
        Assert.Equal(-spare.Y * down, _generator.Lines[0].Top, 1f);
        Assert.Equal(MathF.Round(_generator.Lines[0].Top), _generator.Lines[0].Top);
    }

    [Fact]
    public void ScaleFactor_GivesLargerGlyphs_AlignedToPixels()
    {
        _generator.LayOut("Hello world", Settings() with { ScaleFactor = 1.5f });

        Assert.Equal(WidthOf("Hello world") * 1.5f, _generator.GetPreferredWidth("Hello world", Settings() with { ScaleFactor = 1.5f }), 8f);
        foreach (var vertex in _generator.Vertices)
            Assert.Equal(MathF.Round(vertex.position.X), vertex.position.X);
    }

    [Fact]
    public void BestFit_UsesLargestFittingSize()
    {
        var settings = Settings() with { BestFit = true, BestFitMin = 8, BestFitMax = 60, Extents = new Vector2(200, 40) };
        _generator.LayOut("Hello", settings);

        var size = _generator.EffectiveFontSize;
        Assert.InRange(size, 9, 59);
        Assert.True(_generator.GetPreferredHeight("Hello", Settings() with { FontSize = size }) <= 40);
        Assert.True(_generator.GetPreferredHeight("Hello", Settings() with { FontSize = size + 1 }) > 40
            || _generator.GetPreferredWidth("Hello", Settings() with { FontSize = size + 1 }) > 200);

        _generator.LayOut("Fortifications", settings with { Extents = new Vector2(100, 200) });
        Assert.Equal(1, _generator.Lines.Length);
    }

    [Theory]
    [InlineData("a < b and c > d", "a < b and c > d")]
    [InlineData("</b>x", "</b>x")]
    [InlineData("<i>x", "x")]
    [InlineData("<unknown>x", "<unknown>x")]
    public void UnknownTags_AreShownAsText(string text, string visible)
    {
        _generator.LayOut(text, Settings());

        Assert.Equal(visible, string.Concat(text.Where((_, i) => _generator.Characters[i].Width > 0)));
    }

    private static TextSettings Settings() => new() { FontSize = Size };

    private static Vector2 Flat(Vector3 value) => new(value.X, value.Y);

    private float WidthOf(string text) => _generator.GetPreferredWidth(text, Settings());

    private float AreaOf(int character)
    {
        var vertices = _generator.Vertices.Slice(character * 4, 4);
        var size = vertices[1].position - vertices[3].position;
        return size.X * size.Y;
    }
}
