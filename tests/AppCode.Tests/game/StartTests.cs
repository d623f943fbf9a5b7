using GameEngine.Dev;
using Plugins.Utils;

namespace AppCode.Tests.game;

/// <summary>Starts the game without some of its files, or with errors in its scripts.</summary>
public sealed class StartTests : PlayTest
{
    [Fact]
    public void StoriesAreSkipped_IfTheirScreenIsMissing()
    {
        Run("require('UI/StoryView').template = 'missing'");
        Load("MainView", "StoryView");
        Open("MainView");

        Run("""
            Stories = require 'UI/Stories'
            Stories.Open(function() HasEnded = true end)
            Stories.Play(1)
            """);
        Assert.Equal([true, true], RunAll("return HasEnded, MainView.isOpen"));
    }

    [Fact]
    public void StoryEnds_IfItsScreenFails()
    {
        Load("MainView", "StoryView");
        Open("MainView");

        Run("""
            function StoryView.Refresh() error 'failure' end
            StoryView:Play({ Stop = function() error 'failure' end }, function() HasEnded = true end)
            """);
        Assert.Equal([true, true], RunAll("return HasEnded, MainView.isOpen"));
    }

    [Fact]
    public void Dialog_LetsPlayerQuit_IfOtherScreensAreMissing()
    {
        ConfirmDialog? dialog = null;
        var native = new DesktopNativeBridge
        {
            VersionName = "", PackageId = "", ShowDialog = shown => dialog = shown, Quit = () => { }, Restart = () => { },
        };
        NativeBridge.AppServices = native;
        Game.Ended += static () => NativeBridge.AppServices = null;
        NativeProxy.Init(SceneObject.Find("MonoObject")!);

        Run("MainLua.main()");
        Game.RunFramesUntil(() => dialog != null);
        dialog!.OnAnswered(false);
        native.DeliverMessages();

        Assert.True(Game.Engine.IsQuitting);
    }

    /// <summary>The game starts once all nameplates are loaded.</summary>
    [Fact]
    public void FailedNameplate_CountsAsLoaded()
    {
        Load();
        Run("Nameplate = require('GridScene/Nameplate').New(Platform.SceneObject.New(), 'sword', 'no team')");

        RunUntil("Nameplate:IsLoaded()");
    }

    [Fact]
    public void GameStarts_IfPartsFail()
    {
        Load();
        Run("""
            local function fail() error 'failure' end
            Realm.Step, require('UI/Sounds').Start, require('UI/ResourceBar').Refresh = fail, fail, fail
            require('GridScene/MapEffects').Step = function() HasStepped = true end
            require('UI/WorldMap').Open = function(done) done() end
            require('Game/Beginning').StorySeen()
            MainLua.main()
            """);

        RunUntil("HasStepped");
        Assert.True(IsTrue("require('UI/MainView').isOpen"));
    }

    /// <summary>Armies may already march while the screens are loading.</summary>
    [Fact]
    public void Sounds_AreReady_OnceMapIsLoaded()
    {
        Load();
        Run("""
            require('UI/Sounds').Start = function() HasSound = true end
            require('UI/WorldMap').Open = function()
              Thread.Start(function()
                Thread.WaitFrames()
                HadSound = HasSound or false
              end)
            end
            MainLua.main()
            """);

        RunUntil("HadSound ~= nil");
        Assert.True(IsTrue("HadSound"));
    }

    [Fact]
    public void Map_IsOnlyDrawn_OnceNothingCoversIt()
    {
        Load();
        var camera = SceneObject.Find("3DCamera")!.GetComponent<Camera>()!;
        Run("""
            require('UI/WorldMap').Open = function(done) FinishLoading = done end
            require('UI/GuideView').Start = function() HasStarted = true end
            require('Game/Beginning').StorySeen()
            MainLua.main()
            """);
        Game.RunFrames(8);
        Assert.Equal(1, camera.CoverCount);

        Run("FinishLoading()");
        RunUntil("HasStarted");
        Assert.Equal(0, camera.CoverCount);
    }

    [Fact]
    public void NewPlayer_SeesStoryNextTime_IfMapFails()
    {
        Load();
        Run("""
            require('UI/WorldMap').Open = function() end
            require('UI/GuideView').Start = function() HasTutorial = true end
            MainLua.main()
            """);

        RunUntil("HasTutorial");
        Assert.False(IsTrue("require('Game/Beginning').HasSeenStory()"));
    }
}
