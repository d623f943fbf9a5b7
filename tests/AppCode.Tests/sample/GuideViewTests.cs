namespace AppCode.Tests.sample;

public sealed class GuideViewTests : SampleTest
{
    /// <summary>
    /// The adviser's thanks begin with the guide's end: over another scene the first screen would stay for good. The armies' panel may be
    /// open before the first letter, which their step would close.
    /// </summary>
    [Theory]
    [InlineData("param_type = 13", "GridSceneMgr.IsAway")]
    [InlineData("param_type = 13", "GridSceneMgr.IsVisiting")]
    [InlineData("param_type = 13", "UIManager.IsCovered")]
    [InlineData("param_type = 10, param_string_array = { [0] = 'army' }", "UIManager.IsCovered")]
    public void Step_WaitsUntilThePlayerIsBackOnTheMap(string condition, string elsewhere)
    {
        Run($$"""
            local function list(entry)
              return { GetParamList = function() return { Length = entry and 1 or 0, [0] = entry } end }
            end
            local step = { begin_commond_data = list(), end_conditon_data = list { {{condition}} }, end_commond_data = list() }
            local guides = { LoadFullData = function(_, done) done() end }
            function guides:GetData() return { GetStepDataArray = function() return { Length = 1, [0] = step } end } end
            GameEngine.GuideNS = { GuideDataMgr = { instance = guides } }

            require 'UI/UIManager'
            GuideView = require 'UI/GuideView'
            require('Game/Beginning').Load()
            local function no() return false end
            UIManager = { Open = no, Close = no, IsCovered = no }
            GridSceneMgr.IsAway, GridSceneMgr.IsVisiting = no, no
            function GuideView:Show() end
            require('UI/ArmyView').isOpen = true

            GuideView:Start(function() HasEnded = true end)
            {{elsewhere}} = function() return true end
            GuideView:Step()
            WasEarly = HasEnded
            {{elsewhere}} = no
            GuideView:Step()
            """);

        Assert.Equal([null, true], RunAll("return WasEarly, HasEnded"));
    }
}
