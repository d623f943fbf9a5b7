namespace AppCode.Tests.ui.Batching;

public sealed class BatchRenderTests : RenderTest
{
    private const int SheetSize = 32;

    private readonly Texture2D _sheet = MakeSheet();
    private readonly ITBatch _batch;

    public BatchRenderTests()
    {
        Pack("Data/ITBatch/TopUI_Prefab.assetbundle",
            ("sheet.png", _sheet.EncodePng()),
            ("frames.txt", """
                { "meta": { "size": { "w": 32, "h": 32 } },
                  "frames": { "coin.png": { "frame": { "x": 4, "y": 2, "w": 16, "h": 8 }, "rotated": false } } }
                """),
            ("TopUI_Prefab.object", """{ "components": { "AssetList": { "list": ["sheet", "frames"] } } }"""));
        BatchAtlas.Instance.LoadAtlas();
        Until(() => BatchAtlas.Instance.IsLoaded);
        _ = new SceneObject("MonoObject");
        UpdateBindMgr.initMgr(false);
        _batch = Add<ITBatch>(Root, 0, 0, 10, 10);
    }

    [Fact]
    public void BatchedImages_LookLikeSingleImages()
    {
        // One coin is stretched, one is between pixels, and two overlap.
        var coin = new Sprite(_sheet, new Rect(4, SheetSize - 2 - 8, 16, 8), new Vector2(0.5f)) { Name = "coin" };
        AddCoin(-40, 20, 16, 8, Color.White);
        AddCoin(-10, -8, 45, 30, new Color(1, 0.5f, 0.25f));
        AddCoin(5.5f, 4.25f, 40, 20, new Color(0, 1, 1, 0.5f));
        var before = Draw().Pixels.ToArray();

        _batch.Rebuild();
        Assert.Null(Root.SceneObject.GetInChildren<Image>());
        Assert.True(before.Distinct().Count() > 50);
        Assert.Equal(before, Draw().Pixels.ToArray());

        void AddCoin(float x, float y, float width, float height, Color color)
        {
            var image = Add<Image>(Root, x, y, width, height);
            (image.Sprite, image.Color) = (coin, color);
            _batch.AddImage(image);
        }
    }

    [Fact]
    public void BatchedText_IsCenteredAtBottomEdge()
    {
        var text = Add<Text>(Root, 14, 10, 60, 40);
        (text.Content, text.FontSize) = ("4 8\n", 30);
        _batch.AddText(text);
        _batch.Rebuild();
        var image = Draw();

        var textWidth = 0f;
        foreach (var character in "4 8")
        {
            Assert.True(Font.Default.TryGetCharacter(character, out var glyph, text.FontSize, text.FontStyle));
            textWidth += glyph.MaxX - glyph.MinX;
        }

        var visiblePixels = Enumerable.Range(0, Width * Height).Where(i => image.Pixels[i].r > 60).ToArray();
        var (left, right) = (visiblePixels.Min(i => i % Width), visiblePixels.Max(i => i % Width) + 1);
        Assert.Equal(textWidth, right - left, 2.5);
        Assert.Equal(Width / 2 + 14, (left + right) / 2f, 2.5);
        Assert.Equal(Height / 2 + 10 - 20, visiblePixels.Min(i => i / Width), 1.5);

        // Glyphs move within the font's texture when it grows, even while the batch is hidden.
        _batch.SceneObject.SetActive(false);
        for (var size = 20; size < 80; size++)
            Font.Default.RequestCharacters("ABCDEFGHIJKLMNOPQRSTUVWXYZ", size);
        Assert.True(_batch.isDirty);
    }

    /// <summary>The font's texture grows while the mesh is being built.</summary>
    [Fact]
    public void BatchedText_ShowsAllCharacters_WhenFontTextureGrows()
    {
        for (var size = 20; size < 80; size++)
        {
            var text = Add<Text>(Root, 0, 0, 60, 40);
            text.FontSize = size;
            _batch.AddText(text);
            text.Content = "ABCDEFGHIJKLMNOPQRSTUVWXYZ";
        }

        _batch.isDirty = true;
        _game.RunFrames(5);
        var actual = Draw().Pixels.ToArray();
        _batch.Rebuild();
        Assert.Equal(Draw().Pixels.ToArray(), actual);
        Assert.Contains(actual, static pixel => pixel.r > 60);
    }

    private static Texture2D MakeSheet()
    {
        var sheet = new Texture2D(SheetSize, SheetSize);
        var random = new Random(1);
        foreach (ref var texel in sheet.Pixels)
            texel = new Color32((byte)random.Next(256), (byte)random.Next(256), (byte)random.Next(256));
        sheet.Apply();
        return sheet;
    }
}
