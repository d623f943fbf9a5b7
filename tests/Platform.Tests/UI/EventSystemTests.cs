namespace Platform.Tests.UI;

public sealed class EventSystemTests : IDisposable
{
    private readonly Screen _screen = new();

    public void Dispose() => _screen.Dispose();

    [Fact]
    public void ReleaseAfterDrag_SendsUpClickAndEndDrag_InOrder()
    {
        var recorder = AddRecorder("a", 100, 100);

        _screen.Press(150, 150);
        _screen.MoveTo(180, 150);
        _screen.Release();

        Assert.Equal("enter down potential begin drag up click end", recorder.TakeCalls());
    }

    [Fact]
    public void Click_RequiresReleaseOverPressedObject()
    {
        var recorder = AddRecorder("a", 100, 100);
        recorder.SceneObject.GetComponent<Image>()!.UIRect.SetSize(0, 50);

        _screen.Press(130, 150);
        _screen.MoveTo(135, 150);
        _screen.Release();
        Assert.Equal("enter down potential up click", recorder.TakeCalls());

        _screen.Press(170, 150);
        _screen.MoveTo(178, 150);
        _screen.Release();
        Assert.Equal("down potential exit up", recorder.TakeCalls());
    }

    [Fact]
    public void PointerOutsideOfWindow_HoversOverNothing()
    {
        var recorder = AddRecorder("a", 100, 100);
        _screen.Game.RunFrames();
        _screen.MoveTo(150, 150);
        _screen.Send(static sink => sink.OnPointerLeft());
        Assert.Equal("enter exit", recorder.TakeCalls());

        _screen.MoveTo(150, 150);
        Assert.Equal("enter", recorder.TakeCalls());
    }

    [Fact]
    public void Release_DoesNotClick_AfterFocusWasLost()
    {
        var recorder = AddRecorder("a", 100, 100);
        _screen.Press(150, 150);
        _screen.Send(static sink => sink.OnFocusLost());
        _screen.Release();
        Assert.Equal("enter down potential up", recorder.TakeCalls());

        _screen.Press(150, 150);
        _screen.Release();
        Assert.Equal("down potential up click", recorder.TakeCalls());
    }

    [Fact]
    public void LiftedFinger_DoesNotClick_AfterFocusWasLost()
    {
        var recorder = AddRecorder("a", 100, 100);
        _screen.Game.RunFrames();
        Touch(1, TouchPhase.Began, 150);
        _screen.Send(static sink => sink.OnFocusLost());
        Touch(1, TouchPhase.Ended, 150);
        Assert.Equal("enter down potential up exit", recorder.TakeCalls());
    }

