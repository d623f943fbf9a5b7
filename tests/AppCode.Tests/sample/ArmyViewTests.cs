namespace AppCode.Tests.sample;

public sealed class ArmyViewTests : SampleTest
{
    /// <summary>The map and the screen's elements are stand-ins. The first army is chosen, the second one is tapped.</summary>
    [Theory]
    [InlineData("", "archers", null, null)]
    [InlineData("IsFoeThere = true", "spears", "spears", null)]
    [InlineData("AreWorksThere = true", "spears", "spears", null)]
    [InlineData("Tapped = nil", "spears", "spears", null)]
    [InlineData("Tapped.state = 'fight'", "spears", null, "army.busy")]
    public void Tap_OnAnArmy_ChoosesIt_UnlessFoesOrWorksAreThere(string change, string chosen, string? sent, string? hint)
    {
        Run($$"""
            local function no() end
            package.loaded['GridScene/MapPlans'] = {}
            package.loaded['GridScene/MapWorks'] = { At = function() return AreWorksThere end }
            package.loaded['GridScene/MapArmies'] = {
              told = { Add = no },
              FoeAt = function() return IsFoeThere end,
              Near = function() return Tapped end,
              IsFree = function(army) return army.state ~= 'fight' end,
              Send = function(army) Sent = army.kind.id return true end,
            }
            UIManager = { Close = no, Hint = function(text) Hint = text end }
            GridSceneMgr = {}
            package.loaded['Texts/Texts'] = function(key, values) return values and values.name or key end
            local Armies, ArmyView = require 'Game/Armies', require 'UI/ArmyView'
            function ArmyView:Copy() return { rect = {}, SetSprite = no, OnFirstClick = no, Say = no } end
            function ArmyView:Say(_, text) Chosen = text end
            ArmyView.OnClick, ArmyView.isOpen = no, true
            ArmyView:OnLoad()
            ArmyView:Write(Armies[1])
            Tapped = Armies[2]
            {{change}}
            GridSceneMgr.first(1, 2)
            """);

        Assert.Equal(["army." + chosen, sent, hint], RunAll("return Chosen, Sent, Hint"));
    }
}
