namespace AppCode.Tests.ui.Scrolling;

public sealed class ScrollRectTests : IDisposable
{
    private readonly Screen _screen = new();

    public void Dispose() => _screen.Dispose();

    [Fact]
    public void DragPastEnd_IsDamped_AndSpringsBack()
    {
        var view = Add(1000);
        _screen.Press(50, 200);
        _screen.MoveTo(50, 90);
        _screen.Game.RunFrames();
        Assert.Equal(-(1 - 1 / (100 * 0.55f / 400 + 1)) * 400, Y(view), 0.01f);
        _screen.Release();
        _screen.Game.RunFrames(64);
        Assert.Equal(0, Y(view), 0.05f);
        Assert.Equal(Vector2.Zero, view.velocity);
    }

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void Flick_MovesContentWithPointer(bool isWithinOneFrame)
    {
        var view = Add(1000);
        view.inertia = false;
        _screen.Press(50, 200);
        if (!isWithinOneFrame)
            _screen.MoveTo(50, 300);
        _screen.Send(static sink => sink.OnPointerMoved(new Vector2(50, 300)), static sink => sink.OnPointerButtonChanged(0, false));
        Assert.Equal(90, Y(view), 0.01f);
    }

    [Theory]
    [InlineData(30)]
    [InlineData(144)]
    public void Fling_DistanceIsIndependentOfFrameRate(int rate)
    {
        _screen.Dispose();
        Assert.Equal(1, Fling(rate) / Fling(60), 0.1f);

        static float Fling(int framesPerSecond)
        {
            using var screen = new Screen();
            var view = Add(20_000, screen);
            view.velocity = new Vector2(0, 2000);
            for (var i = 0; i < framesPerSecond * 2; i++)
            {
                screen.Game.Time.Advance(1.0 / framesPerSecond);
                screen.Game.Engine.RunFrame();
            }

            return Y(view);
        }
    }

    [Fact]
    public void Flick_Glides_UntilTouchOrEnd()
    {
        var view = Add(20_000);
        var (drags, normalizedY) = (0, 1f);
        view.onDrag.AddListener(_ => drags++);
        view.onValueChanged.AddListener(position => normalizedY = position.Y);
        Flick();
        var released = Y(view);
        _screen.Game.RunFrames(10);
        Assert.True(Y(view) > released + 50);
        Assert.Equal((5, view.verticalNormalizedPosition), (drags, normalizedY));

        var clicks = 0;
        view.content!.AddComponent<Button>().OnClick.AddListener(() => clicks++);
        _screen.Press(50, 100);
        var stopped = Y(view);
        _screen.Release();
        Assert.Equal(0, clicks);
        view.allowDrag = false;
        Flick();
        _screen.Game.RunFrames(10);
        Assert.Equal(stopped, Y(view));

        (view.movementType, view.velocity) = (MovementType.Clamped, new Vector2(0, -50_000));
        _screen.Game.RunFrames(5);
        Assert.Equal(0, Y(view), 0.01f);

        void Flick()
        {
            _screen.Press(50, 100);
            for (var y = 120; y <= 200; y += 20)
                _screen.MoveTo(50, y);
            _screen.Release();
        }
    }

    [Fact]
    public void NormalizedPositionAndScrollbar_StayInSync()
    {
        var view = Add(1000);
        var bar = _screen.Add<Scrollbar>("bar", _screen.Root, 500);
        view.SceneObject.SetActive(false);
        view.verticalScrollbar = bar;
        view.SceneObject.SetActive(true);
        view.verticalScrollbarVisibility = ScrollbarVisibility.AutoHide;
        _screen.Game.RunFrames(2);
        Assert.Equal((1, 0.4f), (bar.Value, bar.Size));
        bar.Value = 0.5f;
        Assert.Equal(300, Y(view), 0.01f);
        view.normalizedPosition = new Vector2(0, 0.75f);
        Assert.Equal(150, Y(view), 0.01f);
        view.normalizedPosition = new Vector2(0, 0.5f);
        bar.Value = view.verticalNormalizedPosition = float.NaN;
        Assert.Equal(0.5f, view.verticalNormalizedPosition, 0.001f);
        view.content!.SizeDelta = view.content.SizeDelta with { Y = 100 };
        _screen.Game.RunFrames(2);
        Assert.False(bar.SceneObject.ActiveSelf);
    }

