using System.Text;

namespace AppCode.Tests.ui.Batching;

public sealed class BatchPictureTests : PictureTest
{
    private const int SheetSize = 32;

    [Fact]
    public void Rebuild_LeavesThePictureAsItWas()
    {
        var sheet = new Texture2D(SheetSize, SheetSize);
        var random = new Random(1);
        foreach (ref var texel in sheet.Pixels)
            texel = new Color32((byte)random.Next(256), (byte)random.Next(256), (byte)random.Next(256));
        sheet.Apply();
        Pack("Data/ITBatch/TopUI_Prefab.assetbundle",
            ("sheet.png", Encoding.Latin1.GetString(sheet.EncodePng())),
            ("frames.txt", """
                { "meta": { "size": { "w": 32, "h": 32 } },
                  "frames": { "coin.png": { "frame": { "x": 4, "y": 2, "w": 16, "h": 8 }, "rotated": false } } }
                """),
            ("TopUI_Prefab.object", """{ "components": { "AssetList": { "list": ["sheet", "frames"] } } }"""));

        // One is stretched, one stands between pixels, and two lie on each other.
        var coin = new Sprite(sheet, new Rect(4, SheetSize - 2 - 8, 16, 8), new Vector2(0.5f)) { Name = "coin" };
        var batch = Add<ITBatch>(Root, 0, 0, 10, 10);
        AddCoin(-40, 20, 16, 8, Color.White);
        AddCoin(-10, -8, 45, 30, new Color(1, 0.5f, 0.25f));
        AddCoin(5.5f, 4.25f, 40, 20, new Color(0, 1, 1, 0.5f));
        var before = Draw();

        batch.Rebuild();
        Until(() => BatchSheet.Instance.IsLoaded);
        batch.Rebuild();
        var after = Draw();
        Assert.Null(Root.SceneObject.GetInChildren<Image>());
        Assert.True(before.Pixels.ToArray().Distinct().Count() > 50);
        Assert.Equal(before.Pixels.ToArray(), after.Pixels.ToArray());

        void AddCoin(float x, float y, float width, float height, Color color)
        {
            var image = Add<Image>(Root, x, y, width, height);
            (image.Sprite, image.Color) = (coin, color);
            batch.AddImage(image);
        }
    }
}
