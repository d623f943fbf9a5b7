using System.Text.Json.Nodes;

namespace AppCode.Tests.game;

public sealed class RealmTests : GameScriptTest
{
    public RealmTests() => Run("""
        City, Letters, Lord, Quests, Realm, Stores =
            require 'Game/City', require 'Game/Letters', require 'Game/Lord', require 'Game/Quests', require 'Game/Realm', require 'Game/Stores'
        Realm.Load()
        """);

    [Fact]
    public void Upgrade_CostsResources_RaisesYield_AndCompletesQuest()
    {
        Run("Wood, Rate, Cost = Stores.Get 'wood', City.Rate 'food', City.Cost('farm').wood");

        Assert.Equal(true, Run("return City.Upgrade 'farm'"));
        Assert.Equal(true, Run("return Stores.Get 'wood' == Wood - Cost and City.FreeBuilders() == 1 and not Quests.IsDone()"));

        Run("Realm.Step(City.SecondsLeft 'farm')");
        Assert.Equal(true, Run("return City.Level 'farm' == 2 and City.Rate 'food' > Rate and Quests.IsDone()"));

        Run("First, Stone = Quests.Current(), Stores.Get 'stone' Quests.Claim()");
        Assert.Equal(true, Run("return Quests.Current() ~= First and Stores.Get 'stone' == Stone + First.reward.stone"));
    }

    [Fact]
    public void Upgrade_Fails_WithoutBuildersOrResources()
    {
        Run("City.Upgrade 'farm' City.Upgrade 'sawmill' Stone = Stores.Get 'stone'");
        Assert.Equal([false, "builders"], RunAll("return City.Upgrade 'quarry'"));

        Run("Realm.Step(60) Stores.Pay { wood = Stores.Get 'wood' }");
        Assert.Equal([false, "stores"], RunAll("return City.Upgrade 'quarry'"));
        Assert.Equal(2d, Run("return City.FreeBuilders()"));
    }

    [Fact]
    public void Rush_CostsOneCoinPerSecond_AndFinishesImmediately()
    {
        Run("City.built:Add(function(id, level) Built = id .. level end) Capacity = Stores.capacity");
        Run("Stores.Add { iron = 50 } City.Upgrade 'keep' Realm.Step(City.SecondsLeft 'keep' - 9.5) Stores.Pay { coin = Stores.Get 'coin' - 9 }");
        Assert.Equal([false, 9d, null], RunAll("return City.Rush 'keep', Stores.Get 'coin', Built"));

        Run("Stores.Add { coin = 1 }");
        Assert.Equal([true, 0d, null, "keep2"], RunAll("return City.Rush 'keep', Stores.Get 'coin', City.SecondsLeft 'keep', Built"));
        Assert.Equal([true, 20d], RunAll("return Stores.capacity > Capacity, Lord.TotalRenown()"));
    }

    /// <summary>The keep increases the capacity of the stores. If it cost more than they hold, the player could never upgrade it.</summary>
    [Fact]
    public void KeepUpgrade_NeverCostsMoreThanStoresHold()
    {
        Run("""
            MaxRatio = 0
            for level = 1, 60 do
              City.Load { levels = { keep = level } }
              MaxRatio = math.max(MaxRatio, City.Cost('keep').wood / Stores.capacity)
            end
            """);
        Assert.Equal(1d, Run("return MaxRatio"));
    }

