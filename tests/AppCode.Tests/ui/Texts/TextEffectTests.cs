namespace AppCode.Tests.ui.Texts;

public sealed class TextEffectTests : TextTest
{
    [Fact]
    public void TextGradient_SpansFromBottomToTop()
    {
        var text = Add<Text>(0, 0, 200, 100);
        text.Content = "一\n二";
        var gradient = text.AddComponent<TextGradient>();
        (gradient.topColor, gradient.bottomColor) = (new Color32(255, 0, 0), new Color32(0, 0, 255, 100));
        var mesh = text.AddComponent<MeshReader>();
        _game.RunFrames();
        Assert.Equal((gradient.topColor, gradient.bottomColor), (mesh.Quads[0][0].color, mesh.Quads[2][2].color));
    }

    [Fact]
    public void TextGradient_HasExactColors_BetweenItsEnds()
    {
        UIVertex[] vertices = [.. new[] { 0, 1, 5 }.Select(static y => UIVertex.Default with { position = new Vector3(0, y, 0) })];
        TextGradient.Paint(vertices, Color.Black, Color.White);
        Assert.Equal([0, 51, 255], vertices.Select(static vertex => (int)vertex.color.r));
    }

    [Theory]
    [InlineData(TextAlignment.MiddleLeft, 0, 10, 20)]
    [InlineData(TextAlignment.LowerCenter, -10, 0, 10)]
    [InlineData(TextAlignment.UpperRight, -20, -10, 0)]
    public void TextSpacing_KeepsAlignmentOfEachLine(TextAlignment alignment, float first, float second, float third)
    {
        _game.Engine.Settings.Set(LanguageDefine.prefsKey, 3);
        var text = Add<Text>(0, 0, 400, 100);
        text.Alignment = alignment;
        text.Content = "一<b>二</b>三\n四五六";
        var before = text.AddComponent<MeshReader>();
        var spacing = text.AddComponent<TextSpacing>();
        (spacing.CN_Spacing, spacing.ENG_Spacing) = (10, 5);
        var after = text.AddComponent<MeshReader>();
        _game.RunFrames();

        var moves = before.Quads.Zip(after.Quads, (old, now) => now[0].position.X - old[0].position.X).ToArray();
        foreach (var (character, move) in new[] { ('一', first), ('二', second), ('三', third), ('四', first), ('五', second), ('六', third) })
            Assert.Equal(move, moves[text.Content.IndexOf(character)], 0.01);
        Assert.Equal(10, spacing.Spacing);
    }

    [Theory]
    [InlineData(TextAlignment.MiddleLeft, "一二三", 0, 20, true)]
    [InlineData(TextAlignment.MiddleCenter, "一二三", -15, 5)]
    [InlineData(TextAlignment.MiddleCenter, "一二三\n四", -10, 10)]
    [InlineData(TextAlignment.MiddleRight, "一二三", -30, -10)]
    [InlineData(TextAlignment.MiddleRight, "一二三\n四", -20, 0)]
    public void TextStyle_AppliesSpacingAndColors(
        TextAlignment alignment, string content, float first, float third, bool byLanguage = false)
    {
        _game.Engine.Settings.Set(LanguageDefine.prefsKey, 3);
        var text = Add<Text>(0, 0, 400, 100);
        (text.Alignment, text.Content) = (alignment, content);
        var before = text.AddComponent<MeshReader>();
        var style = text.AddComponent<TextStyle>();
        (style.isSpacing, style.default_Spacing, style.CN_Spacing) = byLanguage ? (true, 0, 10) : (false, 10, 0);
        var after = text.AddComponent<MeshReader>();
        _game.RunFrames();

        Assert.Equal(first, after.Quads[0][0].position.X - before.Quads[0][0].position.X, 0.01);
        Assert.Equal(third, after.Quads[2][0].position.X - before.Quads[2][0].position.X, 0.01);
        Assert.Equal(style.topColor, after.Quads.SelectMany(static quad => quad).MaxBy(static vertex => vertex.position.Y).color);
    }

