using AppCode.Tests.resources;
using GameEngine;
using GameEngine.SceneNS;

namespace AppCode.Tests.scene3d;

public sealed class PathFinderTests : ResTest
{
    private readonly PathFinderHelper _navMesh = new();

    public PathFinderTests() => _navMesh.SetNavMeshData(MeshWithWall);

    private static PathFinderMgr Paths => PathFinderMgr.Instance;

    /// <summary>A meadow of 20 × 10 units, with a wall in the middle from z = 0 to 8.</summary>
    private static NavMesh MeshWithWall => new(
        [new(0, 0, 0), new(0, 0, 8), new(0, 0, 10), new(9, 0, 0), new(9, 0, 8), new(9, 0, 10),
         new(11, 0, 0), new(11, 0, 8), new(11, 0, 10), new(20, 0, 0), new(20, 0, 8), new(20, 0, 10)],
        [0, 1, 4, 0, 4, 3, 1, 2, 5, 1, 5, 4, 4, 5, 8, 4, 8, 7, 7, 8, 11, 7, 11, 10, 6, 7, 10, 6, 10, 9]);

    [Fact]
    public void CalculatePath_IsStraight_WithoutNavMesh()
    {
        Assert.Equal(1, Paths.CalculatePath(0, 0, 900, 100, 7, out var next, out var count));
        Assert.Equal((new Vector2(900, 100), 1), (next, count));
        Assert.True(Paths.IsWalkable(5000, 5000));
        Assert.False(Paths.GetNearestPos(100, 100, out var nearest));
        Assert.Equal(Vector2.Zero, nearest);
    }

    [Fact]
    public void Restart_InvalidatesNavMesh()
    {
        Assert.True(_navMesh.IsValid());
        SessionSingleton.EndAll(isRestart: true);
        Assert.False(_navMesh.IsValid());
    }

    [Fact]
    public void CalculatePath_LeadsAroundWall_WaypointByWaypoint()
    {
        Paths.Init(_navMesh);

        Assert.Equal(1, Paths.CalculatePath(500, 500, 1500, 500, 7, out var next, out var count));
        Assert.Equal((new Vector2(900, 800), 3), (next, count));
        Assert.Equal(1, Paths.CalculatePath(900, 800, 1500, 500, 7, out next, out count));
        Assert.Equal((new Vector2(1100, 800), 2), (next, count));
        Assert.Equal(1, Paths.CalculatePath(1100, 800, 1500, 500, 7, out next, out count));
        Assert.Equal((new Vector2(1500, 500), 1), (next, count));
        Assert.Equal(0, Paths.CalculatePath(1500, 500, 1500, 500, 7, out next, out count));
        Assert.Equal((new Vector2(1500, 500), 1), (next, count));
        Assert.Null(Paths.GetPath(7));
    }

    [Fact]
    public void CalculatePath_IsRepeated_WhenTargetMovesFar_OrAfterOneSecond()
    {
        Paths.Init(_navMesh);
        Paths.CalculatePath(100, 100, 500, 500, 7, out _, out _);

        Assert.Equal(500, NextFor(530));
        _game.RunFrames(70);
        Assert.Equal(530, NextFor(530));
        Assert.Equal(590, NextFor(590));
        Paths.Init(_navMesh);
        Assert.Null(Paths.GetPath(7));

        float NextFor(float x)
        {
            Paths.CalculatePath(100, 100, x, 500, 7, out var next, out _);
            return next.X;
        }
    }

    [Fact]
    public void CalculatePathWithSecondEnd_UsesFallbackTarget()
    {
        Paths.Init(_navMesh);

        Assert.Equal(1, Paths.CalculatePathWithSecondEnd(100, 100, 99000, 0, 7, out var next, 500, 500));
        Assert.Equal(new Vector2(500, 500), next);
        Assert.Equal(0, Paths.CalculatePathWithSecondEnd(100, 100, 99000, 0, 8, out next, -99000, 0));
        Assert.Equal(new Vector2(100, 100), next);
    }

    [Fact]
    public void ServerPath_OverridesCalculatedPath()
    {
        Paths.Init(_navMesh);
        Paths.CalculatePath(100, 100, 500, 500, 7, out _, out _);

        Paths.SetServerPath(7, [new(100, 0), new(200, 0)]);
        Paths.SetServerPath(7, [new(100, 0), new(300, 0)]);
        Assert.Equal([new(1, 0, 0), new(3, 0, 0)], Paths.GetPath(7));

        Paths.RemoveServerPath(7);
        Assert.Null(Paths.GetPath(7));
    }

    [Fact]
    public void WalkabilityQueries_RespectNavMeshAndBlocks()
    {
        Paths.Init(_navMesh);
        Assert.True(Paths.IsWalkable(333, 333));
        Assert.False(Paths.IsWalkable(1000, 400));
        Assert.True(Paths.GetNearestPos(990, 400, out var nearest));
        Assert.Equal(new Vector2(900, 400), nearest);
        Assert.True(_navMesh.Reachable(new(1, 0, 1), new(19, 0, 1)));

        PathFinderMgr.CreateBlock(new SceneObject("well"), 0.5f).Transform.Position = new Vector3(5, 0, 5);
        _game.RunFrames(60);
        Assert.False(Paths.IsWalkable(500, 500));
        PathFinderMgr.CreateRectBlock(new SceneObject("bench"), 4, 1).Transform.Position = new Vector3(15, 0, 5);
        _game.RunFrames(60);
        Assert.Equal((false, true), (Paths.IsWalkable(1680, 500), Paths.IsWalkable(1500, 680)));

        _navMesh.Dispose();
        Assert.False(Paths.IsWalkable(333, 333));
        Assert.Equal(0, Paths.CalculatePath(100, 100, 500, 500, 7, out _, out _));
    }

    [Fact]
    public void InitWithCheckPoint_LoadsNavMesh()
    {
        // The file claims to have 10 coordinates and 5 indices, but only contains complete vertices and triangles.
        byte[] file = [.. new[] { 10, 0, 0, 0, 1, 0, 0, 0, 0, 1, 5, 0, 1, 2 }.SelectMany(BitConverter.GetBytes)];
        foreach (var id in new[] { 3, 4 })
            Pack($"Data/Block/block_{id}.assetbundle", ($"block_{id}.bytes", file));
        Paths.InitWithCheckPoint(3);
        Until(static () => Paths.CalculatePath(0, 0, 500, 500, 7, out _, out _) == 0);
        Assert.True(Paths.IsWalkable(9999, 0));

        // A response after Dispose is ignored.
        var isCalled = false;
        Paths.InitWithCheckPoint(4);
        Paths.Dispose();
        Manager.LoadRes("Data/Block/block_4.assetbundle", _ => isCalled = true);
        Until(() => isCalled);
        Assert.Equal(1, Paths.CalculatePath(0, 0, 500, 500, 7, out _, out _));

        var blocks = new PathFinderHelperCustom(file);
        Assert.Equal((3, 1), (blocks.Vertices.Count, blocks.Triangles.Count));
        Assert.Throws<InvalidDataException>(() => new PathFinderHelperCustom(file[..20]));
    }
}
