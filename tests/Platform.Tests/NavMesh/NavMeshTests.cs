namespace Platform.Tests.NavMeshes;

public sealed class NavMeshTests : IDisposable
{
    private const int Ground = 1;
    private const int Grass = 2;

    private readonly TestGame _game = new();
    private readonly NavPath _path = new();

    private NavSystem NavMeshes => _game.Engine.NavMeshes;

    public void Dispose() => _game.Dispose();

    [Fact]
    public void Path_FollowsWallCorners()
    {
        NavMeshes.Add(CreateMesh(
            "......",
            ".####.",
            "....#.",
            "......"));

        Assert.Equal(PathState.Complete, Find(3.5f, 1.2f, 5.5f, 3.5f));
        Assert.Equal([At(3.5f, 1.2f), At(4, 1), At(5, 1), At(5.5f, 3.5f)], _path.Waypoints);

        Assert.Equal(PathState.Complete, Find(0.2f, 0.2f, 5.8f, 0.7f));
        Assert.Equal([At(0.2f, 0.2f), At(5.8f, 0.7f)], _path.Waypoints);
    }

    [Fact]
    public void Path_IsStraight_AcrossManyTriangles()
    {
        NavMeshes.Add(CreateMesh([.. Enumerable.Repeat(new string('.', 40), 40)]));

        Assert.Equal(PathState.Complete, Find(12.9f, 6.3f, 23.4f, 38));
        Assert.Equal([At(12.9f, 6.3f), At(23.4f, 38)], _path.Waypoints);

        // The path is also straight where regions of the mesh meet.
        Assert.Equal(PathState.Complete, Find(24, 6, 4, 13));
        Assert.Equal([At(24, 6), At(4, 13)], _path.Waypoints);
    }

    [Fact]
    public void Path_IncludesNearbyCorner_OnLargeTriangles()
    {
        NavMeshes.Add(new NavMesh([Vector3.Zero, At(1000, 2000), At(1000, 500), At(2000, 0)], [0, 1, 2, 2, 1, 3]));

        Assert.Equal(PathState.Complete, Find(900, 499.9f, 1100, 499.9f));
        Assert.Equal([At(900, 499.9f), At(1000, 500), At(1100, 499.9f)], _path.Waypoints);
    }

    [Fact]
    public void Path_FollowsSpiralStairs()
    {
        // A spiral staircase with one turn between two landings. Each step starts with its inner and its outer vertex.
        var ends = new Vector3[20];
        for (var i = 0; i < ends.Length; i++)
        {
            var (sin, cos) = MathF.SinCos(i / 2 * MathF.PI / 4);
            ends[i] = new Vector3(cos, 0, sin) * (i % 2 == 0 ? 1 : 3) + new Vector3(0, Math.Clamp(i / 2 - 1, 0, 7), 0);
        }

        NavMeshes.Add(new NavMesh(ends, [.. Enumerable.Range(0, 18).SelectMany(static i => new[] { i, i + 1, i + 2 })]));

        Assert.Equal(PathState.Complete, NavMeshes.FindPath(new Vector3(1.5f, 0, 0.6f), new Vector3(1.5f, 7, 0.6f), -1, _path));
        Assert.InRange(_path.Waypoints.Count, 8, 10);
    }

    [Fact]
    public void Path_EndsNearby_WhenTargetIsUnreachable_AndIsMissingOffMesh()
    {
        NavMeshes.Add(CreateMesh("..#..", "..#.."));

        Assert.Equal(PathState.Partial, Find(0.5f, 0.5f, 4.5f, 0.5f));
        Assert.Equal(At(2, 0.5f), _path.Waypoints[^1]);

        Assert.Equal(PathState.None, Find(0.5f, 0.5f, 9, 0.5f));
        Assert.Empty(_path.Waypoints);
    }

    [Fact]
    public void AreaMask_RestrictsPath()
    {
        var plan = CreateMesh(".,.", "...");
        NavMeshes.Add(plan);

        Assert.Equal(PathState.Complete, Find(0.5f, 1.5f, 2.5f, 1.5f, Ground | Grass));
        Assert.Equal(2, _path.Waypoints.Count);
        Assert.Equal(PathState.Complete, Find(0.5f, 1.5f, 2.5f, 1.5f, Ground));
        Assert.Equal([At(0.5f, 1.5f), At(1, 1), At(2, 1), At(2.5f, 1.5f)], _path.Waypoints);

        Assert.True(NavMeshes.TryFindNearestPoint(At(1.5f, 1.2f), 5, Ground, out var nearest));
        Assert.Equal(At(1.5f, 1), nearest);
    }

