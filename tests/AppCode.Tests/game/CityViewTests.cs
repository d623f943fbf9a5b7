namespace AppCode.Tests.game;

/// <summary>
/// The city window follows its table, which can change while the game runs. The UI elements are stubs that accept any call.
/// </summary>
public sealed class CityViewTests : GameScriptTest
{
    public CityViewTests() => Run("""
        buildings, CityView, City, Said, Click = require 'Tables/BuildingTable', require 'UI/CityView', require 'Game/City', {}, {}
        require('Game/Realm').Load()

        local anything = {}
        function anything.__index() return setmetatable({}, anything) end
        anything.__call = anything.__index

        function CityView:Copy(_, id)
          Said[id] = {}
          local card = setmetatable({}, anything)
          function card:SetText(path, text) Said[id][path] = text end
          function card:Show(path, isShown) Said[id][path] = isShown end
          function card:OnClick(path, func) Click[id .. path] = func end
          return card
        end
        CityView.screen, CityView.rect = anything.__index(), anything.__index()
        CityView:OnLoad()
        """);

    [Theory]
    [InlineData("yields = 'food', rate = 60", "Food 0 → 60/min")]
    [InlineData("capacity = 100", "Storage 0 → 100")]
    [InlineData("yields = 'food', rate = 60, capacity = 100", "Food 0 → 60/min · Storage 0 → 100")]
    [InlineData("", "")]
    public void BuildingCard_ShowsEffects(string effects, string text)
    {
        Run($"table.insert(buildings, 1, {{ id = 'ruin', level = 0, seconds = 9, cost = {{ iron = 5 }}, {effects} }}) CityView:Refresh()");

        Assert.Equal([text, true], RunAll("return Said.ruin.Effect, Said.ruin['.']"));
    }

    [Fact]
    public void BuildingCard_IsHidden_WhenRemovedFromTable()
    {
        Run("CityView:Refresh() table.remove(buildings, 2) CityView:Step(1) CityView:Refresh()");

        Assert.Equal([false, true], RunAll("return Said.farm['.'], Said.keep['.']"));
    }

    [Fact]
    public void Rush_FinishesUpgrade()
    {
        Run("CityView:Refresh() Click.farmUpgrade() Click.farmRush()");

        Assert.Equal([2d, null], RunAll("return City.Level 'farm', City.SecondsLeft 'farm'"));
    }
}