    /// <summary>This happens when a click opens another window during a long frame.</summary>
    [Fact]
    public void Click_Counts_WhenFocusIsLostInSameFrame()
    {
        var recorder = AddRecorder("a", 100, 100);
        _screen.Game.RunFrames();
        _screen.Send(
            static sink => sink.OnPointerMoved(new Vector2(150)), static sink => sink.OnPointerButtonChanged(0, true),
            static sink => sink.OnPointerButtonChanged(0, false), static sink => sink.OnFocusLost());
        _screen.Game.RunFrames(2);

        Assert.Equal("enter down potential up click", recorder.TakeCalls());
    }

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void Tap_WithinOneFrame_Clicks(bool isFinger)
    {
        var recorder = AddRecorder("a", 100, 100);
        var position = new Vector2(150);
        _screen.Game.RunFrames();
        if (isFinger)
            _screen.Send(
                sink => sink.OnFingerChanged(1, TouchPhase.Began, position), sink => sink.OnFingerChanged(1, TouchPhase.Ended, position));
        else
            _screen.Send(sink => sink.OnPointerMoved(position),
                sink => sink.OnPointerButtonChanged(0, true), sink => sink.OnPointerButtonChanged(0, false));
        _screen.Game.RunFrames();

        Assert.StartsWith("enter down potential up click", recorder.TakeCalls());
    }

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void PressAndMoveWithinOneFrame_HitPressedObject(bool isFinger)
    {
        var recorder = AddRecorder("a", 100, 100);
        var (position, away) = (new Vector2(150), new Vector2(400));
        _screen.Game.RunFrames();
        if (isFinger)
            _screen.Send(
                sink => sink.OnFingerChanged(1, TouchPhase.Began, position), sink => sink.OnFingerChanged(1, TouchPhase.Moved, away));
        else
            _screen.Send(
                sink => sink.OnPointerMoved(position), sink => sink.OnPointerButtonChanged(0, true), sink => sink.OnPointerMoved(away));
        Assert.Equal("enter down potential", recorder.TakeCalls());

        _screen.Game.RunFrames();
        Assert.Equal("exit begin drag", recorder.TakeCalls());
    }

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void SecondFinger_DragsObject_OnlyAfterFirstIsLifted(bool isPartOfDraggedObject)
    {
        var recorder = AddRecorder("a", 100, 100);
        if (isPartOfDraggedObject)
            recorder = _screen.Add<Image>("part", recorder.UIRect, 40).AddComponent<PointerRecorder>();
        _screen.Game.RunFrames();
        Touch(1, TouchPhase.Began, 110);
        Touch(1, TouchPhase.Moved, 130);
        Touch(2, TouchPhase.Began, 150);
        recorder.TakeCalls();

        Touch(2, TouchPhase.Moved, 170);
        Assert.Equal("up", recorder.TakeCalls());
        Touch(1, TouchPhase.Ended, 130);
        Touch(2, TouchPhase.Moved, 190);
        Assert.EndsWith("begin drag", recorder.TakeCalls());
    }

    [Fact]
    public void ScrollingWithTwoFingers_ClicksNothing()
    {
        var clicks = 0;
        var view = _screen.Add<ScrollView>("list", _screen.Root, 0, 0, 500, 200);
        view.Content = _screen.Add<Image>("content", view.UIRect, 0, 0, 900, 200).UIRect;
        var item = _screen.Add<Image>("item", view.Content, 200, 100).AddComponent<Button>();
        item.OnClick.AddListener(() => clicks++);
        _screen.Game.RunFrames();

        Touch(1, TouchPhase.Began, 100);
        Touch(2, TouchPhase.Began, 250);
        for (var move = 10; move <= 100; move += 10)
        {
            Touch(1, TouchPhase.Moved, 100 - move);
            Touch(2, TouchPhase.Moved, 250 - move);
        }

        Touch(2, TouchPhase.Ended, 150);
        Assert.Equal(0, clicks);

        Touch(3, TouchPhase.Began, 150);
        Touch(3, TouchPhase.Ended, 150);
        Assert.Equal(1, clicks);
    }

    [Fact]
    public void DestroyedObject_EndsItsDrag_AndFingersCanDragOthers()
    {
        var (first, second) = (AddRecorder("a", 100, 100), AddRecorder("b", 300, 100));
        _screen.Game.RunFrames();
        Touch(1, TouchPhase.Began, 110);
        Touch(1, TouchPhase.Moved, 130);
        first.SceneObject.Destroy();
        Touch(1, TouchPhase.Moved, 350);

        Touch(2, TouchPhase.Began, 310);
        Touch(2, TouchPhase.Moved, 330);
        Touch(1, TouchPhase.Ended, 350);
        Touch(2, TouchPhase.Ended, -50);

        Assert.Equal("enter enter down potential begin drag exit exit drag up end", second.TakeCalls());
    }

    [Fact]
    public void Pinch_DoesNotStart_WhileFingerHoldsList()
    {
        var pinches = 0;
        var gestures = new SceneObject("gestures").AddComponent<TouchGestures>();
        gestures.Listeners.PinchStarted = _ => pinches++;
        _screen.Add<Image>("list", _screen.Root, 0, 100).AddComponent<ScrollView>();
        _screen.Game.RunFrames();

        Touch(1, TouchPhase.Began, 50);
        Touch(2, TouchPhase.Began, 900);
        Touch(2, TouchPhase.Moved, 950);
        Assert.Equal(0, pinches);

        Touch(1, TouchPhase.Ended, 50);
        Touch(3, TouchPhase.Began, 400);
        Assert.Equal(1, pinches);
    }

