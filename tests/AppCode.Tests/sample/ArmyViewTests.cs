namespace AppCode.Tests.sample;

public sealed class ArmyViewTests : SampleTest
{
    /// <summary>The map and the UI elements are stubs.</summary>
    public ArmyViewTests() => Run("""
        local function no() end
        package.loaded['GridScene/MapPlans'] = {}
        package.loaded['GridScene/MapWorks'] = { At = function() return AreWorksThere end }
        package.loaded['GridScene/MapFoes'] = { At = no }
        package.loaded['GridScene/MapArmies'] = {
          told = { Add = no },
          FoeAt = function() return IsFoeThere end,
          Near = function() return Tapped end,
          Signed = function() return Signed end,
          IsFree = function(army) return army.state ~= 'fight' end,
          Send = function(army) Sent = army.kind.id return true end,
        }
        UIManager = { Close = no, Hint = function(text) Hint = text end }
        GridSceneMgr = {}
        package.loaded['Texts/Texts'] = function(key, values) return key ~= 'army.busy' and values and values.name or key end
        Armies, ArmyView, Press = require 'Game/Armies', require 'UI/ArmyView', {}
        require('Game/Realm').Load()
        function ArmyView:Copy(_, id)
          return { rect = {}, SetSprite = no, OnFirstClick = function(_, _, func) Press[id] = func end, Say = no, Get = function() return {} end }
        end
        function ArmyView:Say(_, text) Chosen = text end
        ArmyView.OnClick, ArmyView.isOpen = no, true
        ArmyView:OnLoad()
        """);

    /// <summary>The first army is selected, and the second one is tapped.</summary>
    [Theory]
    [InlineData("", "archers", null, null)]
    [InlineData("IsFoeThere = true", "spears", "spears", null)]
    [InlineData("AreWorksThere = true", "spears", "spears", null)]
    [InlineData("IsFoeThere, Signed = true, Tapped", "archers", null, null)]
    [InlineData("Tapped = nil", "spears", "spears", null)]
    [InlineData("Tapped.state = 'fight'", "spears", null, "army.busy")]
    public void TappingArmy_SelectsIt_UnlessFoesOrResourcesAreThere(string change, string chosen, string? sent, string? hint)
    {
        Run($$"""
            ArmyView:Write(Armies[1])
            Tapped = Armies[2]
            {{change}}
            GridSceneMgr.first(1, 2)
            """);

        Assert.Equal(["army." + chosen, sent, hint], RunAll("return Chosen, Sent, Hint"));
    }

    [Theory]
    [InlineData("Press.riders()", "riders")]
    [InlineData("Tapped = Armies[3] GridSceneMgr.first(1, 2)", "riders")]
    [InlineData("GridSceneMgr.first(1, 2) Press.riders()", null)]
    [InlineData("Armies.foes.king = 0 Press.riders()", null)]
    public void SelectedFoe_IsTargetOfNextArmy(string action, string? sent)
    {
        Run($"ArmyView:Write(nil, 'king') {action}");

        Assert.Equal(sent, Run("return Sent"));
    }

    [Fact]
    public void SelectedArmy_IsShownAsBusy_WhileFighting()
    {
        Run("""
            package.loaded['UI/MainView'], GridSceneMgr.IsAway = { isOpen = true }, function() end
            ArmyView:Write(Armies[1])
            Armies[1].state = 'fight'
            ArmyView:Step()
            During, Armies[1].state = Chosen, 'back'
            ArmyView:Step()
            """);

        Assert.Equal(["army.busy", "army.spears"], RunAll("return During, Chosen"));
    }

    [Fact]
    public void RightClick_SendsArmy_AndKeepsItSelected_UntilNextTap()
    {
        Run("""
            UIManager.Close = function() IsClosed = true end
            GridSceneMgr.Pointed = function() return 1, 2 end
            ArmyView:Write(Armies[1])
            local ui = { Events = { IsCovered = function() return false end } }
            Platform = { Engine = { Current = { Input = { IsButtonDown = function() return true end }, Ui = ui } } }
            Frame.Update.listeners[#Frame.Update.listeners].func()
            WasClosed, IsTaken = IsClosed, GridSceneMgr.first(1, 2)
            """);

        Assert.Equal(["spears", null, false, true], RunAll("return Sent, WasClosed, IsTaken, IsClosed"));
    }
}
