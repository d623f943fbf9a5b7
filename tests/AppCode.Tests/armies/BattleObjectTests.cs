using AppCode.Tests.resources;
using GameEngine.FBattle;
using GameEngine.SceneNS;

namespace AppCode.Tests.armies;

public sealed class BattleObjectTests : ResTest
{
    private readonly BattleObjectC _fighter = new(5);

    [Theory]
    [InlineData(1, 0, -90, 0, -1)]
    [InlineData(-1, 0, 90, 0, 1)]
    [InlineData(0, -3, 180, -1, 0)]
    [InlineData(0, 0, 0, 1, 0)]
    public void SetForward_SetsRotationSineAndCosine(float x, float y, float angle, float cos, float sin)
    {
        _fighter.SetForward(x, y);
        Assert.Equal(angle, _fighter.rotation, 0.001f);
        Assert.Equal((cos, sin), (MathF.Round(_fighter.cosA, 4), MathF.Round(_fighter.sinA, 4)));
    }

    [Fact]
    public void FormationPosition_RotatesWithLegion()
    {
        AssertAt(new(8, 10), BattleObjectC.GetFormationPosStatic(new(10, 10), new(-1, 0), new(0, 2)));
        _fighter.SetFormationPos(new(0, 2));
        Assert.Equal(new Vector2(0, 2), _fighter.GetFormationPos(1));
        _fighter.parent = new BattleObjectC(6) { position = new(10, 10) };
        _fighter.parent.SetRotation(90 + 360);
        _fighter.SetToFormationPos();
        AssertAt(new(8, 10), _fighter.position);
        AssertAt(new(7, 10), _fighter.GetFormationPos(1));
    }

    [Fact]
    public void MoveTo_StopsAtTarget()
    {
        Assert.True(_fighter.MoveTo(0, 3, 2));
        AssertAt(new(0, 2), _fighter.position);
        Assert.True(_fighter.MoveTo(0, 3, 2));
        Assert.False(_fighter.MoveTo(0, 3, 2));
        Assert.Equal(new Vector2(0, 3), _fighter.position);
    }

    [Theory]
    [InlineData(170, -170, 5, -170)]
    [InlineData(0, 90, 30, 30)]
    [InlineData(0, -90, 30, -30)]
    [InlineData(80, 90, 30, 90)]
    [InlineData(-80, -90, 30, -90)]
    [InlineData(0, 90, 400, 40)]
    [InlineData(0, -90, float.PositiveInfinity, -90)]
    [InlineData(360f * (1 << 30), 90, 30, 0)]
    public void MoveToWithDir_TurnsAlongShortestArc(float from, float aim, float step, float angle)
    {
        _fighter.rotation = from;
        var radians = aim * MathF.PI / 180;
        Assert.True(_fighter.MoveToWithDir(new(-10 * MathF.Sin(radians), 10 * MathF.Cos(radians)), 0, step));
        Assert.Equal(angle, _fighter.rotation, 0.01f);
        Assert.False(_fighter.MoveToWithDir(_fighter.position, 1, 0));
    }

    [Fact]
    public void MoveToWithDir_StopsTurning_At180Degrees()
    {
        Assert.True(_fighter.MoveToWithDir(0, -10, 0, 180));
        Assert.Equal(180, _fighter.rotation);
        Assert.False(_fighter.MoveToWithDir(0, -10, 0, 180));
    }

    [Theory]
    [InlineData(10, 2, 0, 50, true, 4, MoveState.MOVE_STATE_TOTARGET)]
    [InlineData(0.5f, 2, 0, 50, true, 0.5f, MoveState.MOVE_STATE_TOTARGET)]
    [InlineData(10, 2, 0, -50, true, 0, MoveState.MOVE_STATE_ANGLE)]
    [InlineData(10, 0, 0, 50, false, 0, MoveState.MOVE_STATE_UNMOVE)]
    [InlineData(0, 2, 0, 50, false, 0, MoveState.MOVE_STATE_POINT)]
    public void RoleMoveToEx_KeepsFighterNearLegion(
        float target, float speed, float legionX, float legionY, bool moves, float expectedY, MoveState state)
    {
        Assert.Equal(moves, _fighter.RoleMoveToEx(0, target, speed, false, true, legionX, legionY));
        Assert.Equal(state, _fighter.moveState);
        AssertAt(new(0, expectedY), _fighter.position);
    }

