using System.Text.Json;

namespace Platform.Tests.Timelines;

public sealed class TimelineTests : IDisposable
{
    private readonly TestGame _game = new();
    private readonly TimelinePlayer _director = new SceneObject("story").AddComponent<TimelinePlayer>();
    private readonly List<TimelineFrame> _frames = [];

    public TimelineTests()
    {
        TimelineMixers.Register("frames", _ => new Mixer(_frames.Add));
        TimelineMixers.Register("broken", _ => new Mixer(_ => throw new InvalidOperationException("broken")));
        _director.Timeline = new Timeline([Track("broken", 1), Track("unknown", 1), Track("frames", 0.5)]);
    }

    public void Dispose() => _game.Dispose();

    [Fact]
    public void Play_ProcessesEachFrame_UntilEnd()
    {
        _director.Play();
        _game.RunFrames(100);

        Assert.Equal((65, 0, 1, false), (_frames.Count, _frames[0].Time, _frames[^1].Time, _director.IsPlaying));
        Assert.Equal(new TimelineFrame(0, TestGame.FrameSeconds, false, false), _frames[1]);

        _director.PlaysOnEnable = true;
        _director.SceneObject.SetActive(false);
        _director.SceneObject.SetActive(true);
        _game.RunFrames();
        Assert.Equal(default, _frames[^1]);
    }

    [Fact]
    public void ThrowingTrack_IsLoggedOnce_AndDoesNotStopOthers()
    {
        _director.Play();
        _game.RunFrames(5);

        Assert.Equal(5, _frames.Count);
        Assert.Single(_game.Messages, static message => message.Kind == MessageKind.Exception);
        Assert.Single(_game.Messages, static message => message.Text.Contains("unknown"));
    }

    [Fact]
    public void SettingTime_MarksNextFrameAsManuallyMoved()
    {
        _director.Play();
        _game.RunFrames(2);
        _director.Time = 0.75;
        _game.RunFrames(2);

        Assert.Equal(new TimelineFrame(TestGame.FrameSeconds, 0.75, true, false), _frames[2]);
        Assert.Equal(new TimelineFrame(0.75, 0.75 + TestGame.FrameSeconds, false, false), _frames[3]);
    }

    [Fact]
    public void Preview_ShowsOneMoment_WithoutPlaying()
    {
        _director.Preview(0.25);
        _game.RunFrames(3);

        Assert.Equal([new TimelineFrame(0, 0.25, true, true)], _frames);
    }

    private static TimelineTrack Track(string type, double end) => new(type, type, [new TimelineClip(0, end, default(JsonElement))]);

    private sealed class Mixer(Action<TimelineFrame> process) : ITimelineMixer
    {
        public void Process(in TimelineFrame frame) => process(frame);
    }
}
