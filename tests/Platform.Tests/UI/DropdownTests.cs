namespace Platform.Tests.UI;

public sealed class DropdownTests : IDisposable
{
    private readonly Screen _screen = new();
    private readonly List<int> _values = [];

    public void Dispose() => _screen.Dispose();

    [Fact]
    public void Click_OpensListOnTop_AndOptionClosesIt()
    {
        var dropdown = AddDropdown(300);
        _screen.Add<Image>("later", _screen.Root, 0, 0, 1000, 700).RaycastTarget = true;
        dropdown.Show();

        Assert.Equal(["low", "middle", "high"], Rows().Select(row => row.SceneObject.GetInChildren<Text>()!.Content));
        Assert.Equal([false, true, false], Rows().Select(row => row.IsOn));
        Assert.Equal("row", _screen.HitsAt(150, 290).First()[..3]);

        Click(150, 250);

        Assert.Equal([2], _values);
        Assert.Equal("high", dropdown.Caption!.Content);
        Assert.False(dropdown.IsOpen);
        Assert.Null(SceneObject.Find("Dropdown List"));
    }

    [Fact]
    public void ClickOutsideOrEscape_ClosesListWithoutChoice()
    {
        var dropdown = AddDropdown(300);
        Click(150, 310);
        Assert.True(dropdown.IsOpen);

        Click(900, 600);
        Assert.False(dropdown.IsOpen);
        Assert.Null(SceneObject.Find("Blocker"));

        _screen.Type(Key.Return);
        Assert.True(dropdown.IsOpen);
        _screen.Type(Key.Escape);
        Assert.False(dropdown.IsOpen);
        Assert.Empty(_values);
    }

    [Fact]
    public void List_OpensUpwards_WhenSpaceBelowIsMissing()
    {
        AddDropdown(30).Show();

        var rows = Rows().Select(row => row.UIRect.GetBoundsIn(_screen.Root).y - _screen.Root.Rect.y);

        Assert.Equal([90, 70, 50], rows);
    }

    [Fact]
    public void Value_IsClampedToOptions()
    {
        var dropdown = AddDropdown(300);
        dropdown.Value = 7;
        dropdown.Value = 2;
        dropdown.Options = [];
        dropdown.Show();

        Assert.Equal([2], _values);
        Assert.Equal("", dropdown.Caption!.Content);
        Assert.False(dropdown.IsOpen);
    }

    private Dropdown AddDropdown(float y)
    {
        var dropdown = _screen.Add<Image>("dropdown", _screen.Root, 100, y, 100, 20).AddComponent<Dropdown>();
        dropdown.Caption = _screen.Add<Text>("caption", dropdown.UIRect);
        dropdown.Template = _screen.Add<Image>("template", dropdown.UIRect, 0, -20, 100, 20).UIRect;
        dropdown.Template.Pivot = new Vector2(0.5f, 1);
        dropdown.Template.Stretch(Vector2.Zero, Vector2.UnitX, new Vector2(0, -20), Vector2.Zero);
        var row = _screen.Add<Image>("row", dropdown.Template, 0, 0, 100, 20).AddComponent<Toggle>();
        _screen.Add<Text>("text", row.UIRect).RaycastTarget = false;
        dropdown.Template.SceneObject.SetActive(false);
        dropdown.Options = ["low", "middle", "high"];
        dropdown.Value = 1;
        dropdown.OnValueChanged.AddListener(_values.Add);
        _screen.Game.RunFrames();
        return dropdown;
    }

    private static List<Toggle> Rows()
    {
        var rows = new List<Toggle>();
        SceneObject.Find("Dropdown List")!.GetAllInChildren(rows);
        return rows;
    }

    private void Click(float x, float y)
    {
        _screen.Press(x, y);
        _screen.Release();
    }
}