    [Fact]
    public void NormalizedPosition_IsZeroOrOne_WhenContentFits()
    {
        var view = Add(100.74f);
        view.UIRect.SizeDelta = new Vector2(400.1f, 333.33f);
        view.content!.Pivot = new Vector2(0, 0.5f);
        Assert.True(view.verticalNormalizedPosition is 0 or 1);
    }

    [Fact]
    public void ShortContent_ReturnsToStart_WhenPulledDown()
    {
        var view = Add(100);
        _screen.Press(50, 350);
        _screen.MoveTo(50, 335);
        _screen.MoveTo(50, 300);
        _screen.Release();
        _screen.Game.RunFrames(128);
        Assert.Equal(0, view.verticalNormalizedPosition);
    }

    /// <summary>Scripts compare the position with 0 and 1, for example to load more items.</summary>
    [Theory]
    [InlineData(MovementType.Elastic, 0)]
    [InlineData(MovementType.Elastic, 1)]
    [InlineData(MovementType.Clamped, 0)]
    [InlineData(MovementType.Clamped, 1)]
    public void Fling_EndsExactlyAtEnd_AndCanBeReversed(MovementType type, float end)
    {
        var view = Add(100_000.7f);
        view.UIRect.SizeDelta = new Vector2(400, 400.3f);
        (view.movementType, view.verticalNormalizedPosition) = (type, 0.5f);
        var position = 0.5f;
        view.onValueChanged.AddListener(value => position = value.Y);
        view.velocity = new Vector2(0, end == 0 ? 1_000_000 : -1_000_000);
        _screen.Game.RunFrames(128);
        Assert.Equal(end, position);

        view.velocity = new Vector2(0, end == 0 ? -200_000 : 200_000);
        _screen.Game.RunFrames(10);
        Assert.InRange(position, 0.1f, 0.9f);
    }

    /// <summary>Rounding errors depend on the view's position.</summary>
    [Fact]
    public void IdleContent_DoesNotNotifyListeners()
    {
        var view = Add(100);
        view.movementType = MovementType.Clamped;
        var notified = 0;
        for (var x = 0.1f; x < 30; x += 0.7f)
        {
            view.UIRect.AnchoredPosition = new Vector2(x, x * 7);
            view.UIRect.SizeDelta = new Vector2(400, 200 + x);
            _screen.Game.RunFrames(4);
            view.onValueChanged.AddListener(Count);
            _screen.Game.RunFrames(2);
            view.onValueChanged.RemoveListener(Count);
        }

        Assert.Equal(0, notified);

        void Count(Vector2 position) => notified++;
    }

    [Fact]
    public void NormalizedPosition_CountsItemsAddedInSameFrame()
    {
        var view = Add(400);
        view.content!.AddComponent<VerticalLayoutGroup>().ControlsHeight = false;
        view.content.AddComponent<ContentSizeFitter>().VerticalFit = FitMode.PreferredSize;
        _screen.Game.RunFrames();
        for (var i = 0; i < 10; i++)
            _screen.Add<Image>("line", view.content, 0, 0, 400, 100);

        view.verticalNormalizedPosition = 0;
        Assert.Equal(600, Y(view), 0.01f);
    }

