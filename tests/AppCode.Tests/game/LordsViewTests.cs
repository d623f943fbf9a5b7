namespace AppCode.Tests.game;

public sealed class LordsViewTests : GameScriptTest
{
    /// <summary>With an outdated rank, the button would lead to another lord. The UI elements are stubs.</summary>
    [Fact]
    public void OwnRankButton_Updates_WhenPlayerRises()
    {
        Run("""
            local function no() end
            local Lord, LordsView = require 'Game/Lord', require 'UI/LordsView'
            require('Game/Realm').Load()
            require('UI/Window').OnOpen, LordsView.ShowEnabled = no, no
            LordsView.list, LordsView.news = { SetDataCount = no, RefreshAll = no }, { ResetPage = no }
            function LordsView:Find() return { AnchoredPosition = Vector2.Zero } end
            function LordsView:SetText(path, text) Rank = path == 'Left/Rank/Text' and text or Rank end
            Lord.Earn(500)
            LordsView:OnOpen()
            First = Rank
            Lord.Earn(500)
            LordsView:Step()
            """);

        Assert.Equal(["7,980", "3,980"], RunAll("return First, Rank"));
    }
}
