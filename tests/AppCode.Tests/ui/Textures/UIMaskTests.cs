namespace AppCode.Tests.ui.Textures;

public sealed class UIMaskTests : RenderTest
{
    private static readonly Color s_dark = new(0, 0, 0.5f);

    [Fact]
    public void SetMaskType_ShowsBlurredBackground_OrDarkImage()
    {
        var world = AddCamera("3DCamera");
        world.BackgroundColor = new Color(1, 0, 0);

        // The UI camera renders on top of the other one, and sees a green element.
        var uiCamera = AddCamera("UICamera");
        (uiCamera.ClearsColor, uiCamera.DrawOrder) = (false, 1);
        var canvas = new SceneObject("Screens").AddComponent<Canvas>();
        canvas.WorldCamera = uiCamera;
        Add<Image>(canvas.UIRect, 0, 0, 60, 40).Color = new Color(0, 1, 0);

        var image = AddSheet(Root);
        var mask = image.AddComponent<UIMask>();
        _game.RunFrames();

        mask.SetMaskType(3);
        world.BackgroundColor = new Color(0, 0, 1);
        AssertColors(new Color32(204, 0, 0), new Color32(204, 0, 0));

        // The texture of the first capture is reused.
        mask.SetMaskType(2);
        AssertColors(new Color32(0, 204, 0), new Color32(0, 0, 0));

        // The element's edge is blurred.
        Assert.InRange(Draw().GetPixel(Width / 2 + 30 + 2, Height / 2).g, 0.05f, 0.5f);

        image.Color = s_dark;
        mask.SetMaskType(1);
        AssertColors(s_dark, s_dark);
        mask.SetMaskType(0);
        AssertColors(s_dark, s_dark);
    }

    [Fact]
    public void SetMaskType_Applies_WhenSetBeforeActivation()
    {
        var world = AddCamera("3DCamera");
        Root.SceneObject.SetActive(false);
        AddMask(Root);
        Root.SceneObject.SetActive(true);
        _game.RunFrames();
        Assert.Equal(1, world.CoverCount);
    }

    [Fact]
    public void World_IsNotRendered_BehindAFullScreenImage()
    {
        var world = AddCamera("3DCamera");
        var (first, second) = (AddMask(Root), AddMask(Root));
        _game.RunFrames();
        Assert.Equal(2, world.CoverCount);

        // When one of two windows closes, the other one still hides the map.
        second.SceneObject.SetActive(false);
        _game.RunFrames();
        Assert.Equal(1, world.CoverCount);

        var group = first.AddComponent<CanvasGroup>();
        group.Alpha = 0.9f;
        _game.RunFrames();
        Assert.Equal(0, world.CoverCount);
        group.Alpha = 1;
        _game.RunFrames();
        Assert.Equal(1, world.CoverCount);

        first.UIRect.SizeDelta -= new Vector2(2, 0);
        _game.RunFrames();
        Assert.Equal(0, world.CoverCount);
    }

    [Fact]
    public void World_IsRendered_WhenImageIsClippedOrHidden()
    {
        var world = AddCamera("3DCamera");
        var panel = Add<Mask>(Root, 0, 0, 60, 40);
        var mask = AddMask(panel.UIRect);
        _game.RunFrames();
        Assert.Equal(0, world.CoverCount);
        panel.Enabled = false;
        _game.RunFrames();
        Assert.Equal(1, world.CoverCount);

        var canvas = Root.SceneObject.GetComponent<Canvas>()!;
        canvas.WorldCamera = AddCamera("Screens");
        canvas.WorldCamera.Enabled = false;
        _game.RunFrames();
        Assert.Equal(0, world.CoverCount);
        canvas.WorldCamera.Enabled = true;
        _game.RunFrames();
        Assert.Equal(1, world.CoverCount);

        mask.SetNormalBg();
        _game.RunFrames();
        Assert.Equal(0, world.CoverCount);
    }

    private UIMask AddMask(UIRect parent)
    {
        var mask = AddSheet(parent).AddComponent<UIMask>();
        mask.SetMaskType(3);
        return mask;
    }

    private static Image AddSheet(UIRect parent)
    {
        var sheet = new Texture2D(1, 1);
        sheet.SetPixels([Color.White]);
        var image = Add<Image>(parent, 0, 0, Width, Height);
        image.Sprite = new Sprite(sheet, new Rect(0, 0, 1, 1), Vector2.Zero);
        return image;
    }

    private static Camera AddCamera(string name)
    {
        var camera = new SceneObject(name).AddComponent<Camera>();
        camera.IsOrthographic = true;
        return camera;
    }

    private void AssertColors(Color32 center, Color32 edge)
    {
        var image = Draw();
        Assert.Equal((center, edge), ((Color32)image.GetPixel(Width / 2, Height / 2), (Color32)image.GetPixel(3, 3)));
    }
}
