namespace Platform.Tests.UI;

public sealed class WidgetTests : IDisposable
{
    private readonly Screen _screen = new();

    public void Dispose() => _screen.Dispose();

    [Fact]
    public void Slider_FollowsPointer_WithinItsRange()
    {
        var slider = _screen.Add<Image>("slider", _screen.Root, 100, 100, 200, 20).AddComponent<Slider>();
        slider.HandleRect = _screen.Add<Image>("handle", slider.UIRect, 0, 0, 10, 20).UIRect;
        slider.FillRect = _screen.Add<Image>("fill", slider.UIRect).UIRect;
        slider.MaxValue = 10;
        slider.WholeNumbers = true;
        var values = new List<float>();
        slider.OnValueChanged.AddListener(values.Add);

        _screen.Press(199, 110);
        _screen.MoveTo(255, 110);
        _screen.MoveTo(900, 110);
        _screen.Release();
        slider.MaxValue = 6;
        Assert.Equal(1, slider.FillRect.AnchorMax.X);
        slider.Value = -3;

        Assert.Equal([5, 8, 10, 6, 0], values);
        Assert.Equal(0, slider.HandleRect.AnchorMin.X);
    }

    [Fact]
    public void Toggle_ShowsMark_WhileOn()
    {
        var toggle = _screen.Add<Image>("toggle", _screen.Root).AddComponent<Toggle>();
        toggle.Checkmark = _screen.Add<Image>("mark", toggle.UIRect);
        foreach (var isOn in new[] { true, false })
        {
            _screen.Press(50, 50);
            _screen.Release();
            Assert.Equal((isOn, isOn ? 1 : 0), (toggle.IsOn, toggle.Checkmark.Tint.a));
        }
    }

    [Fact]
    public void Scrollbar_FollowsHandle_AndPressBesideIt()
    {
        var bar = _screen.Add<Image>("bar", _screen.Root, 100, 100, 200, 20).AddComponent<Scrollbar>();
        bar.HandleRect = _screen.Add<Image>("handle", bar.UIRect, 0, 0, 0, 0).UIRect;
        _screen.Press(110, 110);
        _screen.MoveTo(190, 110);
        Assert.Equal(0.5f, bar.Value, 0.001f);
        _screen.Release();
        _screen.Press(280, 110);
        Assert.Equal(1, bar.Value, 0.001f);
    }

    [Fact]
    public void Controls_SetBeforeActivation_NotifyOnce_InAnyOrder()
    {
        var page = _screen.Add<Image>("page", _screen.Root);
        page.SceneObject.SetActive(false);
        var values = new List<object>();
        var (toggle, bar, field) = (Add<Toggle>(), Add<Scrollbar>(), Add<InputField>());
        var (slider, dropdown) = (Add<Slider>(), Add<Dropdown>());
        toggle.OnValueChanged.AddListener(isOn => values.Add(isOn));
        bar.OnValueChanged.AddListener(value => values.Add(value));
        field.OnValueChanged.AddListener(values.Add);
        slider.OnValueChanged.AddListener(value => values.Add(value));
        dropdown.OnValueChanged.AddListener(value => values.Add(value));

        toggle.IsOn = true;
        bar.Value = 0.5f;
        field.Text = "you";
        slider.WholeNumbers = true;
        slider.Value = 6.7f;
        slider.MaxValue = 10;
        dropdown.Value = 2;
        dropdown.Options = ["low", "middle", "high"];
        page.SceneObject.SetActive(true);

        Assert.Equal([true, 0.5f, "you", 7f, 2], values);
        Assert.Equal((7, 2), (slider.Value, dropdown.Value));

        T Add<T>() where T : Component, new() => _screen.Add<T>(typeof(T).Name, page.UIRect);
    }

    [Fact]
    public void Dropdown_ClampsValue_ToItsOptions()
    {
        var page = _screen.Add<Image>("page", _screen.Root);
        page.SceneObject.SetActive(false);
        var dropdown = _screen.Add<Dropdown>("choice", page.UIRect);
        dropdown.Options = ["low", "high"];
        dropdown.Value = 7;
        page.SceneObject.SetActive(true);
        Assert.Equal(1, dropdown.Value);
        dropdown.Options = ["low"];
        Assert.Equal(0, dropdown.Value);
    }

