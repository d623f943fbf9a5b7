using AppCode.Tests.resources;
using GameEngine;
using GameEngine.SceneNS;

namespace AppCode.Tests.scene3d;

public sealed class PathFinderTests : ResTest
{
    private readonly PathFinderHelper _ground = new();

    public PathFinderTests() => _ground.SetNavMeshData(Walled);

    private static PathFinderMgr Ways => PathFinderMgr.Instance;

    /// <summary>A meadow of 20 × 10 units, with a wall in the middle from z = 0 to 8.</summary>
    private static WayMesh Walled => new(
        [new(0, 0, 0), new(0, 0, 8), new(0, 0, 10), new(9, 0, 0), new(9, 0, 8), new(9, 0, 10),
         new(11, 0, 0), new(11, 0, 8), new(11, 0, 10), new(20, 0, 0), new(20, 0, 8), new(20, 0, 10)],
        [0, 1, 4, 0, 4, 3, 1, 2, 5, 1, 5, 4, 4, 5, 8, 4, 8, 7, 7, 8, 11, 7, 11, 10, 6, 7, 10, 6, 10, 9]);

    [Fact]
    public void WithoutGround_EverybodyWalksStraight()
    {
        Assert.Equal(1, Ways.CalculatePath(0, 0, 900, 100, 7, out var next, out var count));
        Assert.Equal((new Vector2(900, 100), 1), (next, count));
        Assert.True(Ways.IsWalkable(5000, 5000));
        Assert.False(Ways.GetNearestPos(100, 100, out var nearest));
        Assert.Equal(Vector2.Zero, nearest);
    }

    [Fact]
    public void Restart_TakesTheGroundAway()
    {
        Assert.True(_ground.IsValid());
        PerRun.EndAll(isRestart: true);
        Assert.False(_ground.IsValid());
    }

    [Fact]
    public void Mover_IsLedRoundTheWall_CornerByCorner()
    {
        Ways.Init(_ground);

        Assert.Equal(1, Ways.CalculatePath(500, 500, 1500, 500, 7, out var next, out var count));
        Assert.Equal((new Vector2(900, 800), 3), (next, count));
        Assert.Equal(1, Ways.CalculatePath(900, 800, 1500, 500, 7, out next, out count));
        Assert.Equal((new Vector2(1100, 800), 2), (next, count));
        Assert.Equal(1, Ways.CalculatePath(1100, 800, 1500, 500, 7, out next, out count));
        Assert.Equal((new Vector2(1500, 500), 1), (next, count));
        Assert.Equal(0, Ways.CalculatePath(1500, 500, 1500, 500, 7, out next, out count));
        Assert.Equal((new Vector2(1500, 500), 1), (next, count));
        Assert.Null(Ways.GetPath(7));
    }

    [Fact]
    public void Way_IsFoundAnew_WhenItsEndMovesFar_OrALittleAfterASecond()
    {
        Ways.Init(_ground);
        Ways.CalculatePath(100, 100, 500, 500, 7, out _, out _);

        Assert.Equal(500, NextFor(530));
        _game.Frames(70);
        Assert.Equal(530, NextFor(530));
        Assert.Equal(590, NextFor(590));
        Ways.Init(_ground);
        Assert.Null(Ways.GetPath(7));

        float NextFor(float x)
        {
            Ways.CalculatePath(100, 100, x, 500, 7, out var next, out _);
            return next.X;
        }
    }

    [Fact]
    public void SecondEnd_ServesWhereTheFirstCannotBeReached()
    {
        Ways.Init(_ground);

        Assert.Equal(1, Ways.CalculatePathWithSecondEnd(100, 100, 99000, 0, 7, out var next, 500, 500));
        Assert.Equal(new Vector2(500, 500), next);
        Assert.Equal(0, Ways.CalculatePathWithSecondEnd(100, 100, 99000, 0, 8, out next, -99000, 0));
        Assert.Equal(new Vector2(100, 100), next);
    }

    [Fact]
    public void ServersWay_GoesFirst_AndANewOneReplacesIt()
    {
        Ways.Init(_ground);
        Ways.CalculatePath(100, 100, 500, 500, 7, out _, out _);

        Ways.SetServerPath(7, [new(100, 0), new(200, 0)]);
        Ways.SetServerPath(7, [new(100, 0), new(300, 0)]);
        Assert.Equal([new(1, 0, 0), new(3, 0, 0)], Ways.GetPath(7));

        Ways.RemoveServerPath(7);
        Assert.Null(Ways.GetPath(7));
    }

    [Fact]
    public void Ground_AnswersWhereOneCanStand()
    {
        Ways.Init(_ground);
        Assert.True(Ways.IsWalkable(333, 333));
        Assert.False(Ways.IsWalkable(1000, 400));
        Assert.True(Ways.GetNearestPos(990, 400, out var nearest));
        Assert.Equal(new Vector2(900, 400), nearest);
        Assert.True(_ground.Reachable(new(1, 0, 1), new(19, 0, 1)));

        PathFinderMgr.CreateBlock(new SceneObject("well"), 0.5f).Transform.Position = new Vector3(5, 0, 5);
        _game.Frames(60);
        Assert.False(Ways.IsWalkable(500, 500));
        PathFinderMgr.CreateRectBlock(new SceneObject("bench"), 4, 1).Transform.Position = new Vector3(15, 0, 5);
        _game.Frames(60);
        Assert.Equal((false, true), (Ways.IsWalkable(1680, 500), Ways.IsWalkable(1500, 680)));

        _ground.Dispose();
        Assert.False(Ways.IsWalkable(333, 333));
        Assert.Equal(0, Ways.CalculatePath(100, 100, 500, 500, 7, out _, out _));
    }

    [Fact]
    public void Checkpoint_BringsItsBlocks()
    {
        // The file claims to have 10 and 5 numbers, but only contains complete vertices and triangles.
        byte[] file = [.. new[] { 10, 0, 0, 0, 1, 0, 0, 0, 0, 1, 5, 0, 1, 2 }.SelectMany(BitConverter.GetBytes)];
        foreach (var id in new[] { 3, 4 })
            Pack($"Data/Block/block_{id}.assetbundle", ($"block_{id}.bytes", file));
        Ways.InitWithCheckPoint(3);
        Until(static () => Ways.CalculatePath(0, 0, 500, 500, 7, out _, out _) == 0);
        Assert.True(Ways.IsWalkable(9999, 0));

        // A response after Dispose is ignored.
        var hasCome = false;
        Ways.InitWithCheckPoint(4);
        Ways.Dispose();
        Manager.LoadRes("Data/Block/block_4.assetbundle", _ => hasCome = true);
        Until(() => hasCome);
        Assert.Equal(1, Ways.CalculatePath(0, 0, 500, 500, 7, out _, out _));

        var blocks = new PathFinderHelperCustom(file);
        Assert.Equal((3, 1), (blocks.Places.Count, blocks.Triangles.Count));
        Assert.Throws<InvalidDataException>(() => new PathFinderHelperCustom(file[..20]));
    }
}
