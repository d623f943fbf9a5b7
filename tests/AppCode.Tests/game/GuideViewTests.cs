namespace AppCode.Tests.game;

public sealed class GuideViewTests : GameScriptTest
{
    /// <summary>The guide ends with a story. If it started over another scene, the main screen would stay open there.</summary>
    /// <remarks>The army panel doesn't delay the story, as it closes.</remarks>
    [Theory]
    [InlineData("GridSceneMgr.IsHidden")]
    [InlineData("require('GridScene/CityVisit').IsActive")]
    [InlineData("UIManager.IsCovered")]
    [InlineData("require('UI/ArmyView').IsOrderPending")]
    public void LastGuideStep_WaitsUntilPlayerReturnsToMap(string elsewhere)
    {
        Start("begin_commond_data = list(), end_conditon_data = list { param_type = 13 }");
        Run($$"""
            {{elsewhere}} = function() return true end
            GuideView:Step()
            WasEarly = HasEnded
            {{elsewhere}} = no
            UIManager.IsCovered = function(view) return view == require 'UI/MainView' end
            GuideView:Step()
            """);

        Assert.Equal([null, true], RunAll("return WasEarly, HasEnded"));
    }

    /// <summary>The step waits for the card to open the panel, so a panel left open would end it at once.</summary>
    [Fact]
    public void CardStep_ClosesArmyPanelFirst()
    {
        Start("begin_commond_data = list { param_type = 1, param_string_array = { [0] = 'card', 'guide.card' } }");
        Run("UIManager.Close = function(view) Closed = view end GuideView:Refresh()");

        Assert.Equal(true, Run("return Closed == require 'UI/ArmyView'"));
    }

    [Fact]
    public void LetterStep_Ends_OnceLetterIsRead()
    {
        Start("begin_commond_data = list(), end_conditon_data = list { param_type = 10, param_string_array = { [0] = 'letters' } }");
        Run("""
            Letters = require 'Game/Letters'
            Letters.Load()
            GuideView:Step()
            WasEarly = HasEnded
            Letters.ReadAll()
            GuideView:Step()
            """);

        Assert.Equal([null, true], RunAll("return WasEarly, HasEnded"));
    }

    /// <summary>Players may open the panel at any time, but it only leads to the robbers once the adviser asks for that.</summary>
    [Fact]
    public void CardStep_Ends_OnceArmyPanelIsOpenForRobbers()
    {
        Start("begin_commond_data = list(), end_conditon_data = list { param_type = 10, param_string_array = { [0] = 'army' } }");
        Run("""
            Quests = require 'Game/Quests'
            Quests.Load()
            require('UI/ArmyView').isOpen = true
            GuideView:Step()
            WasEarly = HasEnded
            function Quests.Current() return { link = 'robbers' } end
            GuideView:Step()
            """);

        Assert.Equal([null, true], RunAll("return WasEarly, HasEnded"));
    }

    [Theory]
    [InlineData(70, true)]
    [InlineData(90, false)]
    public void Frame_IsHidden_IfButtonIsScrolledOutOfList(int buttonY, bool isShown)
    {
        Start("""
            begin_commond_data = list { param_type = 1, param_string_array = { [0] = 'farm', 'guide.farm' } },
            end_conditon_data = list { param_type = 13 }
            """);
        Run($$"""
            local farm = { GetBoundsIn = function() return Rect(0, {{buttonY}}, 80, 40) end }
            local CityView = require 'UI/CityView'
            CityView.isOpen = true
            function CityView:Find(path) return path == 'List' and { Rect = Rect(0, 0, 80, 100) } or farm end
            function GuideView:Show(_, isShown) IsShown = isShown end
            GuideView.PointAt, GridSceneMgr.IsHidden = no, function() return true end
            GuideView:Refresh()
            GuideView:Step()
            """);

        Assert.Equal(isShown, Run("return IsShown"));
    }

    /// <summary>The season wheel covers the upper right corner. On a tall screen, the frame is larger.</summary>
    [Theory]
    [InlineData(1280, 720, 0, true)]
    [InlineData(1280, 720, 500, false)]
    [InlineData(720, 1280, 0, true)]
    public void Robbers_AreFramed_UnlessPanelsCoverThem(int width, int height, int x, bool isFramed)
    {
        Start("begin_commond_data = list(), end_conditon_data = list()");
        Run($$"""
            local width, height = {{width}}, {{height}}
            local function at(x, y, width, height)
              return { GetBoundsIn = function() return Rect(x, y, width, height) end }
            end
            local MainView, ArmyView = require 'UI/MainView', require 'UI/ArmyView'
            require('Game/Quests').Load()
            ArmyView.isOpen, ArmyView.rect = true, at(-225, -height / 2, 450, 170)
            function MainView:Find() return at(-width / 2, height / 2 - 500, 78, 420) end
            require('UI/SeasonWheel').rect = at(width / 2 - 158, height / 2 - 240, 150, 170)
            require('UI/MinimapView').rect = at(width / 2 - 152, height / 2 - 394, 138, 138)

            Robbers = {}
            function Robbers:GetBoundsIn()
              local size, position = Robbers.SizeDelta, Robbers.AnchoredPosition
              return Rect(position.x - size.x / 2, position.y - size.y / 2, size.x, size.y)
            end
            GuideView.rect = { Rect = Rect(0, 0, width, height), InverseTransformPoint = function() return Vector3({{x}}, 0, 0) end }
            GuideView.uiCamera = { ScreenToWorldPoint = no }
            function GuideView:Find() return Robbers end
            GameEngine.Utils.CameraUtils.GetCurCamera = function()
              return { WorldToScreenPoint = function() return Vector3(0, 0, 1) end }
            end
            """);

        Assert.Equal(isFramed, Run("return GuideView:FindRobbers() == Robbers"));
    }

    /// <summary>Starts a guide with a single step.</summary>
    private void Start(string step) => Run($$"""
        local function list(entry)
          return { GetParamList = function() return { Length = entry and 1 or 0, [0] = entry } end }
        end
        local step = { end_commond_data = list(), {{step}} }
        local guides = { LoadFullData = function(_, done) done() end }
        function guides:GetData() return { GetStepDataArray = function() return { Length = 1, [0] = step } end } end
        GameEngine.GuideNS = { GuideDataMgr = { instance = guides } }

        require 'UI/UIManager'
        GuideView = require 'UI/GuideView'
        require('Game/Beginning').Load()
        function no() return false end
        UIManager = { Open = no, Close = no, IsCovered = no }
        GridSceneMgr.IsHidden, require('GridScene/CityVisit').IsActive = no, no
        GuideView.Show, GuideView.SetText = no, no
        GuideView:Start(function() HasEnded = true end)
        """);
}
