using AppCode.Tests.resources;
using Plugins.Utils;

namespace AppCode.Tests.ui.Batching;

public sealed class BatchTests : ResTest
{
    private const string Frames = """
        { "meta": { "size": { "w": 64, "h": 64 } },
          "frames": { "coin.png": { "frame": { "x": 0, "y": 0, "w": 8, "h": 8 }, "rotated": false } } }
        """;

    [Fact]
    public void Rebuild_BatchesOnlyKnownSprites()
    {
        ScreenResizeHelper.Update();
        _ = new SceneObject("MonoObject");
        UpdateBindMgr.initMgr(false);
        Pack("Data/ITBatch/TopUI_Prefab.assetbundle",
            ("sheet.png", new Texture2D(64, 64).EncodePng()),
            ("frames.txt", Frames),
            ("TopUI_Prefab.object", """{ "components": { "AssetList": { "list": ["sheet", "frames"] } } }"""));
        var root = new SceneObject("Canvas").AddComponent<Canvas>().UIRect;
        var batch = Add("node").AddComponent<ITBatch>();
        var coin = AddImage("coin");
        var other = AddImage("other");
        batch.AddImage(coin);
        batch.AddImage(other);
        batch.Rebuild();
        Assert.True(coin.SceneObject.ActiveSelf);

        Until(() => BatchAtlas.Instance.IsLoaded);
        batch.isDirty = true;
        _game.RunFrames();
        Assert.Equal((false, true), (coin.SceneObject.ActiveSelf, other.SceneObject.ActiveSelf));
        Assert.Equal(new Vector2(40, 20), batch.UIRect.Rect.Size);
        Assert.True(HasLogged("no sprite other"));
        batch.Enabled = false;
        batch.isDirty = true;
        _game.RunFrames();
        Assert.True(batch.isDirty);
        batch.RemoveImage(coin);
        Assert.False(batch.HasImage(coin));

        UIRect Add(string name)
        {
            var rect = new SceneObject(name).AddComponent<UIRect>();
            rect.SetParent(root, keepWorldPosition: false);
            rect.SizeDelta = new Vector2(40, 20);
            return rect;
        }

        Image AddImage(string sprite)
        {
            var image = Add(sprite).AddComponent<Image>();
            image.Sprite = new Sprite(new Texture2D(8, 8), new Rect(0, 0, 8, 8), new Vector2(0.5f)) { Name = sprite };
            return image;
        }
    }
}
