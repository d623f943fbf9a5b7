namespace AppCode.Tests.game;

public sealed class UIManagerTests : PlayTest
{
    public UIManagerTests()
    {
        Load("CityView", "LetterView", "TalkView");
        Open("CityView");
        Open("LetterView");
    }

    [Fact]
    public void Escape_ClosesTheFrontWindow()
    {
        Assert.Equal([true, false], RunAll("return UIManager.IsCovered(CityView), UIManager.IsCovered(LetterView)"));
        Game.Send(static sink => sink.OnKeyChanged(Key.Escape, true, false));

        Assert.Equal([true, false], RunAll("return CityView.isOpen, LetterView.isOpen"));
    }

    [Fact]
    public void CloseButton_IsFoundByNameOfWindow()
    {
        Click("Letters/Panel/Close");

        Assert.Equal([true, false], RunAll("return CityView.isOpen, LetterView.isOpen"));
    }

    [Fact]
    public void ReopenedWindow_HandlesClicks()
    {
        Run("UIManager.Close(LetterView)");
        Open("LetterView");
        Click("Content/Letter");

        Assert.Equal(1d, Run("return Letters.CountRead()"));
    }

    [Fact]
    public void EscapeKey_KeepsChatDraft()
    {
        Open("TalkView");
        Click("Chat/Field");
        Game.Send(static sink => sink.OnTextTyped("well met"));
        Game.Send(static sink => sink.OnKeyChanged(Key.Escape, true, false));
        Game.RunFrames();

        Assert.Equal([false, "well met"], RunAll("return TalkView.isOpen, require('UI/ChatPage').field.Text"));
    }

    [Fact]
    public void ScreenDisappears_IfItsAnimationFails()
    {
        Run("function LetterView.OnClose() error 'failure' end UIManager.Close(LetterView)");

        Assert.False(IsTrue("LetterView.screen.SceneObject.ActiveSelf"));
    }

    [Fact]
    public void ErrorInOneScreen_DoesNotStopOthers()
    {
        Run("CityView.Step, LetterView.Step = function() error 'failure' end, function() HasStepped = true end");
        Game.RunFrames();

        Assert.True(IsTrue("HasStepped"));
        Assert.Contains(Game.Messages, static message => message.Text.Contains("failure"));
    }
}
