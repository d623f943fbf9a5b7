namespace AppCode.Tests.game;

/// <summary>The player's actions on the screens.</summary>
public sealed class DeedsTests : PlayTest
{
    [Theory]
    [InlineData("CityView", "farm/Upgrade", "City.SecondsLeft 'farm'")]
    [InlineData("LetterView", "Content/Letter", "Letters.CountRead() == 1")]
    [InlineData("MarketView", "Buy", "Stores.Get 'food' == Food + 50 and Stores.Get 'coin' == Coins - 6 and Quests.DeedCount 'buy' == 1")]
    public void Button_PerformsItsAction(string screen, string button, string result)
    {
        Load(screen);
        Open(screen);
        Run("Food, Coins = Stores.Get 'food', Stores.Get 'coin'");
        Assert.False(IsTrue(result));

        Click(button);

        Assert.True(IsTrue(result));
    }

    /// <summary>The button that spends coins must not appear under the pointer.</summary>
    [Fact]
    public void ImpatientClicksOnUpgrade_SpendNoCoins()
    {
        Load("CityView");
        Open("CityView");
        Run("Coins = Stores.Get 'coin'");
        var upgrade = PositionOf("farm/Upgrade");

        for (var i = 0; i < 5; i++)
        {
            Click(upgrade);
            Game.RunFrames(32);
        }

        Assert.Equal([true, 0d], RunAll("return City.SecondsLeft 'farm' ~= nil, Coins - Stores.Get 'coin'"));
    }

    /// <summary>A button that has done its work stays visible until the end of the frame.</summary>
    [Theory]
    [InlineData("CityView", "farm/Upgrade", "Stores.Get 'wood' == Wood - City.Cost('farm').wood")]
    [InlineData("MainView", "Quest/Claim", "Quests.Current().id == 'letter'")]
    public void TapWithTwoFingers_CountsOnce(string screen, string button, string result)
    {
        Load("MainView", "CityView", "LetterView", "ResourceBar");
        Run("City.Upgrade 'farm' City.Step(City.SecondsLeft 'farm') Wood = Stores.Get 'wood'");
        Open(screen);
        var position = PositionOf(button);

        foreach (var phase in (TouchPhase[])[TouchPhase.Began, TouchPhase.Ended])
            Game.Send(sink => sink.OnFingerChanged(1, phase, position), sink => sink.OnFingerChanged(2, phase, position));

        Assert.True(IsTrue(result));
    }

    [Fact]
    public void Envoy_CanGreetGiveAndBefriend()
    {
        Load("LordsView");
        Open("LordsView");
        Run("Coins = Stores.Get 'coin'");

        Click("Envoy/Greet");
        Click("Envoy/Give");
        Click("Envoy/Befriend");

        Assert.Equal([1d, 50d, true], RunAll("return Quests.DeedCount 'greet', Coins - Stores.Get 'coin', Lords.At(0, 0).isFriend"));
    }

    [Theory]
    [InlineData("Stores.Pay { coin = 55 }")]
    [InlineData("Stores.Add { food = 560 }")]
    public void Market_SellsNothing_WithoutCoinsOrStorageSpace(string change)
    {
        Load("MarketView");
        Open("MarketView");
        Run(change + " Food, Coins = Stores.Get 'food', Stores.Get 'coin'");

        Click("Buy");

        Assert.Equal([0d, 0d, 0d], RunAll("return Stores.Get 'food' - Food, Stores.Get 'coin' - Coins, Quests.DeedCount 'buy'"));
    }

    [Fact]
    public void Market_ShowsNewPrices_WhenTableChanges()
    {
        Load("MarketView");
        Open("MarketView");

        Run("require('Tables/MarketTable')[1].coins = 8 UIManager.RefreshAll()");

        Assert.Equal("8", TextOf("food/Price"));
    }

    [Fact]
    public void QuestCard_OpensQuestTarget_ThenAdvancesToNextQuest()
    {
        Load("MainView", "CityView", "ResourceBar");
        Open("MainView");
        Click("Quest");
        Assert.Equal([true, "harvest"], RunAll("return CityView.isOpen, Quests.Current().id"));

        Run("UIManager.Close(CityView) City.Upgrade 'farm' City.Step(City.SecondsLeft 'farm')");
        Game.RunFrames(64);
        Click("Quest");
        Assert.Equal("letter", Run("return Quests.Current().id"));
        Assert.Equal(Run("return require('Texts/Texts') 'quest.letter'"), TextOf("Quest/Text"));
    }

    [Fact]
    public void PaintedBanner_IsSaved()
    {
        Load("GeneralView");
        Open("GeneralView");
        var sheet = PositionOf("Cloth/Sheet");

        Drag(sheet, sheet + new Vector2(30, 30));

        Assert.Equal([true, 1d], RunAll("return require('Game/Cloth').IsPainted(), Quests.DeedCount 'banner'"));
    }

    [Fact]
    public void DragOverGeneral_DoesNotTurnThePicture_BeforeHeIsLoaded()
    {
        Load("GeneralView");
        Open("GeneralView");
        var picture = PositionOf("March/Picture");

        Drag(picture, picture + new Vector2(30, 0));

        Assert.Equal(0d, Run("return GeneralView:Find('March/Picture').LocalEulerAngles.y"));
    }
}
