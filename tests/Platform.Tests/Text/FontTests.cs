namespace Platform.Tests.Texts;

public sealed class FontTests : IDisposable
{
    private const string DejaVu = "/usr/share/fonts/truetype/dejavu/DejaVuSans.ttf";

    private readonly TestGame _game = new();

    public void Dispose() => _game.Dispose();

    [Fact]
    public void TryGetCharacter_ReturnsBoundsAndUvs_AfterRequest()
    {
        var font = Font.Default;
        Assert.False(font.TryGetCharacter('q', out _, 32));

        font.RequestCharacters("q.", 32);

        Assert.True(font.TryGetCharacter('q', out var q, 32));
        Assert.True(font.TryGetCharacter('.', out var dot, 32));
        Assert.True(q.MinY < -4 && dot.MinY >= -2 && q.MaxX - q.MinX > dot.MaxX - dot.MinX);
        Assert.Equal(q.MaxX - q.MinX, (q.UvTopRight.X - q.UvTopLeft.X) * font.Texture.Width, 0.01f);
        Assert.Equal(q.MaxY - q.MinY, (q.UvTopLeft.Y - q.UvBottomLeft.Y) * font.Texture.Height, 0.01f);
        Assert.Equal(255, font.Texture.Texels[0]);
    }

    [Fact]
    public void FontsFromSameData_ShareMemory_AndCanBeDestroyedSeparately()
    {
        var data = File.ReadAllBytes(DejaVu);
        var before = Environment.WorkingSet;
        var fonts = Enumerable.Range(0, 100).Select(_ => new Font(data)).ToArray();
        Assert.InRange(Environment.WorkingSet - before, long.MinValue, 50L * data.Length);

        foreach (var font in fonts[1..])
            font.DestroyNow();
        fonts[0].RequestCharacters("q", 32);
        Assert.True(fonts[0].TryGetCharacter('q', out _, 32));
    }

    [Fact]
    public void Text_FallsBackToBuiltInFont_WhenItsFontIsDestroyed()
    {
        var canvas = new SceneObject("canvas").AddComponent<Canvas>();
        var text = canvas.AddComponent<Text>();
        text.Font = new Font(File.ReadAllBytes(DejaVu));
        text.Content = "abc";
        _game.RunFrames();
        Assert.Equal(text.Font.Texture, _game.Engine.UI.Canvases[0].Batches[0].Texture);

        text.Font.DestroyNow();
        _game.RunFrames();

        Assert.Equal(Font.Default.Texture, _game.Engine.UI.Canvases[0].Batches[0].Texture);
        Assert.Throws<ObjectDisposedException>(() => text.Font.RequestCharacters("d", 30));
    }

    [Fact]
    public void FullFontTexture_Grows_AndNotifiesListeners()
    {
        var font = new Font(File.ReadAllBytes(DejaVu));
        var notified = new List<Font>();
        Font.TextureRebuilt += notified.Add;
        try
        {
            for (var size = 20; size < 80; size++)
                font.RequestCharacters("ABCDEFGHIJKLMNOPQRSTUVWXYZ", size);
        }
        finally
        {
            Font.TextureRebuilt -= notified.Add;
        }

        Assert.All(notified, other => Assert.Equal(font, other));
        Assert.InRange(notified.Count, 1, 3);
        Assert.True(font.Texture.Width > 512);
        Assert.True(font.TryGetCharacter('Z', out _, 79));
    }

    [Fact]
    public void Texts_AreDrawnCorrectly_AfterFontTextureGrows()
    {
        var canvas = new SceneObject("canvas").AddComponent<Canvas>();
        canvas.AddComponent<Text>().Content = "q";
        var name = new SceneObject("name").AddComponent<WorldText>();
        (name.Content, name.FontSize) = ("q", 64);
        _game.RunFrames();
        for (var size = 20; size < 80; size++)
            Font.Default.RequestCharacters("ABCDEFGHIJKLMNOPQRSTUVWXYZ", size);
        _game.RunFrames();

        var quads = new QuadMesh();
        name.Write(quads, null!);
        quads.UpdateMesh();
        Assert.Equal((UvOf(14), UvOf(64)), (canvas.Batches[0].Mesh.GetUvs(0)[0], quads.Mesh.GetUvs(0)[0]));

        static Vector2 UvOf(int size)
        {
            Assert.True(Font.Default.TryGetCharacter('q', out var glyph, size));
            return glyph.UvTopLeft;
        }
    }

