namespace AppCode.Tests.ui.Scrolling;

public sealed class PhotoShowTests : IDisposable
{
    private readonly Screen _screen = new();

    public void Dispose() => _screen.Dispose();

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void PhotoStrip_ScrollsBackAndForth_UnlessPaused(bool isStretched)
    {
        var show = AddShow(out var content);
        if (isStretched)
            show.UIRect.Stretch(Vector2.Zero, Vector2.One, Vector2.Zero, new Vector2(400) - _screen.Root.Rect.Size);

        // Ten seconds before it starts, three seconds to the end, and two on the way back.
        _screen.Game.RunFrames(64 * (10 + 3 + 2));
        var position = content.LocalPosition.Y;
        Assert.InRange(position, 180, 220);
        show.Pause(true);
        _screen.Game.RunFrames(64);
        Assert.Equal(position, content.LocalPosition.Y);
        show.SetPos(0, 0, 0);
        Assert.Equal(Vector3.Zero, show.GetPos());
        show.Pause(false);
        _screen.Game.RunFrames(64);
        Assert.Equal(position + 100, content.LocalPosition.Y, 5f);
    }

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void PhotoStrip_ContinuesFromDraggedPosition(bool isHidden)
    {
        var show = AddShow(out var content);
        _screen.Game.RunFrames(5 * 64);
        var position = content.LocalPosition.Y;
        Assert.InRange(position, 450, 550);
        _screen.Press(50, 50);
        _screen.MoveTo(50, 65);
        _screen.MoveTo(50, 165);
        _screen.Game.RunFrames(64);
        Assert.InRange(content.LocalPosition.Y, position + 90, position + 110);
        show.SceneObject.SetActive(!isHidden);
        _screen.Release();
        show.SceneObject.SetActive(true);
        _screen.Game.RunFrames(22);
        Assert.Equal(position, content.LocalPosition.Y, 12f);
    }

    /// <summary>After many days, several frames have the same rounded time.</summary>
    [Fact]
    public void PhotoStrip_StillScrolls_AfterManyDays()
    {
        _screen.Game.Time.Advance(1 << 20);
        AddShow(out var content);
        _screen.Game.RunFrames(64 * (3 + 5));
        Assert.InRange(content.LocalPosition.Y, 400, 600);
    }

    [Fact]
    public void PhotoStrip_ScrollsToItsEnd_AfterViewIsResized()
    {
        _screen.Game.Time.Advance(10);
        var show = AddShow(out var content);
        _screen.Game.RunFrames();
        show.UIRect.SetSize(1, 300);
        _screen.Game.RunFrames(64 * (3 + 10 + 1));
        Assert.Equal(1100, content.LocalPosition.Y);
    }

    private UPhotoShow AddShow(out UIRect content)
    {
        var show = _screen.Add<UPhotoShow>("show", _screen.Root, 0, 0, 400, 400);
        show.AddComponent<EmptyRaycast>();
        var frame = _screen.Add<Mask>("ViewPoint", show.UIRect, 0, 0, 400, 400);
        content = _screen.Add<Image>("Content", frame.UIRect, 0, 0, 400, 1400).UIRect;
        _screen.Add<Image>("strip", content).AddComponent<LayoutElement>().minHeight = 1400;
        return show;
    }
}