    [Fact]
    public void FlickWithinOneFrame_IsDrag_WithoutClickElsewhere()
    {
        var (left, right) = (AddRecorder("a", 100, 100), AddRecorder("b", 300, 100));
        _screen.Game.RunFrames();
        _screen.Send(
            sink => sink.OnPointerMoved(new Vector2(150)), sink => sink.OnPointerButtonChanged(0, true),
            sink => sink.OnPointerMoved(new Vector2(350, 150)), sink => sink.OnPointerButtonChanged(0, false));
        _screen.Game.RunFrames(2);

        Assert.Equal("enter down potential exit begin drag up end", left.TakeCalls());
        Assert.Equal("enter", right.TakeCalls());
    }

    [Fact]
    public void TwoClicksWithinOneFrame_BothCount()
    {
        var (left, right) = (AddRecorder("a", 100, 100), AddRecorder("b", 300, 100));
        _screen.Game.RunFrames();
        _screen.Send(
            sink => sink.OnPointerMoved(new Vector2(150)), sink => sink.OnPointerButtonChanged(0, true),
            sink => sink.OnPointerButtonChanged(0, false),
            sink => sink.OnPointerMoved(new Vector2(350, 150)), sink => sink.OnPointerButtonChanged(0, true),
            sink => sink.OnPointerButtonChanged(0, false));
        _screen.Game.RunFrames(3);

        Assert.Contains("click", left.TakeCalls());
        Assert.Contains("click", right.TakeCalls());
    }

    /// <summary>SDL also sends mouse events for touches.</summary>
    [Fact]
    public void TwoTapsWithinOneFrame_ClickTwice()
    {
        var recorder = AddRecorder("a", 100, 100);
        var position = new Vector2(150);
        _screen.Game.RunFrames();
        _screen.Send(sink =>
        {
            for (var finger = 1; finger <= 2; finger++)
            {
                sink.OnPointerMoved(position);
                sink.OnPointerButtonChanged(0, true);
                sink.OnFingerChanged(finger, TouchPhase.Began, position);
                sink.OnPointerButtonChanged(0, false);
                sink.OnFingerChanged(finger, TouchPhase.Ended, position);
            }
        });
        _screen.Game.RunFrames(8);

        Assert.Equal(2, recorder.TakeCalls().Split(' ').Count(static call => call == "click"));
    }

    [Fact]
    public void Press_IsHandledInSameFrame_WhileKeyIsHeld()
    {
        var recorder = AddRecorder("a", 100, 100);
        _screen.MoveTo(150, 150);
        _screen.Send(
            static sink => sink.OnKeyChanged(Key.Right, true, isRepeat: true), static sink => sink.OnPointerButtonChanged(0, true));

        Assert.Equal("enter down potential", recorder.TakeCalls());
    }

    [Fact]
    public void DragFromButtonInList_MovesList_AndCancelsClick()
    {
        var list = AddRecorder("list", 0, 0);
        var button = _screen.Add<Image>("button", list.UIRect, 10, 10, 50, 50).AddComponent<Button>();
        var clicks = 0;
        button.OnClick.AddListener(() => clicks++);

        _screen.Press(20, 20);
        _screen.Release();
        Assert.Equal(1, clicks);
        list.TakeCalls();

        _screen.Press(20, 20);
        _screen.MoveTo(40, 20);
        _screen.Release();

        Assert.Equal(1, clicks);
        Assert.Equal("potential begin drag end", list.TakeCalls());
    }

    [Fact]
    public void Raycast_ReturnsFrontToBack_WithoutFilteredElements()
    {
        var back = _screen.Add<Image>("back", _screen.Root);
        _screen.Add<Image>("middle", back.UIRect);
        var front = _screen.Add<Image>("front", _screen.Root);
        Assert.Equal(["front", "middle", "back"], _screen.HitsAt(50, 50));

        front.AddComponent<NoHits>();
        _screen.Add<Image>("deaf", _screen.Root).RaycastTarget = false;
        back.AddComponent<CanvasGroup>().BlocksRaycasts = false;
        Assert.Empty(_screen.HitsAt(50, 50));
    }

