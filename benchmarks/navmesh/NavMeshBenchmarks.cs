/*
 * Times raycasts and path searches on generated geometry and reports them against fixed limits.
 * Run shares one engine between the ray test and two path tests, whose walls come from predicates
 * over grid squares. Each path test adds its mesh and removes it again, so that the next one
 * searches its own mesh alone. The game query goes through PathFinderHelper with a mesh of its
 * own.
 */
using GameEngine.SceneNS;

namespace Bench.NavMeshes;

/// <summary>Pathfinding on a navigation mesh of 5,000 triangles, and raycasts against 8,000 colliders.</summary>
internal static class NavMeshBenchmarks
{
    private const int SquaresPerSide = 50;

    public static void Run()
    {
        using var engine = new Engine(new EngineOptions { Window = new HeadlessWindow() });
        MeasureRays(engine);
        // The wall fills column 25 from z = 6 to 44, so a path must go around one of its ends.
        MeasurePaths(engine, "past one wall", static (x, z) => x == SquaresPerSide / 2 && z is > 5 and < 45, 0.3);
        // Odd columns are walls with a single gap, at z = 0 for x = 1, 5, 9 and at z = 49 for x =
        // 3, 7, 11. The path has to cross the whole mesh between two walls.
        MeasurePaths(engine, "through a maze", static (x, z) => x % 2 == 1 && z != (x % 4 == 1 ? 0 : SquaresPerSide - 1), 1);
        MeasureGameQuery();
    }

    private static void MeasureRays(Engine engine)
    {
        for (var i = 0; i < 8000; i++)
        {
            var box = new SceneObject("box").AddComponent<BoxCollider>();
            // Forms 100 columns and 80 rows, 3 units apart. The ray below goes down through x =
            // 150, z = 120, the centre of box 4050 (column 50, row 40).
            box.Transform.Position = new Vector3(i % 100 * 3, 0, i / 100 * 3);
        }

        var ray = new Ray(new Vector3(150, 99, 120), -Vector3.UnitY);
        Measure.ReportAtMost("raycast against 8,000 boxes",
            Measure.Nanoseconds(() => engine.Collisions.Raycast(ray, out _), 1000) / 1e3, "µs", 3);
    }

    private static void MeasurePaths(Engine engine, string name, Func<int, int, bool> isWall, double goal)
    {
        var navMesh = engine.NavMeshes.Add(CreateNavMesh(isWall));
        var path = new NavPath();
        var (from, to) = (new Vector3(0.4f, 0, 24.6f), new Vector3(48.6f, 0, 25.3f));
        // Proves that the walls leave a way through, as timing a failed search would mean nothing.
        // The same NavPath is reused in the measurements, which expect no allocation.
        if (engine.NavMeshes.FindPath(from, to, -1, path) != PathState.Complete)
            throw new InvalidOperationException("There is no path " + name);

        Measure.ReportAtMost("path " + name,
            Measure.Nanoseconds(() => engine.NavMeshes.FindPath(from, to, -1, path), 100) / 1e6, "ms", goal);
        Measure.ReportAtMost("path " + name + ": allocated",
            Measure.AllocatedBytes(() => engine.NavMeshes.FindPath(from, to, -1, path)), "bytes", 0);
        navMesh.Remove();
    }

    /// <summary>A complete path query of the game, including its two raycasts to the ground.</summary>
    private static void MeasureGameQuery()
    {
        var helper = new PathFinderHelper();
        // Walls are islands of 2 × 2 squares, repeated after 7 columns and 5 rows.
        helper.SetNavMeshData(CreateNavMesh(static (x, z) => x % 7 is 3 or 4 && z % 5 is 2 or 3));
        var random = new Random(1);
        var time = Measure.Nanoseconds(
            () => helper.CalculatePath(new Vector3(random.Next(SquaresPerSide), 0, random.Next(SquaresPerSide)), new Vector3(random.Next(SquaresPerSide), 0, random.Next(SquaresPerSide))), 50);
        Measure.ReportAtMost("path query of the game", time / 1e6, "ms", 0.2);
    }

    private static NavMesh CreateNavMesh(Func<int, int, bool> isWall)
    {
        var points = new Vector3[(SquaresPerSide + 1) * (SquaresPerSide + 1)];
        // Points lie row by row, 51 in a row, so the point at (x, z) has the index z * 51 + x.
        for (var i = 0; i < points.Length; i++)
            points[i] = new Vector3(i % (SquaresPerSide + 1), 0, i / (SquaresPerSide + 1));

        var triangles = new List<int>();
        for (var i = 0; i < SquaresPerSide * SquaresPerSide; i++)
        {
            var (x, z) = (i % SquaresPerSide, i / SquaresPerSide);
            var vertex = z * (SquaresPerSide + 1) + x;
            // Splits an open square into two triangles along its diagonal. Square (1, 0) gives 1,
            // 52, 53 and 1, 53, 2. Neighbours share indices, which connects them, and a wall is
            // simply a hole.
            if (!isWall(x, z))
                triangles.AddRange([vertex, vertex + SquaresPerSide + 1, vertex + SquaresPerSide + 2, vertex, vertex + SquaresPerSide + 2, vertex + 1]);
        }

        return new NavMesh(points, [.. triangles]);
    }
}