    [Fact]
    public void ControlOfTemplate_IsSet_WithoutNotifying()
    {
        var template = new SceneObject("template", new UIRect(), isTemplate: true);
        var toggle = template.AddComponent<Toggle>();
        toggle.OnValueChanged.stored.Add(new ListenerEntry { target = template, method = "Name", argument = "notified" });

        toggle.IsOn = true;
        var copy = template.Instantiate();

        Assert.Equal(("template", "template(Clone)"), (template.Name, copy.Name));
        Assert.True(copy.GetComponent<Toggle>()!.IsOn);
    }

    [Fact]
    public void Button_DoesNotClick_WhenDisabledOrInDisabledGroup()
    {
        var clicks = 0;
        var button = _screen.Add<Image>("b", _screen.Root).AddComponent<Button>();
        button.OnClick.AddListener(() => clicks++);
        var group = _screen.Canvas.AddComponent<CanvasGroup>();

        group.Interactable = false;
        _screen.Game.RunFrames(20);
        Assert.Equal(button.Colors.disabled, button.GetComponent<Image>()!.Tint);
        Click();
        group.Interactable = true;
        button.Interactable = false;
        Click();
        Assert.Equal(0, clicks);

        button.Interactable = true;
        Click();
        _screen.Type(Key.Return);
        _screen.Send(static sink => sink.OnKeyChanged(Key.Return, true, isRepeat: true));
        Assert.Equal(2, clicks);

        void Click()
        {
            _screen.Press(50, 50);
            _screen.Release();
        }
    }

    [Fact]
    public void Button_ReflectsInteractableGroups()
    {
        var closed = _screen.Canvas.AddComponent<CanvasGroup>();
        closed.Interactable = false;
        var button = _screen.Add<Image>("b", _screen.Root, 100, 100).AddComponent<Button>();
        var own = button.AddComponent<CanvasGroup>();
        AssertTint(button.Colors.disabled);

        closed.Enabled = false;
        AssertTint(button.Colors.normal);
        closed.Enabled = true;
        AssertTint(button.Colors.disabled);
        own.IgnoreParentGroups = true;
        AssertTint(button.Colors.normal);
        _screen.Press(150, 150);
        AssertTint(button.Colors.pressed);
        own.Enabled = false;
        AssertTint(button.Colors.disabled);

        void AssertTint(Color expected)
        {
            _screen.Game.RunFrames(20);
            Assert.Equal(expected, button.GetComponent<Image>()!.Tint);
        }
    }

    [Fact]
    public void Button_AppliesChangedColorsAndSprites_Immediately()
    {
        var button = _screen.Add<Image>("b", _screen.Root).AddComponent<Button>();
        var (colors, sprites) = (button.Colors, button.Sprites);

        colors.disabled = Color.Black;
        button.Interactable = false;
        button.Colors = colors;
        Assert.Equal(Color.Black, button.GetComponent<Image>()!.Tint);

        var icon = _screen.Add<Image>("icon", button.UIRect);
        button.TargetGraphic = icon;
        Assert.Equal((Color.White, Color.Black), (button.GetComponent<Image>()!.Tint, icon.Tint));

        button.Transition = SelectableTransition.SpriteSwap;
        sprites.disabled = new Sprite(new Texture2D(1, 1), new Rect(0, 0, 1, 1), Vector2.Zero);
        button.Sprites = sprites;
        Assert.Equal(sprites.disabled, icon.OverrideSprite);
        Assert.Equal(Color.White, icon.Tint);

        button.Transition = SelectableTransition.None;
        Assert.Null(icon.OverrideSprite);
    }

