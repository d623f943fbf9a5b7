namespace AppCode.Tests.ui.Buttons;

public sealed class ButtonTests : IDisposable
{
    private readonly Screen _screen = new();
    private readonly List<string> _events = [];

    public void Dispose() => _screen.Dispose();

    [Fact]
    public void GoodsButton_ClicksOnce_AfterDoubleClickDelay()
    {
        AddGoodsButton();
        _screen.Press(50, 50);
        _screen.Release();
        Assert.Equal(["down", "up"], _events);
        Wait(0.25);
        Assert.Equal(["down", "up", "click", "click at <50, 50>"], _events);
    }

    [Fact]
    public void GoodsButton_ReportsOneDoubleClick_ForThreeQuickTaps()
    {
        AddGoodsButton();
        for (var i = 0; i < 3; i++)
        {
            _screen.Press(50, 50);
            _screen.Release();
        }

        Wait(0.25);
        Assert.Equal(["down", "up", "down", "up", "down", "up", "double"], _events);
    }

    /// <summary>Lists hide their entries for a moment when scripts refresh them.</summary>
    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void GoodsButton_DoesNotClick_WhenHeld(bool isRefreshed)
    {
        var button = AddGoodsButton();
        button.onLongPress!.AddListener(() => button.SceneObject.SetActive(!isRefreshed));
        button.onLongPress.AddListener(() => button.SceneObject.SetActive(true));
        _screen.Press(50, 50);
        Wait(2.1);
        _screen.Release();
        Wait(0.25);
        Assert.Equal(["down", "long", "up"], _events);
    }

    [Fact]
    public void GoodsButton_DoesNotClick_WhenDragged()
    {
        var button = AddGoodsButton();
        _screen.Press(50, 50);
        _screen.MoveTo(80, 50);
        _screen.Release();
        Wait(0.25);
        Assert.Equal(["down", "begin", "drag", "up", "end"], _events);

        _events.Clear();
        _screen.Press(50, 50);
        _screen.MoveTo(80, 50);
        button.OnApplicationFocus(false);
        _screen.MoveTo(90, 50);
        _screen.Release();
        Wait(0.25);
        Assert.Equal(["down", "begin", "drag", "end", "up"], _events);
    }

    [Fact]
    public void GoodsButton_Works_AfterBeingHiddenDuringDelay()
    {
        var button = AddGoodsButton();
        _screen.Press(50, 50);
        _screen.Release();
        button.SceneObject.SetActive(false);
        Wait(0.5);
        button.SceneObject.SetActive(true);
        _events.Clear();
        _screen.Press(50, 50);
        _screen.Release();
        Wait(0.25);
        Assert.Equal(["down", "up", "click", "click at <50, 50>"], _events);
    }

    [Fact]
    public void GoodsButton_IsNotHeld_WhenReopenedAfterPressHidIt()
    {
        var button = AddGoodsButton();
        button.onDown!.AddListener(() => button.SceneObject.SetActive(false));
        _screen.Press(50, 50);
        _screen.Release();
        button.SceneObject.SetActive(true);
        Wait(2.5);
        Assert.Equal(["down"], _events);
    }

    [Theory]
    [InlineData(0.2, "down,click")]
    [InlineData(0.4, "down,long,up")]
    public void UButton_DistinguishesShortAndLongPress(double seconds, string expected)
    {
        var button = AddPressable<UButton>("button");
        var presses = 0;
        Record(button.onDown, "down");
        Record(button.onUp, "up");
        Record(button.onClick, "click");
        Record(button.onLongPress, "long");
        button.onPress.AddListener(() => presses++);
        _screen.Press(50, 50);
        Wait(seconds);
        _screen.Release();
        Assert.Equal(expected, string.Join(',', _events));
        Assert.InRange(presses, seconds * 64, seconds * 64 + 3);
    }

    [Fact]
    public void UButton_IgnoresRightClick_AndStopsWhenHidden()
    {
        var button = AddPressable<UButton>("button");
        button.onPress.AddListener(() => _events.Add("press"));
        Record(button.onClick, "click");
        _screen.Send(sink => sink.OnPointerMoved(new Vector2(50, 50)), sink => sink.OnPointerButtonChanged(1, true));
        _screen.Send(sink => sink.OnPointerButtonChanged(1, false));
        Assert.Empty(_events);

        button.onLongPress.AddListener(() => button.SceneObject.SetActive(false));
        _screen.Press(50, 50);
        Wait(0.5);
        button.SceneObject.SetActive(true);
        _events.Clear();
        Wait(0.5);
        _screen.Release();
        Assert.Empty(_events);
        _screen.Press(50, 50);
        _screen.Release();
        Assert.Contains("click", _events);
    }

