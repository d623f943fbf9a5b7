using GameEngine.Utils;

namespace AppCode.Tests.core.Scene;

public sealed class BezierMgrTests : IDisposable
{
    private readonly TestGame _game = new();
    private readonly Transform _mover = new SceneObject("mover").Transform;
    private int _endCount;

    public void Dispose()
    {
        BezierMgr.RemoveAllBezier();
        _game.Dispose();
    }

    [Theory]
    [InlineData(1, 0.25f)]
    [InlineData(2, 0.0625f)]
    public void Update_MovesAlongCurve_AndCallsBackAtEnd(float power, float firstParameter)
    {
        // Without an angle and at full distance the curve is a straight line.
        _mover.EulerAngles = new Vector3(0, 90, 0);
        Start(power);
        var straight = new Bezier(Vector3.Zero, new Vector3(0, 0, 10), default, new Vector3(0, 0, 10));

        BezierMgr.Update(0.25f);
        Assert.True(Vector3.Distance(straight.GetPointAtTime(firstParameter), _mover.Position) < 1e-4f);
        Assert.True(Vector3.Distance(Vector3.UnitZ, _mover.Forward) < 1e-4f);

        for (var i = 0; i < 3; i++)
            BezierMgr.Update(0.25f);
        Assert.Equal(0, _endCount);
        BezierMgr.Update(0.25f);

        Assert.Equal(new Vector3(0, 0, 10), _mover.Position);
        Assert.Equal(1, _endCount);
        BezierMgr.Update(0.25f);
        Assert.Equal(1, _endCount);
    }

    [Fact]
    public void Update_FollowsTargetObject()
    {
        var target = new SceneObject("target").Transform;
        target.Position = new Vector3(4, 5, 6);
        Start(1, target: target);
        BezierMgr.Update(1);

        Assert.True(Vector3.Distance(new Vector3(4, 5, 10), _mover.Position) < 1e-4f);
    }

    [Fact]
    public void Update_RunsEndCallback_WhenObjectIsDestroyed()
    {
        Start(1);
        _mover.SceneObject.DestroyNow();

        BezierMgr.Update(0.25f);

        Assert.Equal(1, _endCount);
    }

    [Fact]
    public void MoveStartedByEndCallback_BeginsOnNextUpdate()
    {
        Start(1, () =>
        {
            BezierMgr.RemoveAllBezier();
            Start(1);
        });
        Start(1);
        BezierMgr.Update(2);
        Assert.Equal(0, _endCount);

        BezierMgr.Update(2);
        Assert.Equal(1, _endCount);
    }

    [Fact]
    public void Bezier_KeepsTangentHeight_WhenEndpointsAreEqual()
    {
        var curve = new Bezier(Vector3.One, Vector3.One, ingore_z: false, 0.5f, 0.5f, 45, 45);

        Assert.Equal(2, curve.p1.Y, 1e-4f);
        Assert.Equal(0, curve.p1.X);
    }

    private void Start(float power, Action? end = null, Transform? target = null) => BezierMgr.StartBezierMoveC(
        _mover, Vector3.Zero, new Vector3(0, 0, 10), 1, end ?? (() => _endCount++), target, 0, 0, 100, 100, 0, 0, power);
}
