using System.Buffers.Binary;
using Silk.NET.OpenGL;

namespace Platform.Tests.Rendering;

public class TextureTests
{
    [Fact]
    public void Png_RoundTripsTexelsAndSize()
    {
        var drawn = new Texture2D(3, 2);
        drawn.SetPixels([new(1, 2, 3), new(4, 5, 6, 7), new(8, 9, 10, 0), new(250, 0, 0), new(0, 250, 0), new(0, 0, 250)]);
        var loaded = new Texture2D(1, 1);

        Assert.True(loaded.LoadImage(drawn.EncodePng()));

        Assert.Equal((3, 2), (loaded.Width, loaded.Height));
        Assert.Equal(drawn.Pixels.ToArray(), loaded.Pixels.ToArray());
    }

    [Fact]
    public void LoadImage_ReadsJpeg()
    {
        var gray = new Texture2D(16, 8);
        gray.Pixels.Fill(new Color32(100, 100, 100));
        var loaded = new Texture2D(1, 1);

        Assert.True(loaded.LoadImage(gray.EncodeJpeg(90)));

        loaded.Shows(7, 3, new(100, 100, 100));
    }

    [Fact]
    public void LoadImage_KeepsTexture_WhenDataIsInvalid()
    {
        var texture = new Texture2D(2, 2);
        texture.SetPixel(1, 1, Color.White);
        var cut = new Texture2D(64, 64).EncodePng().AsSpan(0, 60);

        Assert.False(texture.LoadImage([]));
        Assert.False(texture.LoadImage("no picture"u8));
        Assert.False(texture.LoadImage(cut));

        Assert.Equal(Color.White, texture.GetPixel(1, 1));
    }

    /// <summary>Otherwise the access would reach the other end of a neighboring row.</summary>
    [Theory]
    [InlineData(-1, 1)]
    [InlineData(3, 0)]
    [InlineData(0, -1)]
    [InlineData(0, 2)]
    public void PixelAccess_Throws_OutsideTexture(int x, int y)
    {
        var texture = new Texture2D(3, 2);
        Assert.ThrowsAny<Exception>(() => texture.SetPixel(x, y, Color.White));
        Assert.ThrowsAny<Exception>(() => texture.GetPixel(x, y));
    }

    [Fact]
    public void Texture_IsUpdatedOnGpu_AfterFormatAndMipmapsChange()
    {
        using var game = new RenderedGame();
        var texture = new Texture2D(8, 8, TextureFormat.Alpha8);
        texture.Pixels.Fill(new Color32(9, 9, 9));
        var square = game.AddSquare(Color.White);
        square.SharedMaterial!.MainTexture = texture;
        game.Draw().Shows(30, 30, new(255, 255, 255));

        var red = new Texture2D(8, 8);
        red.Pixels.Fill(new Color32(200, 0, 0));
        texture.LoadImage(red.EncodePng());
        texture.HasMipmaps = true;
        square.Transform.LocalScale = new Vector3(0.05f);

        game.Draw().Shows(32, 32, new(200, 0, 0));
        Assert.Empty(game.Messages);
    }

    [Fact]
    public void RenderedTexture_FreesItsTexels_ButCanStillBeRead()
    {
        using var game = new RenderedGame();
        var drawn = new Texture2D(512, 512);
        drawn.Pixels.Fill(new Color32(10, 20, 30, 40));
        var square = game.AddSquare(Color.White);
        var before = GC.GetTotalMemory(forceFullCollection: true);

        var texture = new Texture2D(1, 1);
        texture.LoadImage(drawn.EncodePng());
        square.SharedMaterial!.MainTexture = texture;
        game.Engine.RunFrame();

        Assert.InRange(GC.GetTotalMemory(forceFullCollection: true) - before, long.MinValue, 512 * 1024);
        Assert.Equal(new Color32(10, 20, 30, 40), texture.Pixels[^1]);

        texture.Pixels.Fill(new Color32(0, 200, 0));
        texture.Apply();
        game.Draw().Shows(32, 32, new(0, 200, 0));
        Assert.Equal(new Color32(0, 200, 0), texture.Pixels[0]);
    }

    [Fact]
    public void Apply_AcceptsRowsOutsideTexture()
    {
        using var game = new RenderedGame();
        var texture = new Texture2D(8, 8);
        game.AddSquare(Color.White).SharedMaterial!.MainTexture = texture;
        game.Engine.RunFrame();
        texture.Pixels.Fill(new Color32(0, 200, 0));
        texture.Apply(-2, 12);
        game.Draw().Shows(32, 32, new(0, 200, 0));
    }

    [Fact]
    public void DestroyedTextures_AreFreedOnGpu()
    {
        using var game = new RenderedGame();
        var square = game.AddSquare(Color.White);
        var gl = GL.GetApi(((IGlSurface)game.Window).GetFunction);
        var counts = new List<int>();
        for (var i = 0; i < 20; i++)
        {
            var texture = new Texture2D(4, 4);
            square.SharedMaterial!.MainTexture = texture;
            game.Engine.RunFrame();

            // The driver may reuse the handles of deleted textures, so count all textures.
            counts.Add(Enumerable.Range(1, 1000).Count(handle => gl.IsTexture((uint)handle)));
            texture.DestroyNow();
        }

        // The first frames also create textures that the renderer keeps.
        Assert.InRange(counts[^1], 1, counts[2]);
    }

    [Theory]
    [InlineData(-1, -1)]
    [InlineData(100_000, 100_000)]
    public void Resize_Throws_AndKeepsTexture_WhenSizeIsInvalid(int width, int height)
    {
        var texture = new Texture2D(2, 3);
        Assert.ThrowsAny<Exception>(() => texture.Resize(width, height));
        Assert.Equal((2, 3, 6), (texture.Width, texture.Height, texture.Pixels.Length));
    }

    [Fact]
    public void LoadImage_RejectsHugeImages()
    {
        var file = new Texture2D(1, 1).EncodePng();

        // Width and height follow the signature of the PNG file, and the length and type of its first chunk. The checksum comes next.
        const int header = 12;
        BinaryPrimitives.WriteInt32BigEndian(file.AsSpan(header + 4), 60_000);
        BinaryPrimitives.WriteInt32BigEndian(file.AsSpan(header + 8), 60_000);
        BinaryPrimitives.WriteUInt32BigEndian(file.AsSpan(header + 17), Crc32.Compute(file.AsSpan(header, 17)));

        Assert.False(new Texture2D(1, 1).LoadImage(file));
    }

    [Fact]
    public void TransparentTexels_TakeNeighborColor_AndStayTransparent()
    {
        var drawn = new Texture2D(4, 1);
        drawn.SetPixels([new(200, 100, 0), default, default, default]);

        var image = new Texture2D(1, 1);
        image.LoadImage(drawn.EncodePng());
        Assert.Equal([new(200, 100, 0), new(200, 100, 0, 0), default, default], image.Pixels.ToArray());

        var data = new Texture2D(1, 1) { Filter = TextureFilter.Point };
        data.LoadImage(drawn.EncodePng());
        Assert.Equal(default, data.Pixels[1]);
    }
}