    [Fact]
    public void AccelerateButton_RepeatsWithIncreasingSpeed()
    {
        var button = AddPressable<UAccelerateButton>("plus");
        var times = new List<float>();
        button.onPress.AddListener(() => times.Add(_screen.Game.Engine.Clock.Time));
        Record(button.onClick, "click");
        Record(button.onUp, "up");
        _screen.Press(50, 50);
        Wait(6);
        Assert.InRange(times[1] - times[0], 0.26f, 0.31f);
        Assert.InRange(times[^1] - times[^2], 0.04f, 0.07f);
        Assert.Equal(times.Count, button.pressCount);
        _screen.Release();
        Assert.Equal(["up"], _events);
        Assert.Equal(0, button.pressCount);

        button.onPress.AddListener(() => button.SceneObject.SetActive(false));
        _screen.Press(50, 50);
        Wait(1);
        Assert.Equal(0, button.pressCount);
    }

    [Fact]
    public void HeldButton_StopsRepeating_WhenNotInteractable()
    {
        var (button, plus) = (AddPressable<UButton>("button"), AddPressable<UAccelerateButton>("plus"));
        plus.UIRect.AnchoredPosition += new Vector2(200, 0);
        foreach (var (held, x, onPress) in new (Selectable, float, ListenerList)[] { (button, 50, button.onPress), (plus, 250, plus.onPress) })
        {
            Record(onPress, "press");
            onPress.AddListener(() => held.Interactable = false);
            _screen.Press(x, 50);
            Wait(1);
            _screen.Release();
        }

        // A button that is disabled before its first repeat isn't clicked on release, either.
        plus.Interactable = true;
        Record(plus.onClick, "click");
        _screen.Press(250, 50);
        plus.Interactable = false;
        _screen.Release();
        Assert.Equal(["press", "press"], _events);
    }

    [Fact]
    public void PressThroughAnotherElement_EndsOnRelease_Anywhere()
    {
        var (lower, plus, top) = (AddPressable<UButton>("lower"), AddPressable<UAccelerateButton>("plus"), AddPressable<UButton>("top"));
        lower.onPress.AddListener(() => _events.Add("press"));
        Record(plus.onPress, "repeat");
        top.SetRaycastThrough(true);
        foreach (var below in new Selectable[] { plus, lower })
        {
            _screen.Press(50, 50);
            Wait(1);
            Assert.NotEmpty(_events);

            _screen.MoveTo(500, 500);
            _screen.Release();
            _screen.Game.RunFrames();
            _events.Clear();
            Wait(1);
            Assert.Empty(_events);
            below.SceneObject.SetActive(false);
        }
    }

    [Theory]
    [InlineData(true, 50)]
    [InlineData(true, 500)]
    [InlineData(false, 50)]
    [InlineData(false, 500)]
    public void PressThroughAnotherElement_IsReleasedOnce(bool passesRelease, float x)
    {
        AddGoodsButton();
        if (passesRelease)
            AddPressable<Dropclick>("top").SetRaycastThrough(true);
        else
            AddPressable<UButton>("top").SetRaycastThrough(true);
        _screen.Press(50, 50);
        _screen.MoveTo(x, 50);
        _screen.Release();
        Wait(2.5);
        Assert.Equal(["down", "up"], _events.Take(2));
        Assert.DoesNotContain("long", _events);
    }

    [Fact]
    public void Dropclick_ForwardsClickToNearestElementBelow()
    {
        foreach (var name in new[] { "far", "near" })
            UEventListener.Get(AddPressable<Image>(name).SceneObject).onClick = found => _events.Add(found.Name);
        var click = AddPressable<Dropclick>("top");
        click.onClick.AddListener(point => _events.Add($"{point}"));
        Click();
        click.SetRaycastThrough(true);
        Click();
        Assert.Equal(["<0, 0>", "<0, 0>", "near"], _events);
    }

    [Fact]
    public void DragComponents_ReportAllPointerEvents()
    {
        var slider = AddPressable<SliderDrag>("slider");
        foreach (var (name, list) in new[]
        {
            ("enter", slider.onEnter), ("down", slider.onDown), ("begin", slider.onBeginDrag), ("drag", slider.onDrag),
            ("up", slider.onUp), ("click", slider.onClick), ("end", slider.onEndDrag), ("exit", slider.onExit),
        })
        {
            list.AddListener(position => _events.Add($"{name} {position.X}"));
        }

        Drag();
        Assert.Equal(["enter 50", "down 50", "begin 60", "drag 70", "up 70", "click 70", "end 70", "exit 500"], _events);

        _events.Clear();
        var listener = UEventListener.Get(AddPressable<Image>("thing").SceneObject);
        (listener.onEnter, listener.onDown) = (_ => _events.Add("enter"), _ => _events.Add("down"));
        (listener.onUp, listener.onExit) = (_ => _events.Add("up"), _ => _events.Add("exit"));
        Drag();
        Assert.Equal(["enter", "down", "up", "exit"], _events);

        _events.Clear();
        var field = AddPressable<Dropclick>("field");
        field.onDrag.AddListener(point => _events.Add($"{point}"));
        Record(field.onUp!, "up");
        Drag();
        Assert.Equal(["<20, 0>", "up"], _events);

        void Drag()
        {
            _screen.Press(50, 50);
            _screen.MoveTo(70, 50);
            _screen.Release();
            _screen.MoveTo(500, 50);
        }
    }

