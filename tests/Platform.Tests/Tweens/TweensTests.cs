namespace Platform.Tests.Tweens;

public sealed class TweensTests : IDisposable
{
    private readonly TestGame _game = new();
    private readonly Transform _thing = new SceneObject("thing").Transform;
    private readonly List<string> _log = [];

    public void Dispose() => _game.Dispose();

    [Theory]
    [InlineData(false, 8)]
    [InlineData(true, 108)]
    public void Move_OnOneAxis_LeavesTheOthersFree(bool isLocal, float end)
    {
        var ship = new SceneObject("ship").Transform;
        ship.Position = new Vector3(100, 0, 0);
        _thing.SetParent(ship, keepWorldPlace: false);
        var move = _game.Engine.Tweens.Move(_thing, new Vector3(8, 8, 8), 1, easing: 1, Axes.X, isLocal);
        move.Completed = () => _log.Add("completed");
        move.Killed = () => _log.Add("killed");

        _game.Frames(32);
        Assert.Equal(new Vector3((100 + end) / 2, 0, 0), _thing.Position);
        _game.Frames(32);

        Assert.Equal(new Vector3(end, 0, 0), _thing.Position);
        Assert.Equal(["completed", "killed"], _log);
    }

    [Fact]
    public void Turn_GoesTheShortestWay()
    {
        _thing.EulerAngles = new Vector3(0, 350, 0);
        _game.Engine.Tweens.Turn(_thing, new Vector3(0, 30, 0), 1, easing: 1);

        _game.Frames(32);

        Assert.Equal(10, _thing.EulerAngles.Y, 0.01f);
    }

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void DestroyedTarget_KillsItsTweenInTheNextFrame(bool isPaused)
    {
        var move = _game.Engine.Tweens.Move(_thing, Vector3.One, 1);
        move.IsPaused = isPaused;
        move.Completed = () => _log.Add("completed");
        move.Killed = () => _log.Add("killed");
        _game.Frames();
        _thing.SceneObject.DestroyNow();
        Assert.Empty(_log);

        _game.Frames();

        Assert.Equal(["killed"], _log);
    }

    /// <summary>Tweens that a callback starts again keep running, even if the callbacks stop each other during an update.</summary>
    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void Kill_OfTweensThatBeginAnew_EndsEachOnce(bool whileTheyMove)
    {
        var tweens = _game.Engine.Tweens;
        foreach (var name in new[] { "a", "b" })
            Begin(name);
        if (whileTheyMove)
            tweens.Move(new SceneObject("other").Transform, Vector3.One, 0).Completed = () => tweens.Kill(_thing);
        else
            tweens.Kill(_thing);

        _game.Frames(2);

        Assert.Equal(["a", "b"], _log);
        Assert.NotEqual(Vector3.Zero, _thing.Position);

        void Begin(string name) => tweens.Move(_thing, Vector3.One, 100).Killed = () =>
        {
            _log.Add(name);
            if (_log.Count < 9)
                Begin(name);
        };
    }

    [Fact]
    public void Ease_OfEveryNumber_StartsAtZeroAndEndsAtOne()
    {
        for (var easing = 0; easing <= 31; easing++)
        {
            Assert.Equal(0, Easing.Ease(easing, 0), 0.002f);
            Assert.Equal(1, Easing.Ease(easing, 1), 0.002f);
        }
    }
}
