using Plugins.UI;
using Plugins.Utils;

namespace AppCode.Tests.boot;

public sealed class CommonBGTests : IDisposable
{
    private readonly TestGame _game = new();
    private readonly CommonBG _background = new();
    private readonly Transform _parent = new SceneObject("parent").AddComponent<UIRect>();

    public CommonBGTests()
    {
        foreach (var (name, size) in new[] { ("small", 10), ("large", 3000) })
        {
            var bytes = TestBundle.Pack(name, (name + ".png", new Texture2D(size, size / 2).EncodePng()));
            File.WriteAllBytes($"{_game.Engine.Folders.Package}/{name}.assetbundle", bytes);
        }
    }

    public void Dispose()
    {
        _background.Destroy();
        _game.Dispose();
    }

    [Fact]
    public void LatestImage_IsShownOnAllBackgrounds_AndCoversScreen()
    {
        Plugins.Common.DriverConfig.TrackOrientation();
        var first = _background.AddBG(_parent).GetComponent<Image>()!;
        Assert.Equal(0, first.Color.a);

        // The small image arrives first, but it is no longer needed.
        _background.Reload("small.assetbundle");
        _background.Reload("large.assetbundle");
        _game.RunFramesUntil(() => first.Sprite != null);
        Assert.Equal(3000, first.Sprite!.Texture.Width);

        _background.Reload("small.assetbundle");
        _game.RunFramesUntil(() => first.Sprite.Texture.Width == 10);
        var second = _background.AddBG(_parent).GetComponent<Image>()!;
        Assert.Equal((10, 10), (first.Sprite.Texture.Width, second.Sprite!.Texture.Width));
        Assert.Equal((new Vector2(1440, 720), second.Transform), (second.UIRect.SizeDelta, _parent.GetChild(0)));
        _game.Window.Resize(1440, 1440, fullScreen: false);
        ScreenResizeHelper.Update();
        Assert.Equal(new Vector2(2560, 1280), second.UIRect.SizeDelta);

        _background.DestroyBG(second.SceneObject);
        _background.Reload("large.assetbundle");
        _game.RunFramesUntil(() => first.Sprite.Texture.Width == 3000);
        Assert.Equal(new Vector2(3000, 1500), first.UIRect.SizeDelta);

        // Scripts can initialize the class again. Existing backgrounds keep their object, but get no more images.
        _background.Init("small.assetbundle");
        Assert.True(first.Sprite.Texture == null);
        var next = _background.AddBG(_parent).GetComponent<Image>()!;
        _game.RunFramesUntil(() => next.Sprite != null);
        Assert.True(first.Sprite.Texture == null);
    }
}