    [Fact]
    public void ExpandingScrollbar_TakesSpace_OnlyWhenNeeded()
    {
        var view = Add(1000);
        var bar = _screen.Add<Scrollbar>("bar", view.UIRect, 380, 0, 20, 400);
        view.viewport = _screen.Add<Mask>("viewport", view.UIRect).UIRect;
        view.content!.SetParent(view.viewport, keepWorldPosition: false);
        view.verticalScrollbar = bar;
        view.verticalScrollbarSpacing = 5;
        view.verticalScrollbarVisibility = ScrollbarVisibility.AutoHideAndExpandViewport;
        _screen.Game.RunFrames(3);
        Assert.Equal(new Vector2(375, 400), view.viewport.Rect.Size);
        view.content.SizeDelta = view.content.SizeDelta with { Y = 100 };
        _screen.Game.RunFrames(3);
        Assert.Equal(new Vector2(400, 400), view.viewport.Rect.Size);
    }

    [Fact]
    public void ExpandingScrollbars_DoNotOverlapInCorner()
    {
        var view = Add(1000);
        view.horizontal = true;
        view.content!.SizeDelta = new Vector2(1000, 1000);
        (view.verticalScrollbar, view.horizontalScrollbar) =
            (_screen.Add<Scrollbar>("side", view.UIRect, 380, 0, 20, 400), _screen.Add<Scrollbar>("foot", view.UIRect, 0, 0, 400, 30));
        view.viewport = _screen.Add<Mask>("viewport", view.UIRect).UIRect;
        view.content.SetParent(view.viewport, keepWorldPosition: false);
        view.verticalScrollbarVisibility = view.horizontalScrollbarVisibility = ScrollbarVisibility.AutoHideAndExpandViewport;
        _screen.Game.RunFrames(3);
        view.horizontalScrollbarSpacing = 5;
        _screen.Game.RunFrames(3);
        Assert.Equal(new Vector2(380, 365), view.viewport.Rect.Size);
        Assert.Equal((365, 380), (view.verticalScrollbar.UIRect.Rect.height, view.horizontalScrollbar.UIRect.Rect.width));
    }

    [Theory]
    [InlineData(ParentMoveType.OnlyOne, 0, 60, 60, 0)]
    [InlineData(ParentMoveType.OnlyOne, 60, 0, 0, 60)]
    [InlineData(ParentMoveType.WithinDelta, 60, 10, 10, 60)]
    [InlineData(ParentMoveType.WithinDelta, 60, 60, 60, 0)]
    [InlineData(ParentMoveType.Clamp, 60, 60, 60, 0)]
    public void Drag_ScrollsInnerOrOuterList_DependingOnDirection(ParentMoveType type, float x, float y, float inner, float outer)
    {
        var pages = Add(400);
        pages.content!.SizeDelta = new Vector2(2000, 400);
        (pages.horizontal, pages.vertical) = (true, false);
        var list = Add(1000);
        list.UIRect.SetParent(pages.content, keepWorldPosition: false);
        (list.parentMoveType, list.parentScrollLimit, list.UseUParent, list.parentUScroll) = (type, 20, true, pages);
        pages.inertia = list.inertia = false;
        _screen.Game.RunFrames(2);
        _screen.Press(100, 100);
        _screen.MoveTo(94, 108);
        _screen.MoveTo(94 - x, 108 + y);
        _screen.Game.RunFrames();
        Assert.Equal((inner, -outer), (Y(list), pages.content.AnchoredPosition.X));
    }

    /// <summary>Rounding can move the list slightly beyond its edge.</summary>
    [Theory]
    [InlineData(0)]
    [InlineData(1)]
    public void Drag_IsNotPassedToParent_WhenListIsClampedAtEdge(int edge)
    {
        var (outer, list) = (Add(1000), Add(100_000.3f));
        (list.movementType, list.UseUParent, list.parentUScroll) = (MovementType.Clamped, true, outer);
        var forwardedCount = 0;
        outer.onDrag.AddListener(_ => forwardedCount++);
        for (var height = 300.1f; height < 301; height += 0.1f)
        {
            list.UIRect.SizeDelta = new Vector2(400, height);
            list.verticalNormalizedPosition = edge;
            _screen.Press(50, 150);
            for (var distance = 10; distance < 100; distance += 7)
                _screen.MoveTo(50, edge == 0 ? 150 + distance : 150 - distance);
            _screen.Release();
        }

        Assert.Equal(0, forwardedCount);
    }

