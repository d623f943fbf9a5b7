using AppCode.Tests.ui;
using GameEngine.Utils;

namespace AppCode.Tests.net;

public sealed class ScreenshotPictureTests : RenderTest
{
    [Fact]
    public void CaptureScreenshot_UsesTopLeftOrigin()
    {
        _ = new SceneObject("MonoObject");
        Add<Image>(Root, -Width / 4, Height / 4, Width / 2, Height / 2).Color = new Color(1, 0, 0);
        var texture = new Texture2D(8, 4);
        JavaMrg.getInstance().CaptureScreenshot(texture, 10, 10, 8, 4);
        _game.RunFrames(3);

        Assert.Equal(new Color(1, 0, 0), texture.GetPixel(4, 2));
    }
}
