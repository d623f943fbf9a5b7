namespace AppCode.Tests.ui.Buttons;

public sealed class ButtonTests : IDisposable
{
    private readonly Screen _screen = new();
    private readonly List<string> _heard = [];

    public void Dispose() => _screen.Dispose();

    [Fact]
    public void Tap_OfAGoodsButton_ClicksOnceAfterTheWindow()
    {
        AddGoodsButton();
        _screen.Press(50, 50);
        _screen.Release();
        Assert.Equal(["down", "up"], _heard);
        Wait(0.25);
        Assert.Equal(["down", "up", "click", "click at <50, 50>"], _heard);
    }

    [Fact]
    public void ThreeTaps_WithinTheWindow_AreOneDoubleClick()
    {
        AddGoodsButton();
        for (var i = 0; i < 3; i++)
        {
            _screen.Press(50, 50);
            _screen.Release();
        }

        Wait(0.25);
        Assert.Equal(["down", "up", "down", "up", "down", "up", "double"], _heard);
    }

    [Fact]
    public void Hold_OfAGoodsButton_IsNoClick()
    {
        AddGoodsButton();
        _screen.Press(50, 50);
        Wait(2.1);
        _screen.Release();
        Wait(0.25);
        Assert.Equal(["down", "long", "up"], _heard);
    }

    [Fact]
    public void Drag_OfAGoodsButton_EndsOnceAndIsNoClick()
    {
        var button = AddGoodsButton();
        _screen.Press(50, 50);
        _screen.MoveTo(80, 50);
        _screen.Release();
        Wait(0.25);
        Assert.Equal(["down", "begin", "drag", "up", "end"], _heard);

        _heard.Clear();
        _screen.Press(50, 50);
        _screen.MoveTo(80, 50);
        button.OnApplicationFocus(false);
        _screen.MoveTo(90, 50);
        _screen.Release();
        Wait(0.25);
        Assert.Equal(["down", "begin", "drag", "end", "up"], _heard);
    }

    [Fact]
    public void GoodsButton_HiddenWhileItWaits_WorksAgain()
    {
        var button = AddGoodsButton();
        _screen.Press(50, 50);
        _screen.Release();
        button.SceneObject.SetActive(false);
        Wait(0.5);
        button.SceneObject.SetActive(true);
        _heard.Clear();
        _screen.Press(50, 50);
        _screen.Release();
        Wait(0.25);
        Assert.Equal(["down", "up", "click", "click at <50, 50>"], _heard);
    }

    [Fact]
    public void GoodsButton_ClosedByItsPress_IsNotHeldWhenItOpensAgain()
    {
        var button = AddGoodsButton();
        button.onDown!.AddListener(() => button.SceneObject.SetActive(false));
        _screen.Press(50, 50);
        _screen.Release();
        button.SceneObject.SetActive(true);
        Wait(2.5);
        Assert.Equal(["down"], _heard);
    }

    [Theory]
    [InlineData(0.2, "down,click")]
    [InlineData(0.4, "down,long,up")]
    public void Button_ShortAndLongPress(double seconds, string expected)
    {
        var button = AddPressable<UButton>("button");
        var presses = 0;
        Hear(button.onDown, "down");
        Hear(button.onUp, "up");
        Hear(button.onClick, "click");
        Hear(button.onLongPress, "long");
        button.onPress.AddListener(() => presses++);
        _screen.Press(50, 50);
        Wait(seconds);
        _screen.Release();
        Assert.Equal(expected, string.Join(',', _heard));
        Assert.InRange(presses, seconds * 64, seconds * 64 + 3);
    }

    [Fact]
    public void Button_RightClickOrClosedByItself_DoesNothingFurther()
    {
        var button = AddPressable<UButton>("button");
        button.onPress.AddListener(() => _heard.Add("press"));
        Hear(button.onClick, "click");
        _screen.Send(sink => sink.PointerMoved(new Vector2(50, 50)), sink => sink.PointerButton(1, true));
        _screen.Send(sink => sink.PointerButton(1, false));
        Assert.Empty(_heard);

        button.onLongPress.AddListener(() => button.SceneObject.SetActive(false));
        _screen.Press(50, 50);
        Wait(0.5);
        button.SceneObject.SetActive(true);
        _heard.Clear();
        Wait(0.5);
        Assert.Empty(_heard);
        _screen.Release();
        _screen.Press(50, 50);
        _screen.Release();
        Assert.Contains("click", _heard);
    }