    /// <summary>Scripts can link lists in a cycle.</summary>
    [Theory]
    [InlineData(1)]
    [InlineData(3)]
    public void Drag_MovesEachListOnce_WhenParentsFormCycle(int count)
    {
        UScrollRect[] lists = [.. Enumerable.Range(0, count).Select(_ => Add(1000))];
        var beginCount = 0;
        for (var i = 0; i < count; i++)
        {
            (lists[i].UseUParent, lists[i].parentUScroll) = (true, lists[(i + 1) % count]);
            (lists[i].parentMoveType, lists[i].parentScrollLimit, lists[i].inertia) = (ParentMoveType.WithinDelta, 1000, false);
            lists[i].onBeginDrag.AddListener(_ => beginCount++);
        }

        _screen.Press(50, 100);
        _screen.MoveTo(50, 110);
        _screen.MoveTo(50, 150);
        _screen.Release();
        Assert.Equal(count, beginCount);
        Assert.All(lists, static list => Assert.Equal(40, Y(list), 0.01f));
    }

    [Fact]
    public void ParentList_CanEndPassedDrag()
    {
        var (outer, inner) = (Add(1000), Add(1000));
        (inner.UseUParent, inner.parentUScroll) = (true, outer);
        var ended = 0;
        inner.onEndDrag.AddListener(_ => ended++);
        outer.onBeginDrag.AddListener(_ => inner.OnEndDrag(new PointerEvent()));
        inner.OnBeginDrag(new PointerEvent());
        Assert.Equal(1, ended);
    }

    [Fact]
    public void ScrollRect_IsNotDragged_AfterBeingHiddenDuringDrag()
    {
        var view = Add(1000);
        _screen.Press(50, 200);
        _screen.MoveTo(50, 180);
        _screen.MoveTo(50, 80);
        view.SceneObject.SetActive(false);
        _screen.Release();
        view.SceneObject.SetActive(true);
        _screen.Game.RunFrames(64);
        Assert.Equal(0, Y(view), 0.05f);
    }

    [Fact]
    public void InnerList_HiddenDuringOuterDrag_LeavesDragToOuterList()
    {
        var outer = Add(1000);
        var inner = _screen.Add<UScrollRect>("inner", outer.content!, 0, 0, 400, 1000);
        inner.AddComponent<EmptyRaycast>();
        inner.content = _screen.Add<Image>("wide", inner.UIRect, 0, 0, 1000, 400).UIRect;
        (inner.vertical, inner.parentMoveType, inner.UseUParent, inner.parentUScroll) = (false, ParentMoveType.OnlyOne, true, outer);
        DragAndHide(inner, outer.content!);
    }

    [Fact]
    public void ChildScroll_HiddenDuringParentDrag_LeavesDragToParent()
    {
        var outer = AddPlain<ScrollView>("outer", _screen.Root);
        var inner = AddPlain<ChildScrollRect>("inner", outer.Content!);
        PutOnTop(inner.UIRect, new Vector2(400));
        (inner.m_Parent, inner.m_DragDir) = (outer, DragDirection.Horizontal);
        DragAndHide(inner, outer.Content!);
    }

    private void DragAndHide(Component inner, UIRect outerContent)
    {
        _screen.Game.RunFrames(2);
        _screen.Press(200, 200);
        _screen.MoveTo(200, 210);
        inner.SceneObject.SetActive(false);
        _screen.MoveTo(200, 240);
        Assert.Equal(30, outerContent.AnchoredPosition.Y, 0.1);

        _screen.MoveTo(200, 100);
        _screen.Release();
        _screen.Game.RunFrames(60);
        Assert.Equal(0, outerContent.AnchoredPosition.Y, 0.1);
    }