    [Fact]
    public void NestedCanvas_WithOverrideSorting_IsDrawnAndHitInOrder()
    {
        var low = _screen.Add<Image>("low", _screen.Root);
        _screen.Add<Image>("high", _screen.Root);
        var inner = low.AddComponent<Canvas>();
        low.AddComponent<CanvasRaycaster>();
        Assert.Equal(["high", "low"], _screen.HitsAt(50, 50));

        inner.OverrideSorting = true;
        inner.SortingOrder = 5;
        Assert.Equal(["low", "high"], _screen.HitsAt(50, 50));
        Assert.Equal([_screen.Canvas, inner], _screen.Game.Engine.UI.Canvases);

        // The inner canvas fades with its parent.
        _screen.Canvas.AddComponent<CanvasGroup>().Alpha = 0.5f;
        _screen.Game.RunFrames();
        Assert.Equal(0.5f, inner.Batches[0].Mesh.Colors[0].W);
    }

    [Fact]
    public void ThrowingListener_DoesNotStopOthers()
    {
        var list = new ListenerList<int>();
        var values = new List<int>();
        list.AddListener(value => throw new InvalidOperationException("no"));
        list.AddListener(values.Add);
        list.Invoke(3);
        list.RemoveListener(values.Add);
        list.Invoke(4);

        Assert.Equal([3], values);
        Assert.Equal(2, _screen.Game.Messages.Count(message => message.Kind == MessageKind.Exception));
    }

    [Fact]
    public void StoredListeners_AreCalledByName()
    {
        var slider = _screen.Add<Slider>("slider", _screen.Root);
        var button = _screen.Add<Button>("button", _screen.Root);
        button.OnClick.stored.Add(new ListenerEntry { target = slider, method = "Value", argument = "0.25" });
        slider.OnValueChanged.stored.Add(new ListenerEntry { target = button, method = "Name", argument = "done" });

        button.OnSubmit(new UIEvent());

        Assert.Equal(0.25f, slider.Value);
        Assert.Equal("done", button.Name);
    }

    /// <summary>The first click closes the element on top. A press that moves by 10 pixels is a drag.</summary>
    [Theory]
    [InlineData(true, 0, 10, 0, false)]
    [InlineData(false, 0, 20, 0, true)]
    [InlineData(true, 0, 40, 0, true)]
    [InlineData(true, 0, 20, 20, true)]
    [InlineData(true, 12, 20, 0, true)]
    public void SecondClick_IsIgnored_OnElementRevealedByFirst(bool isIgnored, float drag, int frames, float distance, bool isReceived)
    {
        var below = AddRecorder("below", 100, 100);
        var above = AddRecorder("above", 100, 100);
        _screen.Events.IgnoresStraySecondClicks = isIgnored;

        _screen.Press(150, 150);
        _screen.MoveTo(150 + drag, 150);
        _screen.Release();
        above.SceneObject.SetActive(false);
        _screen.MoveTo(150 + distance, 150);

        // A third click doesn't count as a first one.
        for (var i = 0; i < 2; i++)
        {
            _screen.Game.RunFrames(frames);
            below.TakeCalls();
            _screen.Press(150 + distance, 150);
            _screen.Release();
            Assert.Equal(isReceived ? "down potential up click" : "", below.TakeCalls());
        }
    }

    [Fact]
    public void RepeatedClicks_ReachRevealedElement_FromThirdClick()
    {
        var below = AddRecorder("below", 100, 100);
        var above = AddRecorder("above", 100, 100);
        _screen.Events.IgnoresStraySecondClicks = true;
        foreach (var calls in (ReadOnlySpan<string>)["", "", "down potential up click"])
        {
            _screen.Press(150, 150);
            _screen.Release();
            above.SceneObject.SetActive(false);
            Assert.Equal(calls, below.TakeCalls());
            _screen.Game.RunFrames(20);
            below.TakeCalls();
        }
    }

