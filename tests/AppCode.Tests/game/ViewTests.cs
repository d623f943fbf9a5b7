namespace AppCode.Tests.game;

/// <summary>The buttons are stubs, but the pointer is real.</summary>
public sealed class ViewTests : GameScriptTest
{
    public ViewTests() => Run("""
        Count, IsUnder, button = 0, true, {}
        for _, name in ipairs { 'OnClick', 'onClick', 'onPress' } do
          button[name] = { AddListener = function(_, func) button[name] = func end }
        end
        UIManager, UGUITools = { FindCamera = function() end }, { ContainMousePoint = function() return IsUnder end }
        View = require('UI/View').New {}
        function View:Get() return button end
        local function count() Count = Count + 1 end
        View:OnFirstClick('Letter', count)
        View:OnHold('Buy', count)
        """);

    [Theory]
    [InlineData(10, 1)]
    [InlineData(40, 2)]
    public void DoubleClick_CountsOnce(int frames, double count)
    {
        Click("button.OnClick()");
        Game.RunFrames(frames);
        Click("button.OnClick()");

        Assert.Equal(count, Run("return Count"));
    }

    /// <summary>The button may have another function by then, such as a payment.</summary>
    [Fact]
    public void ReturnKey_DoesNotRepeatClickedButton()
    {
        var button = new SceneObject("button");
        Game.Engine.UI.Events.Select(button);
        Click("button.OnClick()");

        Assert.Null(Game.Engine.UI.Events.SelectedObject);
    }

    /// <summary>Moving the pointer off the button stops the repetition.</summary>
    [Fact]
    public void HeldButton_RepeatsOnlyUnderPointer()
    {
        Click("button.onPress() IsUnder = false button.onPress() button.onClick()");

        Assert.Equal(1d, Run("return Count"));
    }

    private void Click(string script)
    {
        Game.Window.PendingEvents.Enqueue(static sink => sink.OnPointerButtonChanged(0, true));
        Game.RunFrames();
        Game.Window.PendingEvents.Enqueue(static sink => sink.OnPointerButtonChanged(0, false));
        Game.RunFrames();
        Run(script);
    }
}