    /// <summary>An update can remove buildings that an earlier one has added.</summary>
    [Fact]
    public void Load_KeepsBuildingsAndResources_MissingFromTables()
    {
        Run("Realm.Save()");
        var realm = JsonNode.Parse(Saved("vorhal_realm"))!;
        realm["City"]!["levels"]!["ruin"] = 3;
        realm["City"]!["works"]!["ruin"] = new JsonObject { ["left"] = 50, ["seconds"] = 100 };
        realm["Stores"]!["silver"] = 70;
        Game.Engine.SavedGame.Set("vorhal_realm", realm.ToJsonString());

        Run("Realm.Load() Realm.Step(100) Realm.Save() Realm.Load()");
        Assert.Equal([0d, 2d, null], RunAll("return City.Level 'ruin', City.FreeBuilders(), City.NextProgress()"));

        Run("table.insert(require 'Tables/BuildingTable', { id = 'ruin', level = 0, yields = 'silver', rate = 1, seconds = 9, cost = {} })");
        Assert.Equal([3d, 1d, 0.5], RunAll("return City.Level 'ruin', City.FreeBuilders(), City.NextProgress()"));
        Assert.Equal([false, "builders"], RunAll("City.builders = 0 return City.Upgrade 'farm'"));
        Run("Realm.Step(50)");
        Assert.Equal([4d, 70d], RunAll("return City.Level 'ruin', Stores.Get 'silver'"));
    }

    [Fact]
    public void BuildingAddedAtRuntime_StartsAtItsFirstLevel()
    {
        Run("table.insert(require 'Tables/BuildingTable', { id = 'ruin', level = 1, yields = 'silver', rate = 60, seconds = 9, cost = {} })");
        Run("table.insert(require 'Tables/ResourceTable', { id = 'silver', amount = 5 }) Realm.Step(10)");

        Assert.Equal([1d, 10d], RunAll("return City.Level 'ruin', Stores.Get 'silver'"));
        Assert.Equal([true, 1d], RunAll("return City.Upgrade 'ruin', City.FreeBuilders()"));
    }

    [Theory]
    [InlineData(50, 1)]
    [InlineData(70, 2)]
    public void Step_CatchesUp_AfterComputerWasAsleep(int seconds, double level)
    {
        Run("City.Upgrade 'farm'");
        Game.Time.Advance(seconds);

        Run("Realm.Step(0.1) Realm.Step(0.1)");

        Assert.Equal(level, Run("return City.Level 'farm'"));
    }

    [Fact]
    public void Load_AddsYieldOfAbsence_UpToStorageCapacity()
    {
        Run("City.Upgrade 'farm' Realm.Save()");
        Game.Time.Advance(3600);

        Run("Realm.Load()");

        Assert.Equal([2d, true, 0d], RunAll("return City.Level 'farm', Stores.Get 'food' == Stores.capacity, Stores.Get 'iron' - 120"));
    }

    /// <summary>The game can end at any time, so the realm is saved every few seconds.</summary>
    [Fact]
    public void Load_RestoresProgress_AfterCrash()
    {
        Run("""
            Beginning, Talk, Seasons, Saves = require 'Game/Beginning', require 'Game/Talk', require 'Game/Seasons', 0
            Letters.ReadAll()
            Quests.Claim()
            Quests.RecordDeed 'buy'
            Beginning.StorySeen()
            Beginning.StepDone()
            Talk.Say 'Hail'
            Seasons.Select(3)
            Realm.saved:Add(function() Saves, Food = Saves + 1, Stores.Get 'food' end)
            Realm.Step(3)
            Realm.Step(1)
            Letters.Load() Quests.Load() Beginning.Load() Talk.Load() Seasons.Load()
            Realm.Load()
            """);

        Assert.Equal([0d, "letter", 1d], RunAll("return Letters.CountUnread(), Quests.Current().id, Quests.DeedCount 'buy'"));
        Assert.Equal([true, 1d, "Hail"], RunAll("return Beginning.HasSeenStory(), Beginning.StepsDone(), Talk.Lines()[#Talk.Lines()].text"));
        Assert.Equal(["autumn", 0d, 1d], RunAll("return Seasons.Id(), Stores.Get 'food' - Food, Saves"));
    }

    [Fact]
    public void Load_AfterYears_FinishesUpgrades_AndBringsOneLetter()
    {
        Run("City.Upgrade 'farm' City.Save().works.farm.left = 40 * 24 * 3600 Realm.Save()");
        Game.Time.Advance(3 * 365 * 24 * 3600d);

        Run("Realm.Load() Realm.Save()");

        Assert.Equal([2d, 2d, "summer"], RunAll("return City.Level 'farm', #Letters.All(), require('Game/Seasons').Id()"));
    }