    [Fact]
    public void TooManyLargeGlyphs_AreBlurred_OnlyWhileTheyAreShown()
    {
        const int Pixels = 256;
        var canvas = new SceneObject("canvas").AddComponent<Canvas>();
        var text = canvas.AddComponent<Text>();
        (text.FontSize, text.VerticalOverflow) = (400, VerticalOverflow.Overflow);
        text.Content = string.Concat(Enumerable.Range(0x4E00, 600).Select(static code => (char)code));
        _game.RunFrames(2);
        var (generation, last) = (Font.Default.AtlasVersion, text.Content[^1]);
        Assert.Equal(0.5f, Sharpness(last), 0.05f);

        text.Color = Color.Black;
        _game.RunFrames(2);
        Assert.Equal(generation, Font.Default.AtlasVersion);

        text.Content = $"攻{last}";
        _game.RunFrames();
        Assert.Equal((1, 1), (Sharpness('攻'), Sharpness(last)));

        static float Sharpness(char character)
        {
            Assert.True(Font.Default.TryGetCharacter(character, out var info, 400));
            var pixels = (info.UvTopRight.X - info.UvTopLeft.X) * Font.Default.Texture.Width;
            return MathF.Round(pixels / (info.MaxX - info.MinX) * 400 / Pixels, 1);
        }
    }

    [Fact]
    public void Font_TakesMissingCharacters_FromBuiltInFont()
    {
        var font = new Font(File.ReadAllBytes(DejaVu));
        font.RequestCharacters("世", 20);
        Font.Default.RequestCharacters("世", 20);

        Assert.True(font.TryGetCharacter('世', out var borrowed, 20));
        Assert.True(Font.Default.TryGetCharacter('世', out var own, 20));
        Assert.Equal((own.MinX, own.MaxY, own.Advance), (borrowed.MinX, borrowed.MaxY, borrowed.Advance));
    }

    [Fact]
    public void DefaultFont_IsTheOneInGamePackage()
    {
        var folder = Directory.CreateDirectory(Path.Combine(_game.Engine.Folders.Package, "Font"));
        File.WriteAllText(Path.Combine(folder.FullName, "A.assetbundle"), "damaged");
        File.WriteAllBytes(Path.Combine(folder.FullName, "B.assetbundle"), TestBundle.Pack("Font/B", ("B.ttf", File.ReadAllBytes(DejaVu))));

        Assert.Equal("DejaVu Sans", Font.Default.Name);
        Font.Default.RequestCharacters("世", 20);
        Assert.True(Font.Default.TryGetCharacter('世', out var borrowed, 20) && borrowed.MaxX > 10);
    }

    [Fact]
    public void InvalidFontData_IsNamedInException()
    {
        var error = Assert.Throws<InvalidDataException>(() => new Font([1, 2, 3], "broken.ttf"));
        Assert.Contains("broken.ttf", error.Message);
    }

    [Theory]
    [InlineData("#f80", 0xff8800ffu)]
    [InlineData("#f808", 0xff880088u)]
    [InlineData("#FF8000", 0xff8000ffu)]
    [InlineData("#ff800040", 0xff800040u)]
    [InlineData("Red", 0xff0000ffu)]
    [InlineData("#ff80", 0xffff8800u)]
    [InlineData("ff8000", null)]
    [InlineData("#ff800", null)]
    [InlineData("#ggg", null)]
    [InlineData("", null)]
    public void HtmlColor_ParsesHexFormatsAndNames(string text, uint? expected)
    {
        var isRead = HtmlColor.TryParse(text, out var color);

        Assert.Equal(expected != null, isRead);
        Assert.Equal(expected ?? 0, (uint)(color.r << 24 | color.g << 16 | color.b << 8 | color.a));
    }
}