    [Theory]
    [InlineData(0.5f)]
    [InlineData(0)]
    public void VerticalText_FillsColumnsFromRight(float pivot)
    {
        var text = Add<Text>(0, 0, 300, 100);
        text.UIRect.Pivot = new Vector2(pivot);
        text.FontSize = 20;
        text.Content = "<b>一</b>二三四五六七八\n九 十";
        text.AddComponent<VerticalText>();
        var mesh = text.AddComponent<MeshReader>();
        _game.RunFrames();

        // Seven characters, 16 units apart, fit into a column. A space takes up a position.
        Assert.Equal(new Vector3(140, 40, 0), CenterOf('一'));
        Assert.Equal(new Vector3(140, 40 - 6 * 16, 0), CenterOf('七'));
        Assert.Equal(new Vector3(120, 40, 0), CenterOf('八'));
        Assert.Equal(new Vector3(100, 40 - 2 * 16, 0), CenterOf('十'));

        Vector3 CenterOf(char character)
        {
            var quad = mesh.Quads[text.Content.IndexOf(character)];
            var center = (quad[0].position + quad[2].position) / 2 - new Vector3(text.UIRect.Rect.Center, 0);
            return new Vector3(MathF.Round(center.X, 2), MathF.Round(center.Y, 2), 0);
        }
    }

    [Fact]
    public void VerticalText_FillsWholeColumn_DespiteRounding()
    {
        var text = Add<Text>(0, 0, 300, 84);
        (text.FontSize, text.Content) = (14, "一二三四五六七");
        text.AddComponent<VerticalText>().spacing = 1.2f;
        var mesh = text.AddComponent<MeshReader>();
        _game.RunFrames();
        Assert.Single(mesh.Quads.Select(static quad => MathF.Round(quad[0].position.X + quad[2].position.X)).Distinct());
    }

    [Fact]
    public void TextSelector_AllowsCopying_AfterLongPress()
    {
        var text = Add<Text>(100, 100, 400, 100);
        text.Content = "<b>VH-2207</b>";
        text.AddComponent<Button>();
        var selector = text.AddComponent<TextSelector>();
        selector.ChangeText();
        Assert.Null(text.GetComponent<Button>());
        Assert.True(HasLogged("Add textselect and remove origin button!"));

        var field = text.GetComponent<InputField>()!;
        var clicks = 0;
        selector.bgButton = Add<Button>(0, 0, 10, 10);
        selector.bgButton.OnClick.AddListener(() => clicks++);
        _game.RunFrames();
        Press(0.4);
        _game.RunFrames(20);
        Assert.Equal((false, 1), (field.Enabled, clicks));
        Press(0.6, leaves: true);
        Assert.Equal((false, 1), (field.Enabled, clicks));
        Press(0.6);
        Assert.True(field.Enabled);

        foreach (var key in new[] { Key.A, Key.C })
        {
            _game.Window.PendingEvents.Enqueue(sink => sink.OnKeyChanged(Key.LeftControl, true, false));
            _game.Window.PendingEvents.Enqueue(sink => sink.OnKeyChanged(key, true, false));
            _game.Window.PendingEvents.Enqueue(sink => sink.OnTextTyped("x"));
            _game.Window.PendingEvents.Enqueue(sink => sink.OnKeyChanged(key, false, false));
            _game.RunFrames();
        }

        Assert.Equal(("<b>VH-2207</b>", "<b>VH-2207</b>"), (_game.Window.Clipboard, text.Content));
        field.Deactivate();
        Assert.Equal((false, true), (field.Enabled, text.RichText));
        selector.ActiveInputField(true);
        selector.ChangeText();
        Assert.Equal((false, true), (field.Enabled, text.RichText));

        // A hidden text isn't notified when the pointer is released.
        selector.OnPointerDown(new PointerEvent());
        text.SceneObject.SetActive(false);
        text.SceneObject.SetActive(true);
        _game.RunFrames(40);
        Assert.False(field.Enabled);

        void Press(double seconds, bool leaves = false)
        {
            _game.Window.PendingEvents.Enqueue(sink => sink.OnPointerMoved(new Vector2(120, 150)));
            _game.Window.PendingEvents.Enqueue(sink => sink.OnPointerButtonChanged(0, true));
            if (leaves)
                _game.Window.PendingEvents.Enqueue(sink => sink.OnPointerMoved(new Vector2(900, 600)));
            _game.RunFrames((int)(seconds / TestGame.FrameSeconds));
            _game.Window.PendingEvents.Enqueue(sink => sink.OnPointerButtonChanged(0, false));
            _game.RunFrames();
        }
    }