    [Theory]
    [InlineData(0)]
    [InlineData(0.003f)]
    [InlineData(0.1f)]
    public void ScrollView_SpringsBack_WhenDraggedPastEnd(float elasticity)
    {
        var (view, content) = AddScrollView();
        view.Elasticity = elasticity;
        Assert.Equal(1, view.VerticalNormalizedPosition, 0.01f);

        _screen.Press(50, 150);
        _screen.MoveTo(50, 130);
        _screen.MoveTo(50, 100);
        var pulled = content.AnchoredPosition.Y;
        Assert.InRange(pulled, -49, -1);

        _screen.Release();
        _screen.Game.RunFrames(120);
        Assert.Equal(0, content.AnchoredPosition.Y, 0.5f);
        Assert.Equal(Vector2.Zero, view.Velocity);
    }

    [Theory]
    [InlineData(50, 1)]
    [InlineData(500, 0)]
    public void PressOnFastContent_StopsIt_WithoutClick(float speed, int expected)
    {
        var (view, content) = AddScrollView();
        var clicks = 0;
        content.AddComponent<Button>().OnClick.AddListener(() => clicks++);
        _screen.MoveTo(50, 20);
        view.Velocity = new Vector2(0, speed);
        _screen.Press(50, 20);
        _screen.Release();

        Assert.Equal((expected, Vector2.Zero), (clicks, view.Velocity));

        _screen.Press(50, 20);
        Assert.Equal(expected == 1, _screen.Events.IsSecondClick);
    }

    /// <summary>Clamped content keeps its velocity at its end.</summary>
    [Fact]
    public void ClampedContentAtEnd_StaysStill_AndCanBeClicked()
    {
        var (view, content) = AddScrollView();
        var (clicks, moves) = (0, 0);
        content.AddComponent<Button>().OnClick.AddListener(() => clicks++);
        view.Movement = ScrollMovement.Clamped;
        view.VerticalNormalizedPosition = 0;
        _screen.MoveTo(50, 20);
        view.OnValueChanged.AddListener(_ => moves++);
        view.Velocity = new Vector2(0, 500);
        for (var i = 0; i < 1000; i++)
        {
            _screen.Game.Time.Advance(1 / 250.0);
            _screen.Game.Engine.RunFrame();
        }

        view.Velocity = new Vector2(0, 500);
        _screen.Press(50, 20);
        _screen.Release();
        Assert.Equal((1, 0), (clicks, moves));

        // On its way there, a press only stops it.
        content.AnchoredPosition -= new Vector2(0, 50);
        view.Velocity = new Vector2(0, 500);
        _screen.Press(50, 20);
        _screen.Release();
        Assert.Equal(1, clicks);
    }

    [Fact]
    public void Spring_DoesNotEnd_WhereItTurns()
    {
        // At this velocity, the content moves by less than a rounding error.
        var (position, velocity) = (new Vector2(0, 100_000), new Vector2(0, 173.8814f));
        var next = ScrollMotion.Step(position, new Vector2(0, -50), ref velocity, 0.1f, 0, 1 / 64f);
        Assert.Equal(position, next);
    }

    [Theory]
    [InlineData(3, -1, false, true, 0, 3)]
    [InlineData(1, -3, true, false, 3, 0)]
    [InlineData(1, -3, true, true, 1, 3)]
    public void Wheel_MovesContentWithBothAxes_IfOnlyOneScrolls(
        float wheelX, float wheelY, bool horizontal, bool vertical, float x, float y) =>
        Assert.Equal(new Vector2(x, y), ScrollMotion.FromWheel(new Vector2(wheelX, wheelY), horizontal, vertical));

    [Fact]
    public void ScrollView_ScrollsToEnd_OfItemsAddedInSameFrame()
    {
        var (view, content) = AddScrollView();
        content.AddComponent<VerticalLayoutGroup>().ControlsHeight = false;
        content.AddComponent<ContentSizeFitter>().VerticalFit = FitMode.PreferredSize;
        for (var i = 0; i < 30; i++)
        {
            var line = _screen.Add<LayoutElement>("line", content);
            line.preferredHeight = 50;
            line.AddComponent<ContentSizeFitter>().VerticalFit = FitMode.PreferredSize;
        }

        view.VerticalNormalizedPosition = 0;
        _screen.Game.RunFrames();
        Assert.Equal(1300, content.AnchoredPosition.Y, 0.01f);
    }

