namespace Platform.Tests.Animation;

public sealed class AnimationPlayerTests : IDisposable
{
    private const string BellClip = """
        { "duration": 0.5, "tracks": { "": { "rotation": [[0.5, 0, 90, 0], [0, 0, 0, 0]] } },
          "events": [ { "time": 0.5, "method": "End" }, { "time": 0, "method": "Ring", "value": 3 }, { "time": 0.25, "method": "Say", "value": "ding" } ] }
        """;

    private readonly TestGame _game = new();

    public void Dispose() => _game.Dispose();

    [Fact]
    public void Clip_Plays_CallsMethodsInOrder_AndHoldsLastFrame()
    {
        var (player, listener) = MakeBell();
        player.Play();
        _game.RunFrames(16);
        Assert.Equal(45, player.Transform.EulerAngles.Y, 0.1);

        _game.RunFrames(32);
        Assert.Equal(["ring 3", "say ding", "end"], listener.Calls);
        Assert.Equal(90, player.Transform.EulerAngles.Y, 0.1);
        Assert.False(player.IsPlaying);

        player.SceneObject.SetActive(false);
        player.SceneObject.SetActive(true);
        player.Transform.LocalPosition = Vector3.UnitX;
        _game.RunFrames(16);
        Assert.Equal(45, player.Transform.EulerAngles.Y, 0.1);
        Assert.Equal(Vector3.UnitX, player.Transform.LocalPosition);

        player.Clip = new AnimationClip("swing", 1, loops: true, [new ClipTrack("", [Vector3.UnitY], [], [])], []);
        player.Play();
        _game.RunFrames();
        Assert.Equal(Vector3.UnitY, player.Transform.LocalPosition);
    }

    [Fact]
    public void Loop_StillMoves_AfterWeeks()
    {
        var player = new SceneObject("mill").AddComponent<AnimationPlayer>();
        player.Clip = new AnimationClip("turn", 1, loops: true, [new ClipTrack("", [Vector3.Zero, Vector3.UnitX], [], [])], []);
        player.Play();
        var clock = _game.Engine.Clock;
        (clock.TimeScale, clock.FixedDeltaTime) = (1000, 1000);
        for (var i = 0; i < 4000; i++)
        {
            _game.Time.Advance(0.256);
            _game.Engine.RunFrame();
        }

        clock.TimeScale = 1;
        var start = player.Transform.LocalPosition.X;
        _game.RunFrames(16);
        Assert.Equal(0.25f, player.Transform.LocalPosition.X - start, 0.01f);
    }

    [Fact]
    public void AnimationPlayer_Pauses_WhenInvisible()
    {
        var (player, listener) = MakeBell();
        player.AddComponent<MeshRenderer>();
        player.PausesOffscreen = true;
        player.Play();
        _game.RunFrames(16);
        Assert.Empty(listener.Calls);
    }

    private static (AnimationPlayer Player, Listener Listener) MakeBell()
    {
        var bundle = Bundle.Open(TestBundle.Pack("bell", ("bell.clip", BellClip)), "bell")!;
        var bell = new SceneObject("bell");
        var listener = bell.AddComponent<Listener>();
        var player = bell.AddComponent<AnimationPlayer>();
        player.Clip = bundle.Load<AnimationClip>("bell");
        return (player, listener);
    }

    private sealed class Listener : Component
    {
        public List<string> Calls { get; } = [];

        private void Ring(int times) => Calls.Add($"ring {times}");

        private void Say(string text) => Calls.Add($"say {text}");

        private void End() => Calls.Add("end");
    }
}
