using System.Text.Json;
using AppCode.Tests.lua;

namespace AppCode.Tests.presentation;

public sealed class StoryTimelineTests : ScriptTest
{
    private readonly TimelinePlayer _director;

    public StoryTimelineTests()
    {
        Run("""
            Calls = ''
            TimelineStoryMgr = { Say = function(seconds, word, ...) Calls = Calls .. ('%s%g,%d '):format(word, seconds, select('#', ...)) end }
            """);
        _director = new SceneObject("Story").AddComponent<TimelinePlayer>();
        _director.Timeline = new Timeline([new TimelineTrack("Words", "StoryLuaTracker", [
            MakeClip(0, 1, "a"), MakeClip(1.001, 1.002, "b"), MakeClip(1.5, 3, "c"), MakeClip(1.5, 3.5, "d"),
        ])]);
    }

    private static object? Calls => Run("return Calls");

    [Fact]
    public void Clips_CallScriptOnce_OnEachEntry()
    {
        _director.Play();
        Game.RunFrames(128);
        Assert.Equal("a1,8 b0.001,8 c1.5,8 d2,8 ", Calls);

        // If the playhead is moved by hand, it only calls the clips that it reaches.
        _director.Time = 0.5;
        Game.RunFrames(2);
        _director.Time = 1.6;
        Game.RunFrames(2);
        Assert.EndsWith("d2,8 a1,8 c1.5,8 d2,8 ", (string)Calls!);
    }

    [Fact]
    public void ClipWithoutDuration_CallsScript_AtItsStart()
    {
        _director.Timeline = new Timeline([new TimelineTrack("Words", "StoryLuaTracker", [MakeClip(0, 0, "a"), MakeClip(1, 1, 2.5)])]);
        _director.Play();
        Game.RunFrames(80);
        Assert.Equal("a0,8 2.50,8 ", Calls);

        _director.Time = 1;
        _director.Play();
        Game.RunFrames(2);
        Assert.Equal("a0,8 2.50,8 2.50,8 ", Calls);
    }

    [Fact]
    public void ScriptError_DoesNotStopOtherClips()
    {
        Run("local say = TimelineStoryMgr.Say TimelineStoryMgr.Say = function(...) say(...) error('forgotten') end");
        _director.Play();
        Game.RunFrames(128);
        Assert.Equal("a1,8 b0.001,8 c1.5,8 d2,8 ", Calls);
    }

    [Fact]
    public void Preview_DoesNotCallScripts()
    {
        _director.Preview(0.5);
        Assert.Equal("", Calls);
    }

    private static TimelineClip MakeClip(double start, double end, object word) =>
        new(start, end, JsonSerializer.SerializeToElement(new { func = "Say", arg1 = word }));
}