    /// <summary>The content stops very slightly below its position, which must not count as scrollable.</summary>
    [Fact]
    public void ScrollView_WithShortContent_ReturnsToStart()
    {
        var (view, content) = AddScrollView();
        content.SetSize(1, 100);
        _screen.Press(50, 20);
        _screen.MoveTo(50, 5);
        _screen.MoveTo(50, 0);
        _screen.Release();
        _screen.Game.RunFrames(120);
        Assert.Equal(0, view.VerticalNormalizedPosition);
    }

    [Fact]
    public void ScrollView_UpdatesScrollbar_WhenFlungAndScrolled()
    {
        var (view, content) = AddScrollView();
        view.VerticalScrollbar = _screen.Add<Scrollbar>("bar", _screen.Root, 300, 0, 10, 200);
        view.VerticalScrollbar.Direction = SliderDirection.BottomToTop;
        view.Enabled = false;
        view.Enabled = true;

        _screen.Press(50, 20);
        _screen.MoveTo(50, 60);
        _screen.MoveTo(50, 100);
        var released = content.AnchoredPosition.Y;
        _screen.Release();
        _screen.Game.RunFrames(30);

        Assert.True(content.AnchoredPosition.Y > released + 20);
        Assert.Equal(view.VerticalNormalizedPosition, view.VerticalScrollbar.Value, 0.01f);
        Assert.Equal(0.2f, view.VerticalScrollbar.Size, 0.01f);

        view.StopMovement();
        var (before, notified) = (content.AnchoredPosition.Y, Vector2.Zero);
        view.OnValueChanged.AddListener(position => notified = position);
        _screen.Send(static sink => sink.OnWheelScrolled(-Vector2.UnitY));
        Assert.Equal(before + view.ScrollSensitivity, content.AnchoredPosition.Y, 0.01f);
        Assert.Equal(view.NormalizedPosition, notified);

        view.VerticalScrollbar.Value = 0;
        Assert.Equal(800, content.AnchoredPosition.Y, 0.5f);
        view.VerticalNormalizedPosition = float.NaN;
        Assert.Equal(800, content.AnchoredPosition.Y, 0.5f);
    }

    [Fact]
    public void InputField_AcceptsTextKeysAndInputMethod()
    {
        var (field, text) = AddInputField();
        var ended = "";
        field.OnEndEdit.AddListener(value => ended = value);

        _screen.Press(150, 110);
        _screen.Release();
        _screen.Type("hello");
        _screen.Type(Key.Left);
        _screen.Type(Key.Backspace);
        _screen.Compose("ni");
        Assert.Equal(("helo", "helnio"), (field.Text, text.Content));

        _screen.Type("你");
        Assert.Equal("hel你o", field.Text);
        Assert.NotNull(field.Transform.Find("field Input Caret"));

        _screen.Type(Key.Return);
        Assert.Equal(("hel你o", false), (ended, field.IsFocused));

        _screen.Type(Key.Return);
        _screen.Send(static sink => sink.OnKeyChanged(Key.Return, true, isRepeat: true));
        Assert.True(field.IsFocused);
        _screen.Press(600, 600);
        Assert.False(field.IsFocused);
    }

    [Fact]
    public void InputField_WithOverflowingText_IsEditedWherePressed()
    {
        var (field, text) = AddInputField();
        field.Text = new string('m', 200);
        var displayed = text.Content;
        _screen.Press(150, 110);
        Assert.Equal(displayed, text.Content);

        _screen.Release();
        _screen.Type("x");
        Assert.InRange(field.Text.IndexOf('x'), 1, displayed.Length - 1);
    }

    [Fact]
    public void PasswordField_ShowsDots_OrPlaceholder()
    {
        var (field, text) = AddInputField();
        field.Placeholder = _screen.Add<Image>("hint", field.UIRect);
        field.Text = "abc";
        field.IsPassword = true;
        Assert.Equal(("•••", false), (text.Content, field.Placeholder.Enabled));
        field.Text = "";
        Assert.True(field.Placeholder.Enabled);
    }