    /// <summary>The fighter stands at the edge of the navigation mesh. The target is outside it, close to the legion.</summary>
    [Fact]
    public void RoleMoveToEx_MovesToLegion_WhenTargetIsUnreachable()
    {
        UseNavMesh(MakeNavMesh(9));
        _fighter.position = new Vector2(0, 500);

        Assert.True(_fighter.RoleMoveToEx(-20, 500, 10, false, false, 0, 540));
        Assert.Equal(MoveState.MOVE_STATE_TOLEGION, _fighter.moveState);
        AssertAt(new(0, 510), _fighter.position);
    }

    /// <summary>The navigation mesh ends at 900. The target is outside it, and in one case the legion as well.</summary>
    [Theory]
    [InlineData(850, 0, 850, MoveState.MOVE_STATE_TOLEGION_POINT)]
    [InlineData(800, 0.5f, 850, MoveState.MOVE_STATE_TOLEGION)]
    [InlineData(920, 0, 900, MoveState.MOVE_STATE_NOPATH)]
    public void RoleMoveToEx_StaysNearLegion_UntilPathToTargetExists(float legion, float pace, float expectedX, MoveState state)
    {
        var pathFinder = UseNavMesh(MakeNavMesh(9));
        _fighter.position = new Vector2(700, 500);
        for (var step = 0; step < 100; step++)
        {
            legion += pace;
            _fighter.RoleMoveToEx(1500, 700, 10, false, false, legion, 500);
            _game.RunFrames();
        }

        Assert.Equal(state, _fighter.moveState);
        AssertAt(new(expectedX, 500), _fighter.position);

        // Once there is a path, the fighter follows the target, even while it moves.
        pathFinder.SetNavMeshData(MakeNavMesh(20));
        _game.RunFrames(70);
        for (var target = 1500; target < 1520; target += 5)
        {
            Assert.True(_fighter.RoleMoveToEx(target, 700, 10, false, false, legion, 500));
            Assert.Equal(MoveState.MOVE_STATE_TOTARGET, _fighter.moveState);
        }
    }

    [Fact]
    public void ScatteredLoot_LandsNearby()
    {
        var tween = new SceneObject("loot").AddComponent<BattleObjectTweenPos>();
        tween.Transform.LocalPosition = new Vector3(1, 2, 3);
        tween.Play();
        for (var i = 0; i < 11; i++)
        {
            Assert.False(i < 6 && tween.IsPlayEnd());
            _game.Time.Advance(0.05);
            _game.Engine.RunFrame();
        }

        Assert.True(tween.IsPlayEnd());
        Assert.Equal(2, tween.Transform.LocalPosition.Y);
        Assert.InRange(Vector3.Distance(tween.Transform.LocalPosition, new Vector3(1, 2, 3)), 4.99f, 10.01f);
    }

    private static PathFinderHelper UseNavMesh(NavMesh mesh)
    {
        var pathFinder = new PathFinderHelper();
        pathFinder.SetNavMeshData(mesh);
        PathFinderMgr.Instance.Init(pathFinder);
        return pathFinder;
    }

    private static NavMesh MakeNavMesh(float length) =>
        new([new(0, 0, 0), new(0, 0, 9), new(length, 0, 9), new(length, 0, 0)], [0, 1, 2, 0, 2, 3]);

    private static void AssertAt(Vector2 expected, Vector2 position) =>
        Assert.True(Vector2.Distance(expected, position) < 0.001f, $"{position} is not {expected}");
}