    [Fact]
    public void AccelerateButton_RepeatsFasterAndFaster()
    {
        var button = AddPressable<UAccelerateButton>("plus");
        var times = new List<float>();
        button.onPress.AddListener(() => times.Add(_screen.Game.Engine.Clock.Time));
        Hear(button.onClick, "click");
        Hear(button.onUp, "up");
        _screen.Press(50, 50);
        Wait(6);
        Assert.InRange(times[1] - times[0], 0.26f, 0.31f);
        Assert.InRange(times[^1] - times[^2], 0.04f, 0.07f);
        Assert.Equal(times.Count, button.pressCount);
        _screen.Release();
        Assert.Equal(["up"], _heard);
        Assert.Equal(0, button.pressCount);

        button.onPress.AddListener(() => button.SceneObject.SetActive(false));
        _screen.Press(50, 50);
        Wait(1);
        Assert.Equal(0, button.pressCount);
    }

    [Fact]
    public void Press_ThroughAnotherElement_EndsWithTheReleaseAnywhere()
    {
        var (lower, plus, top) = (AddPressable<UButton>("lower"), AddPressable<UAccelerateButton>("plus"), AddPressable<UButton>("top"));
        lower.onPress.AddListener(() => _heard.Add("press"));
        Hear(plus.onPress, "repeat");
        top.SetRaycastThrough(true);
        foreach (var below in new Selectable[] { plus, lower })
        {
            _screen.Press(50, 50);
            Wait(1);
            Assert.NotEmpty(_heard);

            _screen.MoveTo(500, 500);
            _screen.Release();
            _screen.Game.Frames();
            _heard.Clear();
            Wait(1);
            Assert.Empty(_heard);
            below.SceneObject.SetActive(false);
        }
    }