    [Theory]
    [InlineData("City", "5")]
    [InlineData("City", "{ \"levels\": { \"farm\": \"many\" }, \"works\": {} }")]
    [InlineData("Stores", "{ \"wood\": \"much\" }")]
    [InlineData("Stores", "{ \"wood\": 1e999 }")]
    [InlineData("Letters", "{}")]
    [InlineData("Letters", "{ \"letters\": [5], \"read\": 0, \"time\": 0, \"untilNews\": 9, \"news\": 1 }")]
    [InlineData("Seasons", "null")]
    [InlineData("Seasons", "{ \"index\": 0, \"year\": 1, \"left\": 9, \"turns\": 0 }")]
    public void Load_KeepsOtherParts_AndBacksUpSave_WhenPartIsDamaged(string part, string value)
    {
        Run("Lord.Earn(7) Realm.Save()");
        var realm = JsonNode.Parse(Saved("vorhal_realm"))!;
        realm[part] = JsonNode.Parse(value);
        realm["time"] = "late";
        var text = realm.ToJsonString();
        Game.Engine.SavedGame.Set("vorhal_realm", text);

        Run("Realm.Load() Realm.Step(4)");

        Assert.Equal([7d, true], RunAll("return Lord.TotalRenown(), Realm.isDamaged"));
        Assert.Equal(text, Saved("vorhal_realm_damaged"));

        Run("Realm.Load()");
        Assert.Equal([7d, false], RunAll("return Lord.TotalRenown(), Realm.isDamaged"));
    }

    [Fact]
    public void Load_StartsNewGame_AndKeepsDamagedSaves()
    {
        Run("Lord.Earn(7)");
        foreach (var text in (string[])["{ \"Lord\": ", "7"])
        {
            Game.Engine.SavedGame.Set("vorhal_realm", text);
            Run("Realm.Load() Realm.Save()");
        }

        Assert.Equal(0d, Run("return Lord.TotalRenown()"));
        Assert.Equal(("{ \"Lord\": ", "7"), (Saved("vorhal_realm_damaged"), Saved("vorhal_realm_damaged2")));
    }

    [Fact]
    public void Load_FindsSaveOfOlderVersions_InSettings()
    {
        Game.Engine.Settings.Set("vorhal_realm", """{ "Lord": { "level": 1, "renown": 7 } }""");
        Run("Realm.Load() Realm.Save()");
        Assert.Equal(7d, Run("return Lord.TotalRenown()"));

        Game.Engine.Settings.Set("vorhal_realm", "{}");
        Run("Realm.Load()");
        Assert.Equal([7d, false], RunAll("return Lord.TotalRenown(), Realm.isDamaged"));
    }

    [Fact]
    public void Load_ReplacesUnpairedSurrogates()
    {
        Run("require('Game/Talk').Say 'HALF' Realm.Save()");
        Game.Engine.SavedGame.Set("vorhal_realm", Saved("vorhal_realm").Replace("HALF", @"\ud83d \\ud83d \ud83d\ude00\ude00"));

        Run("Realm.Load()");

        Assert.Equal([@"� \ud83d 😀�", false], RunAll("Lines = require('Game/Talk').Save().lines return Lines[#Lines].text, Realm.isDamaged"));
    }

    [Fact]
    public void Stores_LimitAddedResources_ButNotRewards()
    {
        Run("Stores.Add { wood = Stores.capacity - 20.5 - Stores.Get 'wood' }");
        Assert.Equal([20d, true], RunAll("return Stores.Add { wood = 60 }.wood, Stores.Get 'wood' == Stores.capacity"));

        Run("Quests.Claim()");
        Assert.Equal(true, Run("return Stores.Get 'wood' > Stores.capacity"));
    }