    [Fact]
    public void MultiLineField_AcceptsReturnArrowKeysAndPaste()
    {
        var (field, text) = AddInputField();
        field.LineType = InputLineType.MultiLineNewline;
        text.UIRect.SetSize(1, 100);
        field.Text = "a";
        field.Activate();
        _screen.Type(Key.Return);
        _screen.Type("b");
        _screen.Type(Key.Up);
        _screen.Type("c");
        Assert.Equal("ac\nb", field.Text);

        _screen.Game.Window.Clipboard = "\td\r\ne";
        _screen.Hold(Key.LeftControl, Key.V);
        Assert.Equal("ac d\ne\nb", field.Text);
    }

    [Theory]
    [InlineData(InputLineType.SingleLine, "twolines")]
    [InlineData(InputLineType.MultiLineNewline, "two\nlines")]
    public void InputField_KeepsPresetLineBreaks_IfMultiLine(InputLineType type, string expected)
    {
        var template = new SceneObject("template");
        template.SetActive(false);
        var field = template.AddComponent<InputField>();
        field.Text = "two\nlines";
        field.LineType = type;

        template.SetActive(true);

        Assert.Equal(expected, field.Text);
    }

    [Fact]
    public void InputField_KeepsComposedText_WhenFocusIsLost()
    {
        var (field, _) = AddInputField();
        var (next, _) = AddInputField();
        field.Activate();
        _screen.Type("a");
        _screen.Compose("你");
        next.Activate();

        // Some input methods also commit the text, but only after the focus has moved.
        _screen.Type("你");
        Assert.Equal(("a你", ""), (field.Text, next.Text));

        _screen.Compose("你好");
        _screen.Send(static sink => sink.OnFocusLost());
        _screen.Type(Key.Backspace);
        Assert.Equal("你", next.Text);
    }

    [Fact]
    public void InputField_KeepsComposedText_WhenCaretIsMovedByClick()
    {
        var (field, _) = AddInputField();
        field.Text = "a";
        field.Activate();
        _screen.Compose("你");
        _screen.Press(101, 110);
        _screen.Type("b");

        Assert.Equal("ba你", field.Text);
        Assert.NotNull(_screen.Game.Window.TextInputArea);
    }

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void TextTypedInSlowFrame_ReachesFieldThatHadFocus(bool isFinger)
    {
        var position = new Vector2(150, 410);
        var (field, _) = AddInputField();
        var (next, _) = AddInputField();
        next.UIRect.AnchoredPosition += new Vector2(0, 300);
        field.Activate();
        _screen.Game.RunFrames();

        _screen.Send(
            static sink => sink.OnTextTyped("ab"), static sink => sink.OnKeyChanged(Key.Backspace, true, false),
            sink => sink.OnPointerMoved(position), sink => Press(sink, true), static sink => sink.OnTextTyped("c"), sink => Press(sink, false));
        _screen.Game.RunFrames(4);

        Assert.Equal(("a", "c"), (field.Text, next.Text));

        void Press(IInputSink sink, bool isDown)
        {
            if (isFinger)
                sink.OnFingerChanged(1, isDown ? TouchPhase.Began : TouchPhase.Ended, position);
            else
                sink.OnPointerButtonChanged(0, isDown);
        }
    }

    [Fact]
    public void InputMethod_FollowsMovingField()
    {
        var (field, _) = AddInputField();
        field.Activate();
        _screen.Game.RunFrames(2);
        var area = _screen.Game.Window.TextInputArea!.Value;

        field.UIRect.AnchoredPosition += new Vector2(70, 30);
        _screen.Game.RunFrames(2);
        Assert.Equal(area.Position + new Vector2(70, 30), _screen.Game.Window.TextInputArea!.Value.Position);

        field.Deactivate();
        Assert.Null(_screen.Game.Window.TextInputArea);
    }

