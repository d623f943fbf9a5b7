namespace Platform.Tests.UI;

public sealed class CopyTests : IDisposable
{
    private readonly Screen _screen = new();

    public void Dispose() => _screen.Dispose();

    [Fact]
    public void Instantiate_Widget_KeepsLayoutSettingsAndListeners()
    {
        var panel = _screen.Add<Image>("panel", _screen.Root, 100, 100, 300, 200);
        var slider = _screen.Add<Slider>("slider", panel.UIRect, 10, 10, 200, 20);
        slider.HandleRect = _screen.Add<Image>("handle", slider.UIRect, 0, 0, 10, 20).UIRect;
        slider.MaxValue = 10;
        slider.Value = 4;
        slider.Colors.pressed = Color.Black;
        slider.OnValueChanged.stored.Add(new ListenerEntry { target = panel, method = "Name", argument = "notified" });
        panel.UIRect.AnchorMax = new Vector2(1, 0);

        var copy = panel.SceneObject.Instantiate("copy", _screen.Root);
        _screen.Game.RunFrames();

        var copied = copy.GetInChildren<Slider>()!;
        Assert.Equal(panel.UIRect.Rect, ((UIRect)copy.Transform).Rect);
        Assert.True(copy.Transform.Position.IsCloseTo(panel.Transform.Position));
        Assert.True(copied.Transform.Position.IsCloseTo(slider.Transform.Position));
        Assert.Equal((4, Color.Black), (copied.Value, copied.Colors.pressed));
        Assert.Equal(copied.Transform.GetChild(0), copied.HandleRect);

        copied.Value = 7;
        Assert.Equal(("panel", "notified"), (panel.Name, copy.Name));
        Assert.Equal(4, slider.Value);
    }
}
