namespace AppCode.Tests.game;

public sealed class ArmyViewTests : GameScriptTest
{
    /// <summary>The map and the UI elements are stubs.</summary>
    public ArmyViewTests() => Run("""
        local function no() end
        package.loaded['GridScene/PathPreview'] = {}
        package.loaded['GridScene/ResourceSites'] = { At = function() return AreWorksThere end }
        package.loaded['GridScene/MapEnemies'] = { CellOf = no }
        package.loaded['GridScene/MapArmies'] = {
          reported = { Add = no },
          EnemyAt = function() return IsEnemyThere end,
          ArmyAt = function() return Tapped end,
          Hovered = function() return IsHovered end,
          IsFree = function(army) return army.state ~= 'fight' end,
          Send = function(army) Sent = army.kind.id return true end,
        }
        UIManager = { Close = no, Hint = function(text) Hint = text end }
        GridSceneMgr = {}
        package.loaded['Texts/Texts'] = function(key, values) return key ~= 'army.busy' and values and values.name or key end
        Armies, ArmyView, Press = require 'Game/Armies', require 'UI/ArmyView', {}
        require('Game/Realm').Load()
        function ArmyView:Copy(_, id)
          return { rect = {}, SetSprite = no, OnFirstClick = function(_, _, func) Press[id] = func end, SetText = no, Get = function() return {} end }
        end
        function ArmyView:SetText(_, text) Chosen = text end
        ArmyView.OnClick, ArmyView.isOpen = no, true
        ArmyView:OnLoad()
        """);

    /// <summary>The first army is selected, and the second one is tapped.</summary>
    [Theory]
    [InlineData("", "archers", null, null)]
    [InlineData("IsEnemyThere = true", "spears", "spears", null)]
    [InlineData("AreWorksThere = true", "spears", "spears", null)]
    [InlineData("IsEnemyThere, IsHovered = true, Tapped", "archers", null, null)]
    [InlineData("Tapped = nil", "spears", "spears", null)]
    [InlineData("Tapped.state = 'fight'", "spears", null, "army.busy")]
    public void TappingArmy_SelectsIt_UnlessEnemiesOrResourcesAreThere(string change, string chosen, string? sent, string? hint)
    {
        Run($$"""
            ArmyView:Refresh(Armies[1])
            Tapped = Armies[2]
            {{change}}
            GridSceneMgr.interceptTap(1, 2)
            """);

        Assert.Equal(["army." + chosen, sent, hint], RunAll("return Chosen, Sent, Hint"));
    }

    [Theory]
    [InlineData("Press.riders()", "riders")]
    [InlineData("Tapped = Armies[3] GridSceneMgr.interceptTap(1, 2)", "riders")]
    [InlineData("GridSceneMgr.interceptTap(1, 2) Press.riders()", null)]
    [InlineData("Armies.enemies.king = 0 Press.riders()", null)]
    public void SelectedEnemy_IsTargetOfNextArmy(string action, string? sent)
    {
        Run($"ArmyView:Refresh(nil, 'king') {action}");

        Assert.Equal(sent, Run("return Sent"));
    }

    [Fact]
    public void SelectedArmy_IsShownAsBusy_WhileFighting()
    {
        Run("""
            package.loaded['UI/MainView'], GridSceneMgr.IsHidden = { isOpen = true }, function() end
            ArmyView:Refresh(Armies[1])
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
            GridSceneMgr.HoveredCell = function() return 1, 2 end
            ArmyView:Refresh(Armies[1])
            local ui = { Events = { IsOverUI = function() return false end } }
            Platform = { Engine = { Current = { Input = { WasButtonPressed = function() return true end }, UI = ui } } }
            Frame.Update.listeners[#Frame.Update.listeners].func()
            WasClosed, IsTaken = IsClosed, GridSceneMgr.interceptTap(1, 2)
            """);

        Assert.Equal(["spears", null, false, true], RunAll("return Sent, WasClosed, IsTaken, IsClosed"));
    }
}