    [Fact]
    public void Year_Advances_OnlyWhenWinterEndsByItself()
    {
        Run("Seasons = require 'Game/Seasons' for i = 4, 1, -1 do Seasons.Select(i) end");
        Assert.Equal(1d, Run("return Seasons.Year()"));

        Run("Seasons.Select(4) Seasons.Step(1000) Seasons.Step(1)");
        Assert.Equal([2d, "spring"], RunAll("return Seasons.Year(), Seasons.Id()"));
    }

    [Fact]
    public void Farms_YieldLessInWinter()
    {
        Run("Spring = City.Rate 'food' require('Game/Seasons').Select(4)");

        Assert.Equal(true, Run("return City.Rate 'food' < Spring"));
    }

    [Fact]
    public void Quests_NeverRunOut_AndHaveTexts()
    {
        Run("""
            Texts, Missing = require 'Texts/Texts', {}
            for _ = 1, 2 * #require 'Tables/QuestTable' do
              local key = 'quest.' .. Quests.Current().id .. (Quests.IsRepeated() and '.again' or '')
              if Texts(key) == key then table.insert(Missing, key) end
              Quests.Claim()
            end
            while not Quests.Current().deed do Quests.Claim() end
            Again = Quests.Current()
            """);
        Assert.Equal(["", false, 0d], RunAll("return table.concat(Missing, ' '), Quests.IsDone(), Quests.Progress()"));

        Run("for _ = 1, Quests.TargetCount() do Quests.RecordDeed(Again.deed) end");
        Assert.Equal(true, Run("return Quests.IsDone()"));

        // An older version of the game has saved the realm, while another quest was active.
        Run("State = Quests.Save() State.begun, State.from = 'songs', 9");
        Assert.Equal(0d, Run("return Quests.Progress()"));
    }

    [Theory]
    [InlineData("table.insert(Table, 1, { id = 'new', deed = 'new', count = 1, reward = {} })")]
    [InlineData("table.remove(Table, 1)")]
    public void Load_KeepsRepeatedQuest_AfterUpdate(string update)
    {
        Run("Table = require 'Tables/QuestTable' for _ = 1, #Table + 2 do Quests.Claim() end Quest = Quests.Current() Realm.Save()");

        Run($"{update} Realm.Load()");

        Assert.Equal(true, Run("return Quests.Current() == Quest"));
    }

    /// <summary>Quests about buildings and actions have their own tests.</summary>
    [Theory]
    [InlineData("letter", "Letters.ReadAll()")]
    [InlineData("wheel", "require('Game/Seasons').Select(3)")]
    [InlineData("reserve", "Stores.Add { wood = 900 }")]
    [InlineData("renown", "Lord.Earn(5000)")]
    public void Quest_IsDone_AfterRequestedAction(string id, string action)
    {
        Run($"while Quests.Current().id ~= '{id}' do Quests.Claim() end WasDone = Quests.IsDone() {action}");

        Assert.Equal([false, true], RunAll("return WasDone, Quests.IsDone()"));
    }

    [Fact]
    public void Player_RisesInRanking_WithRenown()
    {
        Run("Lords = require 'Game/Lords' Last = Lords.OwnRank() Lord.Earn(1000) Rank = Lords.OwnRank()");
        Assert.Equal([10000d, true], RunAll("return Last, Lords.At(0, Rank - 1).isPlayer"));
        Assert.Equal(true, Run("return Lords.At(0, Rank - 2).renown >= Lord.TotalRenown() and Lords.At(0, Rank).renown < Lord.TotalRenown()"));
    }

    [Fact]
    public void Friendships_AreSaved()
    {
        Run("Lords = require 'Game/Lords' Lords.Befriend(Lords.At(0, 6)) Realm.Save() Realm.Load()");

        Assert.Equal([true, null], RunAll("return Lords.At(0, 6).isFriend, Lords.At(0, 5).isFriend"));
    }

