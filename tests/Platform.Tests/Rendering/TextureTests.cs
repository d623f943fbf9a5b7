namespace Platform.Tests.Rendering;

public class TextureTests
{
    [Fact]
    public void Png_AndBack_KeepsTexelsAndTakesOverTheSize()
    {
        var drawn = new Texture2D(3, 2);
        drawn.SetPixels([new(1, 2, 3), new(4, 5, 6, 7), new(8, 9, 10, 0), new(250, 0, 0), new(0, 250, 0), new(0, 0, 250)]);
        var loaded = new Texture2D(1, 1);

        Assert.True(loaded.LoadImage(drawn.EncodePng()));

        Assert.Equal((3, 2), (loaded.Width, loaded.Height));
        Assert.Equal(drawn.Pixels.ToArray(), loaded.Pixels.ToArray());
    }

    [Fact]
    public void Jpeg_IsReadToo()
    {
        var gray = new Texture2D(16, 8);
        gray.Pixels.Fill(new Color32(100, 100, 100));
        var loaded = new Texture2D(1, 1);

        Assert.True(loaded.LoadImage(gray.EncodeJpeg(90)));

        loaded.Shows(7, 3, new(100, 100, 100));
    }

    [Fact]
    public void LoadImage_OfOtherBytes_ChangesNothing()
    {
        var texture = new Texture2D(2, 2);
        texture.SetPixel(1, 1, Color.White);
        var cut = new Texture2D(64, 64).EncodePng().AsSpan(0, 60);

        Assert.False(texture.LoadImage([]));
        Assert.False(texture.LoadImage("no picture"u8));
        Assert.False(texture.LoadImage(cut));

        Assert.Equal(Color.White, texture.GetPixel(1, 1));
    }

    [Fact]
    public void ClearTexels_TakeTheColourBesideThem_AndStayClear()
    {
        Color32[] pixels = [new(200, 100, 0), default, default, default];

        var tinted = ClearTexels.Tint(pixels, 4);

        Assert.Equal([new(200, 100, 0), new(200, 100, 0, 0), default, default], tinted.ToArray());
        Assert.Equal(default, pixels[1]);
    }
}
