namespace Platform.Tests.Tweens;

public sealed class TweensTests : IDisposable
{
    private readonly TestGame _game = new();
    private readonly Transform _target = new SceneObject("thing").Transform;
    private readonly List<string> _log = [];

    public void Dispose() => _game.Dispose();

    [Theory]
    [InlineData(false, 8)]
    [InlineData(true, 108)]
    public void Move_ChangesOnlySelectedAxes(bool isLocal, float end)
    {
        var ship = new SceneObject("ship").Transform;
        ship.Position = new Vector3(100, 0, 0);
        _target.SetParent(ship, keepWorldPosition: false);
        var move = _game.Engine.Tweens.Move(_target, new Vector3(8, 8, 8), 1, easingId: 1, Axes.X, isLocal);
        move.Completed = () => _log.Add("completed");
        move.Killed = () => _log.Add("killed");

        _game.RunFrames(32);
        Assert.Equal(new Vector3((100 + end) / 2, 0, 0), _target.Position);
        _game.RunFrames(32);

        Assert.Equal(new Vector3(end, 0, 0), _target.Position);
        Assert.Equal(["completed", "killed"], _log);
    }

    [Fact]
    public void Turn_RotatesAlongShortestArc()
    {
        _target.EulerAngles = new Vector3(0, 350, 0);
        _game.Engine.Tweens.Rotate(_target, new Vector3(0, 30, 0), 1, easingId: 1);

        _game.RunFrames(32);

        Assert.Equal(10, _target.EulerAngles.Y, 0.01f);
    }

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void DestroyedTarget_KillsTween_InNextFrame(bool isPaused)
    {
        var move = _game.Engine.Tweens.Move(_target, Vector3.One, 1);
        move.IsPaused = isPaused;
        move.Completed = () => _log.Add("completed");
        move.Killed = () => _log.Add("killed");
        _game.RunFrames();
        _target.SceneObject.DestroyNow();
        Assert.Empty(_log);

        _game.RunFrames();

        Assert.Equal(["killed"], _log);
    }

    /// <summary>Tweens that a callback starts again keep running, even if the callbacks stop each other during an update.</summary>
    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void Kill_EndsEachTweenOnce_WhenCallbacksRestartThem(bool whileTheyMove)
    {
        var tweens = _game.Engine.Tweens;
        foreach (var name in new[] { "a", "b" })
            StartTween(name);
        if (whileTheyMove)
            tweens.Move(new SceneObject("other").Transform, Vector3.One, 0).Completed = () => tweens.Kill(_target);
        else
            tweens.Kill(_target);

        _game.RunFrames(2);

        Assert.Equal(["a", "b"], _log);
        Assert.NotEqual(Vector3.Zero, _target.Position);

        void StartTween(string name) => tweens.Move(_target, Vector3.One, 100).Killed = () =>
        {
            _log.Add(name);
            if (_log.Count < 9)
                StartTween(name);
        };
    }

    [Fact]
    public void AllEasings_StartAtZero_AndEndAtOne()
    {
        for (var easing = 0; easing <= 31; easing++)
        {
            Assert.Equal(0, Easing.Ease(easing, 0), 0.002f);
            Assert.Equal(1, Easing.Ease(easing, 1), 0.002f);
        }
    }
}