    [Fact]
    public void Dropdrag_ForwardsDrag_ToListsOfSameDirection()
    {
        var (horizontal, vertical) = (Add(1000), Add(1000));
        var relay = _screen.Add<Dropdrag>("relay", _screen.Root, 0, 0, 400, 400);
        relay.AddComponent<EmptyRaycast>();
        relay.AddHorUScroll(horizontal);
        relay.AddVerUScroll(vertical);
        _screen.Game.RunFrames(2);
        _screen.Press(50, 50);
        for (var y = 65; y <= 125; y += 15)
            _screen.MoveTo(50, y);
        _screen.Game.RunFrames();
        Assert.Equal((0, 45), (Y(horizontal), Y(vertical)));

        relay.SceneObject.SetActive(false);
        vertical.content!.AnchoredPosition = new Vector2(0, -100);
        _screen.Game.RunFrames(60);
        Assert.Equal(0, Y(vertical), 0.1);
    }

    [Fact]
    public void ChildScroll_PassesPerpendicularDragsToParent()
    {
        var outer = AddPlain<ScrollView>("outer", _screen.Root);
        var inner = AddPlain<ChildScrollRect>("inner", outer.Content!);
        PutOnTop(inner.UIRect, new Vector2(400));
        (inner.m_Parent, inner.m_DragDir) = (outer, DragDirection.Horizontal);
        _screen.Game.RunFrames(2);
        Drag(new Vector2(0, 20));
        Assert.Equal((50, 0), (outer.Content!.AnchoredPosition.Y, inner.Content!.AnchoredPosition.X));
        Drag(new Vector2(-20, 0));
        Assert.Equal((50, -50), (outer.Content.AnchoredPosition.Y, inner.Content.AnchoredPosition.X));

        // In short frames, the last move before a drag begins can have another direction than the drag.
        _screen.Press(200, 200);
        _screen.MoveTo(192, 200);
        _screen.MoveTo(192, 206);
        _screen.MoveTo(182, 206);
        _screen.Release();
        Assert.Equal((50, -60), (outer.Content.AnchoredPosition.Y, inner.Content.AnchoredPosition.X));

        _screen.Events.DragThreshold = 0;
        Drag(new Vector2(0, 20));
        Assert.Equal((110, -60), (outer.Content.AnchoredPosition.Y, inner.Content.AnchoredPosition.X));

        // Both lists spring back from their ends after the release.
        Drag(new Vector2(50, 0));
        Drag(new Vector2(0, -50));
        _screen.Game.RunFrames(60);
        Assert.Equal(0, inner.Content.AnchoredPosition.X, 0.1f);
        Assert.Equal(0, outer.Content.AnchoredPosition.Y, 0.1f);

        void Drag(Vector2 step)
        {
            _screen.Press(200, 200);
            for (var i = 1; i <= 3; i++)
                _screen.MoveTo(200 + step.X * i, 200 + step.Y * i);
            _screen.Release();
        }
    }

    private static float Y(UScrollRect view) => view.content!.AnchoredPosition.Y;

    private UScrollRect Add(float height) => Add(height, _screen);

    private static UScrollRect Add(float height, Screen screen)
    {
        var view = screen.Add<UScrollRect>("view", screen.Root, 0, 0, 400, 400);
        view.AddComponent<EmptyRaycast>();
        view.horizontal = false;
        view.content = screen.Add<Image>("content", view.UIRect).UIRect;
        PutOnTop(view.content, new Vector2(400, height));
        screen.Game.RunFrames(2);
        return view;
    }

    private T AddPlain<T>(string name, UIRect parent) where T : ScrollView, new()
    {
        var view = _screen.Add<T>(name, parent, 0, 0, 400, 400);
        view.AddComponent<EmptyRaycast>();
        view.Inertia = false;
        view.Content = _screen.Add<Image>("content", view.UIRect).UIRect;
        PutOnTop(view.Content, new Vector2(1000, 1000));
        return view;
    }

    private static void PutOnTop(UIRect content, Vector2 size)
    {
        content.Pivot = new Vector2(0, 1);
        content.Stretch(new Vector2(0, 1), new Vector2(0, 1), new Vector2(0, -size.Y), new Vector2(size.X, 0));
    }
}
