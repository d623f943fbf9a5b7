namespace AppCode.Tests.sample;

public sealed class ClicksTests : SampleTest
{
    /// <summary>A double click was meant for what took its first half, and a switch is turned once by both.</summary>
    [Theory]
    [InlineData("chest", 10, 0, false)]
    [InlineData("chest", 40, 0, true)]
    [InlineData("chest", 10, 30, true)]
    [InlineData("door", 10, 0, true)]
    [InlineData("switch", 10, 0, false)]
    public void SecondClick_GoesToWhatTookTheFirst(string second, int frames, float way, bool isTaken)
    {
        Run("""
            Clicks, View, Buttons, Taken = require 'UI/Clicks', require 'UI/View', {}, nil
            local view = View.New {}
            function view:Get(path)
              Buttons[path] = { OnClick = { AddListener = function(_, func) Buttons[path].click = func end } }
              return Buttons[path]
            end
            view:OnClick('door', function() Taken = 'door' end)
            view:OnClick('chest', function() Taken = 'chest' end)
            view:OnFirstClick('switch', function() Taken = 'switch' end)
            """);

        Click($"Buttons.{(second == "switch" ? second : "door")}.click()", new Vector2(50, 50));
        for (var i = 0; i < frames; i++)
            Frame();
        Run("Taken = nil");
        Click($"Buttons.{second}.click()", new Vector2(50 + way, 50));

        Assert.Equal(isTaken, Run("return Taken ~= nil"));
    }

    [Fact]
    public void QuickClicks_AfterADrag_Count()
    {
        Run("""
            Clicks, Count, button = require 'UI/Clicks', 0, { OnClick = { AddListener = function(_, func) click = func end } }
            local view = require('UI/View').New {}
            function view:Get() return button end
            view:OnClick('chest', function() Count = Count + 1 end)
            """);

        Game.Window.Events.Enqueue(static sink => sink.PointerMoved(Vector2.Zero));
        Game.Window.Events.Enqueue(static sink => sink.PointerButton(0, true));
        Frame();
        Game.Window.Events.Enqueue(static sink => sink.PointerMoved(new Vector2(0, 11)));
        Frame();
        Game.Window.Events.Enqueue(static sink => sink.PointerButton(0, false));
        for (var i = 0; i < 4; i++)
        {
            Frame();
            Click("click()", Vector2.Zero);
        }

        Assert.Equal(4d, Run("return Count"));
    }

    /// <summary>Who slides off a button that goes on while it is held wants no more. Quick clicks after that count.</summary>
    [Fact]
    public void HeldButton_CountsOnlyUnderThePointer()
    {
        Run("""
            Clicks, Count, IsUnder, button = require 'UI/Clicks', 0, true, {}
            for _, name in ipairs { 'onClick', 'onPress' } do
              button[name] = { AddListener = function(_, func) button[name] = func end }
            end
            UIManager, UGUITools = { FindCamera = function() end }, { ContainMousePoint = function() return IsUnder end }
            local view = require('UI/View').New {}
            function view:Get() return button end
            view:OnHold('Buy', function() Count = Count + 1 end)
            """);

        Click("button.onPress() IsUnder = false button.onPress()", Vector2.Zero);
        Click("button.onClick() IsUnder = true", Vector2.Zero);
        Assert.Equal(1d, Run("return Count"));
        Click("button.onClick()", Vector2.Zero);
        Assert.Equal(2d, Run("return Count"));
    }

    private void Click(string whatItDoes, Vector2 place)
    {
        Game.Window.Events.Enqueue(sink => sink.PointerMoved(place));
        Game.Window.Events.Enqueue(static sink => sink.PointerButton(0, true));
        Frame();
        Game.Window.Events.Enqueue(static sink => sink.PointerButton(0, false));
        Frame(whatItDoes);
    }

    /// <summary>Clicks come before the scripts' step.</summary>
    private void Frame(string click = "")
    {
        Game.Frames();
        Run($"{click} Clicks.Step({TestGame.FrameSeconds})");
    }
}
