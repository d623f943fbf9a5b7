namespace AppCode.Tests.ui.Scrolling;

public sealed class SmoothListTests : IDisposable
{
    private readonly Screen _screen = new();

    public void Dispose() => _screen.Dispose();

    /// <summary>A third of a unit has no exact binary value, so the list's position is rounded.</summary>
    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void GetIndex_ReturnsValueOfSetIndex(bool isVertical)
    {
        var view = _screen.Add<USmoothScrollView>("view", _screen.Root, 0, 0, 1600 / 3f, 1600 / 3f);
        view.vertical = isVertical;
        var content = _screen.Add<Image>("content", view.UIRect).UIRect;
        content.AnchorMin = content.AnchorMax = content.Pivot = Vector2.UnitY;
        content.AnchoredPosition = Vector2.Zero;
        var entry = _screen.Add<LayoutElement>("entry", content);
        entry.preferredWidth = entry.preferredHeight = 100;
        view.SetContent(content);
        for (var index = 1; index <= 90; index++)
        {
            view.SetIndex(index);
            Assert.Equal(index, view.GetIndex());
        }

        view.UIRect.SizeDelta *= 2;
        Assert.Equal(90, view.GetIndex());
    }

    [Fact]
    public void StretchedList_EndsWithLastEntry()
    {
        var view = _screen.Add<USmoothScrollView>("view", _screen.Root, 0, 0, 400, 400);
        view.UIRect.Stretch(Vector2.Zero, Vector2.One, Vector2.Zero, new Vector2(400) - _screen.Root.Rect.Size);
        view.AddComponent<EmptyRaycast>();
        var content = _screen.Add<Image>("content", view.UIRect, 0, 0, 400, 600).UIRect;
        _screen.Add<Image>("entry", content).AddComponent<LayoutElement>().preferredHeight = 100;
        view.SetContent(content);
        view.SetIndex(6);
        _screen.Press(50, 50);
        _screen.MoveTo(50, 65);
        _screen.Game.RunFrames(200);
        _screen.Release();
        _screen.Game.RunFrames(90);
        Assert.Equal(3, view.GetIndex());
    }

    [Fact]
    public void Fling_SettlesOnEntry_AndSpringsBackFromEnd()
    {
        var view = _screen.Add<USmoothScrollView>("view", _screen.Root, 0, 0, 400, 400);
        view.AddComponent<EmptyRaycast>();
        var content = _screen.Add<Image>("content", view.UIRect, 0, 0, 400, 10_000).UIRect;
        _screen.Add<Image>("entry", content).AddComponent<LayoutElement>().preferredHeight = 100;
        view.SetContent(content);
        var origin = content.LocalPosition.Y;
        _screen.Press(50, 50);
        for (var y = 65; y <= 365; y += 30)
            _screen.MoveTo(50, y);
        _screen.Release();
        _screen.Game.RunFrames(300);
        Assert.True(view.GetIndex() > 5);
        Assert.Equal(0, (content.LocalPosition.Y - origin) % 100, 0.01f);

        view.SetIndex(1);
        _screen.Press(50, 350);
        _screen.MoveTo(50, 240);
        _screen.Game.RunFrames();
        Assert.Equal(origin - 100, content.LocalPosition.Y, 0.01f);
        _screen.Game.RunFrames(200);
        _screen.Release();
        _screen.Game.RunFrames(90);
        Assert.Equal(origin, content.LocalPosition.Y, 0.01f);

        _screen.Press(50, 350);
        _screen.MoveTo(50, 240);
        view.SceneObject.SetActive(false);
        view.SceneObject.SetActive(true);
        Assert.Equal(origin, content.LocalPosition.Y, 0.01f);
    }
}