    [Fact]
    public void Banner_IsSaved()
    {
        Run("Cloth = require 'Game/Cloth' Cloth.Store(function(x, y) return x < 0.5 and y > 0.5 and 1 or 0.2 end) Realm.Save() Realm.Load()");
        Assert.Equal([1d, 0.2d], RunAll("return Cloth.At(3, 130), Cloth.At(60, 130)"));
    }

    [Theory]
    [InlineData("", true)]
    [InlineData("Cloth.Store(function() return 0 end)", true)]
    [InlineData("Cloth.Store(function(x) return x end)", false)]
    public void Banner_IsBareUntilItIsPainted(string action, bool isBare)
    {
        Run($"Cloth = require 'Game/Cloth' {action}");

        Assert.Equal(isBare, Run("return Cloth.IsBare()"));
    }

    [Fact]
    public void RemovedFog_IsSaved()
    {
        Run("""
            MapFog, Row, Column = require 'GridScene/MapFog', 593, 725
            First = MapFog.Lift(Row, Column)
            MapFog.Lift(501, 474)                       -- beside city 43
            Realm.Save()
            Realm.Load()
            """);
        Assert.Equal([true, false], RunAll("return First, MapFog.Lift(Row, Column)"));
        Assert.Equal([true, null], RunAll("return MapFog.IsCityScouted(43), MapFog.IsCityScouted(10)"));

        Run("Mists = require 'Game/Mists' Mists.Load()");
        Assert.Equal(true, Run("return MapFog.Lift(Row, Column)"));
    }

    [Fact]
    public void Pedlar_OffersOneCardPerYear_AcrossRestarts()
    {
        Run("Stores.AddUncapped { coin = Stores.capacity }");
        Run("Pedlar, Seasons, Coins = require 'Game/Pedlar', require 'Game/Seasons', Stores.Get 'coin'");
        Assert.Equal([true, 40d], RunAll("return Pedlar.HasCard(), Pedlar.Pay()"));

        Run("Realm.Save() Realm.Load()");
        Assert.Equal([false, 40d], RunAll("return Pedlar.HasCard(), Stores.Get 'coin' - Coins"));

        Run("Seasons.Select(4) Seasons.Step(1000)");
        Assert.Equal([true, true], RunAll("return Pedlar.HasCard(), Pedlar.Prize() ~= 40"));
    }

    /// <summary>The year turns while the player looks at the last card.</summary>
    [Fact]
    public void Pedlar_PaysWhenHalfIsScratched_AlsoForNextCardInOpenWindow()
    {
        Package["Window.lua"] = "return setmetatable({ New = function(view) return setmetatable(view, { __index = Any }) end }, { __index = Any })";
        Run("""
            Cover = Platform.SceneObject.New('Cover'):AddComponent(UIEraserTexture)
            Any = setmetatable({}, { __index = function() return Any end, __call = function() return Any end })
            Platform.SceneObject, UIManager, UGUITools = Any, Any, { MoveToMousePoint = function() return Position end }
            View, Pedlar, Seasons, Coins = require 'UI/PedlarView', require 'Game/Pedlar', require 'Game/Seasons', Stores.Get 'coin'
            View.isOpen, View.Get = true, function() return Cover end
            View:OnLoad()
            View:Cover()
            function Scratch(rows)
              for spot = 0, 6 * rows - 1 do
                Position = { x = spot % 6 - 2.5, y = math.floor(spot / 6) - 2.5 }
                if Pedlar.HasCard() then
                  View:Scratch { Transform = { Rect = { width = 6, height = 6 } } }
                end
              end
              return Stores.Get 'coin' - Coins
            end
            """);
        Assert.Equal([0d, 40d], RunAll("return Scratch(2), Scratch(4)"));

        Run("Seasons.Select(4) Seasons.Step(1000)");
        Assert.Equal([40d, 40d + 90], RunAll("return Scratch(2), Scratch(4)"));
    }

    private string Saved(string key) => Game.Engine.SavedGame.GetString(key);
}