    [Theory]
    [InlineData(true, 50)]
    [InlineData(true, 500)]
    [InlineData(false, 50)]
    [InlineData(false, 500)]
    public void Press_ThroughAnotherElement_IsReleasedOnce(bool passesRelease, float x)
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
        Assert.Equal(["down", "up"], _heard.Take(2));
        Assert.DoesNotContain("long", _heard);
    }

    [Fact]
    public void Dropclick_HandsOnToTheNearestBelowIt()
    {
        foreach (var name in new[] { "far", "near" })
            UEventListener.Get(AddPressable<Image>(name).SceneObject).onClick = found => _heard.Add(found.Name);
        var click = AddPressable<Dropclick>("top");
        click.onClick.AddListener(point => _heard.Add($"{point}"));
        Click();
        click.SetRaycastThrough(true);
        Click();
        Assert.Equal(["<0, 0>", "<0, 0>", "near"], _heard);
    }

    [Fact]
    public void Relays_TellAllThatThePointerDoes()
    {
        var slider = AddPressable<SliderDrag>("slider");
        foreach (var (name, list) in new[]
        {
            ("enter", slider.onEnter), ("down", slider.onDown), ("begin", slider.onBeginDrag), ("drag", slider.onDrag),
            ("up", slider.onUp), ("click", slider.onClick), ("end", slider.onEndDrag), ("exit", slider.onExit),
        })
        {
            list.AddListener(place => _heard.Add($"{name} {place.X}"));
        }

        Drag();
        Assert.Equal(["enter 50", "down 50", "begin 60", "drag 70", "up 70", "click 70", "end 70", "exit 500"], _heard);

        _heard.Clear();
        var listener = UEventListener.Get(AddPressable<Image>("thing").SceneObject);
        (listener.onEnter, listener.onDown) = (_ => _heard.Add("enter"), _ => _heard.Add("down"));
        (listener.onUp, listener.onExit) = (_ => _heard.Add("up"), _ => _heard.Add("exit"));
        Drag();
        Assert.Equal(["enter", "down", "up", "exit"], _heard);

        _heard.Clear();
        var field = AddPressable<Dropclick>("field");
        field.onDrag.AddListener(point => _heard.Add($"{point}"));
        Hear(field.onUp!, "up");
        Drag();
        Assert.Equal(["<20, 0>", "up"], _heard);

        void Drag()
        {
            _screen.Press(50, 50);
            _screen.MoveTo(70, 50);
            _screen.Release();
            _screen.MoveTo(500, 50);
        }
    }

    [Fact]
    public void SpinModel_TurnsWithADrag_AndHearsClicks()
    {
        var spin = AddPressable<USpinModel>("picture");
        spin.target = new SceneObject("model").Transform;
        Hear(spin.onClick, "click");
        _screen.Press(20, 50);
        _screen.MoveTo(60, 50);
        _screen.Release();
        Assert.Equal(340, spin.target.LocalEulerAngles.Y, 0.1f);
        Assert.Empty(_heard);
        Click();
        Assert.Equal(["click"], _heard);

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
    public void Tip_ClosesAtAnyPress(bool isFinger)
    {
        var tip = AddPressable<UITipMask>("tip");
        var place = new Vector2(500, 500);
        _screen.Send(sink => sink.PointerMoved(place));
        Assert.True(tip.SceneObject.ActiveSelf);
        if (isFinger)
            _screen.Send(sink => sink.FingerChanged(1, TouchPhase.Began, place));
        else
            _screen.Send(static sink => sink.PointerButton(0, true));
        Assert.False(tip.SceneObject.ActiveSelf);
    }

    [Fact]
    public void MonoListener_OfAnObjectOrComponent_HearsItsLife()
    {
        var image = AddPressable<Image>("thing");
        Assert.Null(UIMonoEventListener.Get(image.UIRect));
        Assert.Null(UIMonoEventListener.Get(null));
        var listener = UIMonoEventListener.Get(image)!;
        Assert.Same(listener, UIMonoEventListener.Get(image.SceneObject));
        listener.StartMono = _ => _heard.Add("start");
        listener.UpdateMono = _ => _heard.Add("update");
        listener.OnDisableMono = _ => _heard.Add("disable");
        listener.OnDestroyMono = _ => _heard.Add("destroy");
        _screen.Game.Frames(2);
        image.SceneObject.DestroyNow();
        Assert.Equal(["start", "update", "update", "disable", "destroy"], _heard);
    }

    [Fact]
    public void HitFilters_LetThePointerThrough()
    {
        AddPressable<Image>("below");
        var picture = new Texture2D(2, 1);
        picture.SetPixels([Color.Clear, Color.White]);
        var image = AddPressable<Image>("picture");
        image.Sprite = new Sprite(picture, new Rect(0, 0, 2, 1), Vector2.Zero);
        image.AddComponent<ImageRaycastFilter>();
        Assert.Equal(["below"], _screen.HitsAt(10, 50));
        Assert.Equal(["picture", "below"], _screen.HitsAt(90, 50));
        image.AddComponent<IgnoreClick>();
        Assert.Equal(["below"], _screen.HitsAt(90, 50));
        AddPressable<EmptyRaycast>("empty");
        Assert.Equal(["empty", "below"], _screen.HitsAt(90, 50));
    }

    [Fact]
    public void CanvasDepth_SortsTheElement_OnceItIsActive()
    {
        var depth = _screen.Add<CanvasDepth>("deep", _screen.Root);
        depth.SceneObject.SetActive(false);
        depth.SetLayerAndOrder("Default", 5, true);
        Assert.Null(depth.GetComponent<Canvas>());
        depth.SceneObject.SetActive(true);
        _screen.Game.Frames();
        Assert.Equal((true, 5), (depth.GetComponent<Canvas>()!.OverrideSorting, depth.GetComponent<Canvas>()!.SortingOrder));
    }

    private UGoodsButton AddGoodsButton()
    {
        var button = AddPressable<UGoodsButton>("goods");
        Hear(button.onDown!, "down");
        Hear(button.onUp!, "up");
        Hear(button.onClick!, "click");
        Hear(button.onDoubleClick!, "double");
        Hear(button.onLongPress!, "long");
        button.onClickPos!.AddListener(point => _heard.Add($"click at {point}"));
        button.onBeginDrag!.AddListener(_ => _heard.Add("begin"));
        button.onDrag!.AddListener(_ => _heard.Add("drag"));
        button.onEndDrag!.AddListener(_ => _heard.Add("end"));
        return button;
    }

    private T AddPressable<T>(string name) where T : Component, new()
    {
        var component = _screen.Add<T>(name, _screen.Root);
        if (component is not Graphic)
            component.AddComponent<Image>();
        _screen.Game.Frames();
        return component;
    }

    private void Hear(ListenerList list, string name) => list.AddListener(() => _heard.Add(name));

    private void Click()
    {
        _screen.Press(50, 50);
        _screen.Release();
    }

    private void Wait(double seconds) => _screen.Game.Frames((int)Math.Ceiling(seconds / TestGame.FrameSeconds));
}
