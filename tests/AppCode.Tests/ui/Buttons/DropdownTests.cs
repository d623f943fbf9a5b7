namespace AppCode.Tests.ui.Buttons;

public sealed class DropdownTests : IDisposable
{
    private readonly Screen _screen = new();
    private readonly List<string> _events = [];
    private readonly DropdownEx _dropdown;

    public DropdownTests()
    {
        _dropdown = _screen.Add<DropdownEx>("choice", _screen.Root, 100, 20, 200, 40);
        _dropdown.AddComponent<Image>();
        _dropdown.captionText = _screen.Add<Text>("caption", _dropdown.UIRect);
        var template = _screen.Add<Image>("template", _dropdown.UIRect, 0, -120, 200, 120).UIRect;
        var content = _screen.Add<Image>("content", template, 0, 80, 200, 40).UIRect;
        content.Pivot = new Vector2(0.5f, 1);
        content.Stretch(new Vector2(0, 1), Vector2.One, new Vector2(0, -40), Vector2.Zero);
        var row = _screen.Add<Toggle>("row", content, 0, 0, 200, 40);
        row.AddComponent<Image>();
        _dropdown.itemText = _screen.Add<Text>("text", row.UIRect);
        template.SceneObject.SetActive(false);
        (_dropdown.template, _dropdown.rootCanvas) = (template, _screen.Canvas);
        _dropdown.AddOptions(["sword", "bow"]);
        _dropdown.AddOption("horse");
        _dropdown.onValueChanged.AddListener(value => _events.Add($"{value}"));
        _dropdown.onClick.AddListener(() => _events.Add("click"));
        _dropdown.onHide.AddListener(() => _events.Add("hide"));
        _screen.Game.RunFrames(2);
    }

    private UIRect? List => _dropdown.Transform.Find("Dropdown List") as UIRect;

    public void Dispose() => _screen.Dispose();

    [Fact]
    public void ChoosingOption_ClosesList_AndNotifiesOnce()
    {
        Click(110, 30);
        Assert.Equal((true, 3000), (List!.GetComponent<Canvas>()!.OverrideSorting, List.GetComponent<Canvas>()!.SortingOrder));
        Assert.InRange(List.GetComponent<CanvasGroup>()!.Alpha, 0, 0.9f);
        _screen.Game.RunFrames(30);
        Assert.Equal(1, List.GetComponent<CanvasGroup>()!.Alpha);

        // There is no space below, so the list opens upwards, with the first option on top.
        Click(200, 120);
        Assert.Equal((1, "bow"), (_dropdown.value, _dropdown.captionText!.Content));
        Assert.Equal(["click", "1", "hide"], _events);
        _screen.Game.RunFrames(20);
        Assert.True(List == null);
    }

    /// <summary>In a scaled window, the positions of touching edges are rounded.</summary>
    [Fact]
    public void ListAtEdgeOfScreen_StaysInPlace()
    {
        _screen.Canvas.ScaleFactor = 0.9296875f;
        _dropdown.UIRect.Stretch(Vector2.UnitX, Vector2.UnitX, new Vector2(-128.5f, 113.4f), new Vector2(0, 153.4f));
        _dropdown.template!.Pivot = Vector2.One;
        _dropdown.template.Stretch(Vector2.UnitX, Vector2.UnitX, new Vector2(-145.9f, -113.4f), Vector2.Zero);
        _screen.Game.RunFrames();
        _dropdown.Show();
        Assert.Equal(Vector2.One, List!.Pivot);
    }

    [Fact]
    public void ClickOutside_ClosesList_AndSameOptionChangesNothing()
    {
        Click(110, 30);
        Click(900, 600);
        _screen.Game.RunFrames(20);
        Click(110, 30);
        Click(200, 160);
        _dropdown.Hide();
        Assert.Equal(["click", "hide", "click", "hide"], _events);
        Assert.Equal(0, _dropdown.value);
    }

    [Fact]
    public void Keyboard_SelectsOption_OrClosesList()
    {
        Click(110, 30);
        foreach (var key in new[] { Key.Down, Key.Down, Key.Up, Key.Return })
            _screen.Type(key);
        Assert.Equal(1, _dropdown.value);

        _screen.Game.RunFrames(20);
        _dropdown.Show();
        _screen.Type(Key.Escape);
        _screen.Game.RunFrames(20);
        Assert.True(List == null);
    }

    [Fact]
    public void OptionWithImage_IsShownInCaption()
    {
        var sprite = new Sprite(new Texture2D(1, 1), new Rect(0, 0, 1, 1), Vector2.Zero);
        _dropdown.captionImage = _screen.Add<Image>("picture", _dropdown.UIRect);
        Assert.False(_dropdown.captionImage.Enabled);
        _dropdown.AddOptions([sprite]);
        _dropdown.value = 3;
        Assert.Equal((sprite, true), (_dropdown.captionImage.Sprite, _dropdown.captionImage.Enabled));
        _dropdown.ClearOptions();
        Assert.False(_dropdown.captionImage.Enabled);
        _dropdown.AddOptions([new OptionData(sprite)]);
        Assert.True(_dropdown.captionImage.Enabled);
    }

    [Fact]
    public void InvalidTemplate_IsLogged()
    {
        _dropdown.template = _screen.Add<Toggle>("bare", _dropdown.UIRect).UIRect;
        _dropdown.Show();
        _dropdown.template = null;
        _dropdown.Show();
        Assert.True(List == null);
        Assert.Equal(2, _screen.Game.Messages.Count(static message => message.Text.StartsWith("The dropdown template is not", StringComparison.Ordinal)));
    }

    [Fact]
    public void Dropdown_OpensAgain_AfterItsScreenWasHidden()
    {
        Click(110, 30);
        _dropdown.Hide();
        _dropdown.SceneObject.SetActive(false);
        _screen.Game.RunFrames(20);
        _dropdown.SceneObject.SetActive(true);
        _dropdown.Show();
        Assert.True(List != null);
        _dropdown.SceneObject.SetActive(false);
        _screen.Game.RunFrames(2);
        Assert.True(List == null);
        Assert.True(_screen.Root.Find("Blocker") == null);
        Assert.Equal(["click", "hide"], _events);
    }

    [Fact]
    public void Value_IsClampedToOptions()
    {
        _dropdown.value = 7;
        _dropdown.value = 2;
        _dropdown.ClearOptions();
        _dropdown.value = 1;
        Assert.Equal((2, ""), (_dropdown.value, _dropdown.captionText!.Content));
        Assert.Equal(["2"], _events);
    }

    [Fact]
    public void Value_SetBeforeActivation_IsClampedToOptions()
    {
        var hidden = _screen.Add<Image>("hidden", _screen.Root);
        hidden.SceneObject.SetActive(false);
        var early = hidden.AddComponent<DropdownEx>();
        early.value = 7;
        early.AddOptions(["sword", "bow"]);
        hidden.SceneObject.SetActive(true);
        Assert.Equal(1, early.value);
    }

    [Fact]
    public void Value_SetBeforeActivation_NotifiesOnce()
    {
        _dropdown.SceneObject.SetActive(false);
        var copy = _dropdown.SceneObject.Instantiate().GetComponent<DropdownEx>()!;
        copy.onValueChanged.AddListener(value => _events.Add($"{value}"));
        copy.value = 2;
        copy.SceneObject.SetActive(true);
        Assert.Equal(["2"], _events);
    }

    private void Click(float x, float y)
    {
        _screen.Press(x, y);
        _screen.Release();
        _screen.Game.RunFrames();
    }
}