    [Fact]
    public void NavMesh_UsesItsPositionAndRotation_UntilRemoved()
    {
        var mesh = new NavMesh([new(0, 0, 0), new(0, 0, 2), new(2, 0, 2), new(2, 0, 0)], [0, 1, 2, 0, 2, 3])
        {
            Position = new Vector3(10, 3, 0),
            Rotation = Quaternion.Euler(0, 90, 0),
        };
        var instance = NavMeshes.Add(mesh);

        Assert.True(NavMeshes.TryFindNearestPoint(new Vector3(11, 5, 1), 9, -1, out var nearest));
        Assert.True(nearest.IsCloseTo(new Vector3(11, 3, 0)));
        Assert.False(NavMeshes.TryFindNearestPoint(new Vector3(11, 5, 1), 2, -1, out nearest));
        Assert.Equal(new Vector3(11, 5, 1), nearest);

        Assert.True(instance.IsValid);
        instance.Remove();
        instance.Remove();
        Assert.False(instance.IsValid);
        Assert.False(NavMeshes.TryFindNearestPoint(new Vector3(11, 5, 1), 9, -1, out _));
    }

    [Fact]
    public void StationaryObstacle_IsCutOutOfMesh()
    {
        NavMeshes.Add(new NavMesh([new(-50, 0, -50), new(-50, 0, 50), new(50, 0, 50), new(50, 0, -50)], [0, 1, 2, 0, 2, 3]));
        var obstacle = new SceneObject("cart").AddComponent<NavObstacle>();
        obstacle.Size = new Vector3(2, 1, 4);

        _game.RunFrames(16);
        Assert.Equal(2, CountWaypoints());
        _game.RunFrames(32);
        Assert.InRange(CountWaypoints(), 3, 5);

        obstacle.Transform.Position = new Vector3(0, 0, 20);
        _game.RunFrames();
        Assert.Equal(2, CountWaypoints());
        _game.RunFrames(48);
        Assert.True(NavMeshes.TryFindNearestPoint(new Vector3(0, 0, 21.5f), 5, -1, out var beside));
        Assert.True(beside.IsCloseTo(new Vector3(0, 0, 22)));

        obstacle.Transform.LocalScale = new Vector3(1, 1, 2);
        _game.RunFrames(48);
        Assert.False(NavMeshes.TryFindNearestPoint(new Vector3(0, 0, 21.5f), 0.9f, -1, out _));

        obstacle.DestroyNow();
        Assert.True(NavMeshes.TryFindNearestPoint(new Vector3(0, 0, 21.5f), 0.1f, -1, out _));

        int CountWaypoints()
        {
            Assert.Equal(PathState.Complete, Find(-9, -0.5f, 9, -0.5f));
            return _path.Waypoints.Count;
        }
    }

    [Theory]
    [InlineData(NavObstacleShape.Box, 90)]
    [InlineData(NavObstacleShape.Box, 60)]
    [InlineData(NavObstacleShape.Capsule, 90)]
    [InlineData(NavObstacleShape.Capsule, 60)]
    public void FallenColumn_BlocksGroundBelowIt(NavObstacleShape shape, float tilt)
    {
        NavMeshes.Add(new NavMesh([new(-50, 0, -50), new(-50, 0, 50), new(50, 0, 50), new(50, 0, -50)], [0, 1, 2, 0, 2, 3]));
        var column = new SceneObject("column").AddComponent<NavObstacle>();
        (column.Shape, column.Center, column.Size, column.Height) = (shape, new Vector3(0, 4, 0), new Vector3(1, 8, 1), 8);
        column.Transform.Position = new Vector3(20, 0.5f, 20);
        column.Transform.EulerAngles = new Vector3(tilt, 0, 0);
        _game.RunFrames(48);

        Assert.Equal([false, true, true, true, false], new[] { -1f, 0.5f, 3, 6.5f, 8.5f }.Select(z => IsBlocked(20, 20 + z)));
        Assert.Equal([false, true, true, false], new[] { -0.7f, -0.4f, 0.4f, 0.7f }.Select(x => IsBlocked(20 + x, 23)));

        bool IsBlocked(float x, float z) => !NavMeshes.TryFindNearestPoint(At(x, z), 0.01f, -1, out _);
    }

    [Fact]
    public void TallObstacle_BlocksOnlyGroundNearItsFoot()
    {
        NavMeshes.Add(new NavMesh([new(-50, 0, -50), new(-50, 0, 50), new(50, 0, 50), new(50, 0, -50)], [0, 1, 2, 0, 2, 3]));
        var block = new SceneObject("cart").AddComponent<NavObstacle>();
        (block.Shape, block.Size) = (NavObstacleShape.Box, new Vector3(2, 100, 2));
        block.Transform.EulerAngles = new Vector3(5, 0, 0);
        _game.RunFrames(48);

        Assert.False(NavMeshes.TryFindNearestPoint(At(0, 1), 0.01f, -1, out _));
        Assert.True(NavMeshes.TryFindNearestPoint(At(0, 2), 0.01f, -1, out _));

        // A long column that leans against a wall.
        (block.Center, block.Size) = (new Vector3(0, 10, 0), new Vector3(1, 20, 1));
        block.Transform.EulerAngles = new Vector3(45, 0, 0);
        _game.RunFrames(48);
        Assert.Equal([true, true, false], new[] { 0.2f, 4, 12 }.Select(z => !NavMeshes.TryFindNearestPoint(At(0, z), 0.01f, -1, out _)));

        block.Transform.LocalScale = Vector3.Zero;
        _game.RunFrames(48);
        Assert.True(NavMeshes.TryFindNearestPoint(At(0, 0), 0.01f, -1, out _));
    }