    [Fact]
    public void DoubleClick_OnSameObject_SendsTwoClicks()
    {
        var recorder = AddRecorder("a", 100, 100);
        _screen.Events.IgnoresStraySecondClicks = true;
        for (var i = 0; i < 2; i++)
        {
            _screen.Press(150, 150);
            Assert.Equal(i == 1, _screen.Events.IsSecondClick);
            _screen.Release();
        }

        Assert.Equal("enter down potential up click down potential up click", recorder.TakeCalls());
        _screen.Game.RunFrames();
        Assert.False(_screen.Events.IsSecondClick);
    }

    /// <summary>Buttons can't be dragged, so the first press is still a click. The second one is 20 pixels beside it.</summary>
    [Fact]
    public void DoubleClick_OnButton_CanBeShaky()
    {
        var button = _screen.Add<Image>("button", _screen.Root, 100, 100).AddComponent<Button>();
        _screen.Press(150, 150);
        _screen.MoveTo(165, 150);
        _screen.Release();
        _screen.MoveTo(170, 150);
        _screen.Press(170, 150);
        Assert.True(_screen.Events.IsSecondClick);

        // Clicks at both positions still belong to the button, even if that has disappeared.
        button.SceneObject.SetActive(false);
        foreach (var x in (ReadOnlySpan<int>)[170, 150])
        {
            _screen.Release();
            _screen.Press(x, 150);
            Assert.True(_screen.Events.IsSecondClick);
        }
    }

    /// <summary>Both fingers land and leave at once. SDL also sends mouse events for the first one.</summary>
    [Fact]
    public void Tap_AfterPinch_IsFirstClick()
    {
        _screen.MoveTo(150, 150);
        foreach (var isDown in (ReadOnlySpan<bool>)[true, false])
        {
            var phase = isDown ? TouchPhase.Began : TouchPhase.Ended;
            _screen.Send(
                sink => sink.OnPointerButtonChanged(0, isDown), sink => sink.OnFingerChanged(1, phase, new Vector2(150, 150)),
                sink => sink.OnFingerChanged(2, phase, new Vector2(250, 150)));
        }

        _screen.Press(150, 150);
        Assert.False(_screen.Events.IsSecondClick);
    }

    /// <summary>The second tap is 20 pixels beside the first one. SDL also sends mouse events for touches.</summary>
    [Theory]
    [InlineData(150, 0, false, true)]
    [InlineData(150, 0, true, false)]
    [InlineData(90, 0, true, false)]
    [InlineData(150, 12, true, true)]
    public void SecondTap_IsIgnored_OnlyIfFirstHasRevealedElement(float x, float drag, bool isRevealed, bool isReceived)
    {
        var next = AddRecorder("next", 100, 100);
        var first = AddRecorder("first", 60, 100);
        _screen.Events.IgnoresStraySecondClicks = true;
        for (var tap = 0; tap < 2; tap++)
        {
            var (start, end) = (new Vector2(x + 20 * tap, 150), new Vector2(x + 20 * tap + drag, 150));
            _screen.MoveTo(start.X, start.Y);
            _screen.Send(sink => sink.OnPointerButtonChanged(0, true), sink => sink.OnFingerChanged(1, TouchPhase.Began, start));
            _screen.Send(sink => sink.OnPointerMoved(end), sink => sink.OnFingerChanged(1, TouchPhase.Moved, end));
            _screen.Send(sink => sink.OnPointerButtonChanged(0, false), sink => sink.OnFingerChanged(1, TouchPhase.Ended, end));
            if (isRevealed)
                first.SceneObject.Destroy();
        }

        Assert.Equal(isReceived, next.TakeCalls().Contains("click", StringComparison.Ordinal));
    }

    private void Touch(int finger, TouchPhase phase, float x) =>
        _screen.Send(sink => sink.OnFingerChanged(finger, phase, new Vector2(x, 150)));

    private PointerRecorder AddRecorder(string name, float x, float y) =>
        _screen.Add<Image>(name, _screen.Root, x, y).AddComponent<PointerRecorder>();

    private sealed class NoHits : Component, IHitFilter
    {
        public bool AcceptsHit(Vector2 screenPoint, Camera? camera) => false;
    }
}
