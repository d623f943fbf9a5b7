namespace AppCode.Tests.game;

public sealed class StoriesTests : GameScriptTest
{
    /// <summary>New players only see the story once. The map and the screen are stubs.</summary>
    [Fact]
    public void OpeningStory_Waits_WhileWindowIsMinimized()
    {
        Run("""
            local function no() end
            local any = setmetatable({}, { __index = function() return no end })
            GameEngine.SceneNS.GridScene = { instance = any }
            GameEngine.ResNS.LoadTimelineItem = { New = function(_, done) return { StartLoad = function() done() end, Dispose = no } end }
            UIManager = { Open = function(view) Opened, view.isOpen = view, true end, Close = no }
            GridSceneMgr, StoryView = any, require 'UI/StoryView'
            StoryView.screen = any
            require('GridScene/Nameplate').ShowAll = no
            require('UI/Stories').Open(function() HasEnded = true end)
            """);
        var player = SceneObject.Find("Opening")!.GetComponent<TimelinePlayer>()!;
        player.Timeline = new Timeline([new TimelineTrack("Words", "", [new TimelineClip(0, 1, default)])]);
        player.Play();

        Assert.Null(Pass(isMinimized: true));
        Assert.Equal(true, Pass(isMinimized: false));
        Assert.Equal(true, Run("return Opened == require 'UI/ResourceBar'"));

        // Runs frames for twice the duration of the story.
        object? Pass(bool isMinimized)
        {
            Game.Window.IsMinimized = isMinimized;
            for (var i = 0; i < 128; i++)
            {
                Game.RunFrames();
                Run("StoryView:Step(1 / 64)");
            }

            return Run("return HasEnded");
        }
    }

    /// <summary>The tutorial waits for the end of the opening, even if a script plays another story meanwhile.</summary>
    [Fact]
    public void NextStory_EndsPreviousOne()
    {
        Run("""
            local StoryView = require 'UI/StoryView'
            UIManager = { Open = function(view) view.isOpen = true end, Close = function() end }
            require('GridScene/Nameplate').ShowAll = function() end
            StoryView:Play({ Stop = function() Calls = 'stopped ' end }, function() Calls = Calls .. 'done' end)
            StoryView:Play {}
            """);
        Assert.Equal("stopped done", Run("return Calls"));
    }
}