    [Fact]
    public void USpinModel_RotatesModelOnDrag_AndReportsClicks()
    {
        var spin = AddPressable<USpinModel>("picture");
        spin.target = new SceneObject("model").Transform;
        Record(spin.onClick, "click");
        _screen.Press(20, 50);
        _screen.MoveTo(60, 50);
        _screen.Release();
        Assert.Equal(340, spin.target.LocalEulerAngles.Y, 0.1f);
        Assert.Empty(_events);
        Click();
        Assert.Equal(["click"], _events);

        var camera = new SceneObject("camera").AddComponent<Camera>();
        camera.Transform.Position = new Vector3(0, 0, 10);
        spin.target.Position = new Vector3(0, 1, 15);
        spin.SetTarget(spin.target, camera);
        Assert.Equal(180, spin.target.LocalEulerAngles.Y, 0.1f);
        Assert.Equal(new Vector3(0, 1, 5), Vector3.Round(camera.Transform.Position));
    }

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void UITipMask_Closes_OnAnyPress(bool isFinger)
    {
        var tip = AddPressable<UITipMask>("tip");
        var position = new Vector2(500, 500);
        _screen.Send(sink => sink.OnPointerMoved(position));
        Assert.True(tip.SceneObject.ActiveSelf);
        if (isFinger)
            _screen.Send(sink => sink.OnFingerChanged(1, TouchPhase.Began, position));
        else
            _screen.Send(static sink => sink.OnPointerButtonChanged(0, true));
        Assert.False(tip.SceneObject.ActiveSelf);
    }

    [Fact]
    public void UIMonoEventListener_ReportsLifecycleEvents()
    {
        var image = AddPressable<Image>("thing");
        Assert.Null(UIMonoEventListener.Get(image.UIRect));
        Assert.Null(UIMonoEventListener.Get(null));
        var listener = UIMonoEventListener.Get(image)!;
        Assert.Same(listener, UIMonoEventListener.Get(image.SceneObject));
        listener.StartMono = _ => _events.Add("start");
        listener.UpdateMono = _ => _events.Add("update");
        listener.OnDisableMono = _ => _events.Add("disable");
        listener.OnDestroyMono = _ => _events.Add("destroy");
        _screen.Game.RunFrames(2);
        image.SceneObject.DestroyNow();
        Assert.Equal(["start", "update", "update", "disable", "destroy"], _events);
    }

    [Fact]
    public void RaycastFilters_LetPointerThrough()
    {
        AddPressable<Image>("below");
        var texture = new Texture2D(2, 1);
        texture.SetPixels([Color.Clear, Color.White]);
        var image = AddPressable<Image>("picture");
        image.Sprite = new Sprite(texture, new Rect(0, 0, 2, 1), Vector2.Zero);
        image.AddComponent<ImageRaycastFilter>();
        Assert.Equal(["below"], _screen.HitsAt(10, 50));
        Assert.Equal(["picture", "below"], _screen.HitsAt(90, 50));
        image.AddComponent<IgnoreClick>();
        Assert.Equal(["below"], _screen.HitsAt(90, 50));
        AddPressable<EmptyRaycast>("empty");
        Assert.Equal(["empty", "below"], _screen.HitsAt(90, 50));
    }

    [Fact]
    public void CanvasDepth_AppliesSortingOrder_OnceActive()
    {
        var depth = _screen.Add<CanvasDepth>("deep", _screen.Root);
        depth.SceneObject.SetActive(false);
        depth.SetLayerAndOrder("Default", 5, true);
        Assert.Null(depth.GetComponent<Canvas>());
        depth.SceneObject.SetActive(true);
        _screen.Game.RunFrames();
        Assert.Equal((true, 5), (depth.GetComponent<Canvas>()!.OverrideSorting, depth.GetComponent<Canvas>()!.SortingOrder));
    }

    private UGoodsButton AddGoodsButton()
    {
        var button = AddPressable<UGoodsButton>("goods");
        Record(button.onDown!, "down");
        Record(button.onUp!, "up");
        Record(button.onClick!, "click");
        Record(button.onDoubleClick!, "double");
        Record(button.onLongPress!, "long");
        button.onClickPos!.AddListener(point => _events.Add($"click at {point}"));
        button.onBeginDrag!.AddListener(_ => _events.Add("begin"));
        button.onDrag!.AddListener(_ => _events.Add("drag"));
        button.onEndDrag!.AddListener(_ => _events.Add("end"));
        return button;
    }

    private T AddPressable<T>(string name) where T : Component, new()
    {
        var component = _screen.Add<T>(name, _screen.Root);
        if (component is not Graphic)
            component.AddComponent<Image>();
        _screen.Game.RunFrames();
        return component;
    }

    private void Record(ListenerList list, string name) => list.AddListener(() => _events.Add(name));

    private void Click()
    {
        _screen.Press(50, 50);
        _screen.Release();
    }

    private void Wait(double seconds) => _screen.Game.RunFrames((int)Math.Ceiling(seconds / TestGame.FrameSeconds));
}