    [Fact]
    public void TextSelector_TruncatesText_OnlyWhileSelected()
    {
        const string Content = "<b>VH</b> 2207 in two lines";
        var text = Add<Text>(100, 100, 80, 20);
        text.VerticalOverflow = VerticalOverflow.Overflow;
        text.Content = Content;
        var selector = text.AddComponent<TextSelector>();
        selector.ChangeText();
        Assert.Equal(Content, text.Content);

        foreach (var end in new[] { selector.ChangeText, () => selector.ActiveInputField(false) })
        {
            selector.ActiveInputField(true);
            Assert.NotEqual(Content, text.Content);
            end();
            Assert.Equal(Content, text.Content);
        }

        text.UIRect.SetSize(0, 90);
        _game.RunFrames();
        Assert.Equal(Content, text.Content);

        // A script may set another text during the selection.
        selector.ActiveInputField(true);
        text.Content = Content[..3];
        selector.ChangeText();
        Assert.Equal(Content[..3], text.Content);

        selector.ActiveInputField(true);
        text.Content = "new";
        _game.RunFrames();
        _game.Engine.UI.Events.Select(null);
        Assert.Equal("new", text.Content);
    }

    [Fact]
    public void NumberChangeAnimation_CountsToNumber_WhileFontGrows()
    {
        var text = Add<Text>(0, 0, 400, 100);
        text.FontSize = 20;
        var number = text.AddComponent<NumberChangeAnimation>();
        number.SetNum(int.MaxValue, isAnim: true);
        Assert.Equal(("2147483647", 20), (text.Content, text.FontSize));

        // Without a maximum size, the font size doesn't change.
        number.SetNum(0, isAnim: true);
        _game.RunFrames(16);
        Assert.Equal(20, text.FontSize);
        _game.RunFrames(20);
        Assert.Equal("0", text.Content);

        number.SetTimeAndBigFont(1, 40);
        number.SetNum(1000, isAnim: true);
        _game.RunFrames(32);
        Assert.Equal(("500", 37), (text.Content, text.FontSize));
        _game.RunFrames(32);
        Assert.Equal(("1000", 20), (text.Content, text.FontSize));

        number.SetNum(2000, isAnim: true);
        _game.RunFrames(10);
        number.SetNum(1000, isAnim: true);
        _game.RunFrames(80);
        Assert.Equal("1000", text.Content);

        // Between -1 and 0, the number is rounded up, but not to "-0".
        number.SetNum(-1, isAnim: false);
        number.SetNum(0, isAnim: true);
        _game.RunFrames(10);
        Assert.Equal("0", text.Content);
    }

    [Fact]
    public void NumberChangeAnimation_Works_WhenSetBeforeActivation()
    {
        var text = Add<Text>(0, 0, 400, 100);
        text.FontSize = 20;
        text.SceneObject.SetActive(false);
        var number = text.AddComponent<NumberChangeAnimation>();
        number.SetTimeAndBigFont(1, 40);
        number.SetNum(7, isAnim: false);
        text.SceneObject.SetActive(true);
        Assert.Equal("7", text.Content);

        number.SetNum(1007, isAnim: true);
        _game.RunFrames(32);
        Assert.Equal(("507", 37), (text.Content, text.FontSize));
    }
}