    [Fact]
    public void InputField_KeepsOrderOfKeysAndText_InSlowFrame()
    {
        var (field, _) = AddInputField();
        field.Activate();
        _screen.Game.RunFrames();

        _screen.Send(
            sink => sink.OnTextTyped("ab"),
            sink => sink.OnKeyChanged(Key.Backspace, true, false),
            sink => sink.OnTextTyped("c"),
            sink => sink.OnKeyChanged(Key.Home, true, false),
            sink => sink.OnTextTyped("d"),
            sink => sink.OnKeyChanged(Key.LeftShift, true, false),
            sink => sink.OnKeyChanged(Key.End, true, false),
            sink => sink.OnKeyChanged(Key.LeftShift, false, false),
            sink => sink.OnKeyChanged(Key.LeftControl, true, false),
            sink => sink.OnKeyChanged(Key.C, true, false),
            sink => sink.OnKeyChanged(Key.LeftControl, false, false),
            sink => sink.OnKeyChanged(Key.Right, true, false),
            sink => sink.OnTextTyped("!"));

        Assert.Equal("dac!", field.Text);
        Assert.Equal("ac", _screen.Game.Window.Clipboard);
    }

    [Fact]
    public void InputField_ValidatesPastedCharacters_WithThoseBefore()
    {
        var (field, _) = AddInputField();
        field.OnValidateInput = static (text, _, character) => character == '.' && text.Contains('.') ? '\0' : character;
        field.Activate();

        _screen.Game.Window.Clipboard = "1.5.2";
        _screen.Hold(Key.LeftControl, Key.V);

        Assert.Equal("1.52", field.Text);
    }

    [Fact]
    public void InputField_SupportsSelectionCopyAndPaste()
    {
        var (field, _) = AddInputField();
        field.Text = "one two";
        field.CharacterLimit = 8;
        field.Activate();

        _screen.Hold(Key.LeftControl, Key.A, Key.C);
        Assert.Equal("one two", _screen.Game.Window.Clipboard);
        _screen.Compose("x");
        Assert.Equal("", field.Text);
        _screen.Compose("");

        _screen.Game.Window.Clipboard = "a\tb\r\nthree\n";
        _screen.Hold(Key.LeftControl, Key.V);
        Assert.Equal("a b thre", field.Text);

        _screen.Type(Key.Escape);
        Assert.Equal("one two", field.Text);

        _screen.Press(240, 110);
        _screen.MoveTo(105, 110);
        _screen.Release();
        Assert.Equal(8, field.SceneObject.GetInChildren<InputCaret>()!.Shapes[0].VertexCount);
        _screen.Type("x");
        Assert.Equal("x", field.Text);
    }

    [Fact]
    public void InputField_ScrollsLongText_ToCaret()
    {
        var (field, text) = AddInputField();
        field.Activate();
        field.Text = "the beginning of a text that is much too long for its field";
        Assert.EndsWith("its field", text.Content);
        Assert.True(text.preferredWidth <= text.UIRect.Rect.width);

        _screen.Type(Key.Home);
        Assert.StartsWith("the beg", text.Content);
    }

    [Fact]
    public void Caret_TakesNoSpace_InLayoutOfField()
    {
        var (field, text) = AddInputField();
        field.AddComponent<VerticalLayoutGroup>().ExpandsHeight = true;
        field.Text = "a";
        _screen.Game.RunFrames(2);
        Assert.Equal(30, text.UIRect.Rect.height);
    }

    private (ScrollView View, UIRect Content) AddScrollView()
    {
        var view = _screen.Add<Image>("view", _screen.Root, 0, 0, 200, 200).AddComponent<ScrollView>();
        var content = _screen.Add<Image>("content", view.UIRect).UIRect;
        content.Pivot = new Vector2(0.5f, 1);
        content.Stretch(new Vector2(0, 1), Vector2.One, new Vector2(0, -1000), Vector2.Zero);
        view.Content = content;
        view.Horizontal = false;
        _screen.Game.RunFrames();
        return (view, content);
    }

    private (InputField Field, Text Text) AddInputField()
    {
        var field = _screen.Add<Image>("field", _screen.Root, 100, 100, 150, 30).AddComponent<InputField>();
        field.TextComponent = _screen.Add<Text>("text", field.UIRect, 5, 0, 140, 30);
        return (field, field.TextComponent);
    }
}
