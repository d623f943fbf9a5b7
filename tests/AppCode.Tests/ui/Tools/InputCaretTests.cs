namespace AppCode.Tests.ui.Tools;

public sealed class InputCaretTests
{
    [Fact]
    public void InputCaret_IsShiftedByHalfAUnit_WhenUnfocused()
    {
        using var screen = new Screen();
        var field = screen.Add<InputField>("field", screen.Root);
        field.TextComponent = screen.Add<Text>("text", field.UIRect);
        field.Text = "a";
        field.AddComponent<testFixInputCaret>();
        screen.Game.RunFrames(3);
        var caret = field.Transform.Find("field Input Caret")!;
        var x = caret.LocalPosition.X;
        screen.Game.RunFrames(80);
        Assert.Equal(0.5f, MathF.Abs(caret.LocalPosition.X - x), 0.01f);

        var copy = field.SceneObject.Instantiate(parent: screen.Root);
        screen.Game.RunFrames();
        Assert.Equal(field.Transform.ChildCount, copy.Transform.ChildCount);
    }
}