    [Fact]
    public void ObstacleOfNewScene_IsCutOutImmediately()
    {
        NavMeshes.Add(new NavMesh([new(-50, 0, -50), new(-50, 0, 50), new(50, 0, 50), new(50, 0, -50)], [0, 1, 2, 0, 2, 3]));
        var stall = new SceneObject("stall");
        stall.AddComponent<NavObstacle>().Size = new Vector3(2, 1, 4);
        stall.Instantiate();
        stall.DestroyNow();
        Assert.False(NavMeshes.TryFindNearestPoint(new Vector3(0, 0, 1.5f), 0.1f, -1, out _));
    }

    [Fact]
    public void ManyObstacles_LeaveMeshConnected()
    {
        NavMeshes.Add(new NavMesh([new(0, 0, 0), new(0, 0, 40), new(40, 0, 40), new(40, 0, 0)], [0, 1, 2, 0, 2, 3]));
        var random = new Random(3);
        var positions = new List<Vector3>();
        for (var i = 0; i < 36; i++)
        {
            var obstacle = new SceneObject("stall").AddComponent<NavObstacle>();
            obstacle.Shape = i % 2 == 0 ? NavObstacleShape.Box : NavObstacleShape.Capsule;
            obstacle.Size = new Vector3(3, 2, 2);
            obstacle.Radius = 1.5f;
            positions.Add(new Vector3(i % 6 * 6 + 5 + random.NextSingle(), 0, i / 6 * 6 + 5 + random.NextSingle()));
            obstacle.Transform.Position = positions[i];
            obstacle.Transform.EulerAngles = new Vector3(0, random.Next(360), 0);
        }

        _game.RunFrames(40);
        for (var i = 0; i < 300; i++)
        {
            var (from, to) = (Free(), Free());
            Assert.Equal(PathState.Complete, NavMeshes.FindPath(from, to, -1, _path));
            var length = 0f;
            for (var waypoint = 1; waypoint < _path.Waypoints.Count; waypoint++)
            {
                var (start, end) = (_path.Waypoints[waypoint - 1], _path.Waypoints[waypoint]);
                length += Vector3.Distance(start, end);
                Assert.True(NavMeshes.TryFindNearestPoint((start + end) / 2, 0.01f, -1, out _), "a path leads through an obstacle");
            }

            Assert.InRange(length, Vector3.Distance(from, to) - 1e-3f, Vector3.Distance(from, to) * 1.8f + 3);
        }

        Vector3 Free()
        {
            while (true)
            {
                var position = new Vector3(random.NextSingle() * 40, 0, random.NextSingle() * 40);
                if (positions.TrueForAll(stall => Vector3.Distance(stall, position) > 2.2f))
                    return position;
            }
        }
    }

    [Fact]
    public void GetTriangles_CoversWholeMesh()
    {
        NavMeshes.Add(CreateMesh("..", ".#"));
        var (vertices, indices) = (new List<Vector3>(), new List<int>());

        NavMeshes.AppendTrianglesTo(vertices, indices);

        var area = 0f;
        for (var i = 0; i < indices.Count; i += 3)
            area += Vector3.Cross(vertices[indices[i + 1]] - vertices[indices[i]], vertices[indices[i + 2]] - vertices[indices[i]]).Y / 2;
        Assert.Equal(3, area, 1e-4f);
    }

    private static Vector3 At(float x, float z) => new(x, 0, z);

    private PathState Find(float x, float z, float toX, float toZ, int areas = -1) =>
        NavMeshes.FindPath(At(x, z), At(toX, toZ), areas, _path);

    /// <summary>Builds a mesh from squares of ground ("."), grass (",") and walls ("#"). The last row is at z = 0.</summary>
    private static NavMesh CreateMesh(params string[] rows)
    {
        var width = rows[0].Length;
        var points = new List<Vector3>();
        for (var z = 0; z <= rows.Length; z++)
        {
            for (var x = 0; x <= width; x++)
                points.Add(At(x, z));
        }

        var triangles = new List<int>();
        var areas = new List<byte>();
        for (var z = 0; z < rows.Length; z++)
        {
            for (var x = 0; x < width; x++)
            {
                var square = rows[^(z + 1)][x];
                if (square == '#')
                    continue;

                var vertex = z * (width + 1) + x;
                var above = vertex + width + 1;
                triangles.AddRange([vertex, above, above + 1, vertex, above + 1, vertex + 1]);
                areas.AddRange(square == ',' ? [1, 1] : [0, 0]);
            }
        }

        return new NavMesh([.. points], [.. triangles], [.. areas]);
    }
}
