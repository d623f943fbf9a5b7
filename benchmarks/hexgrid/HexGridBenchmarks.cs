/*
 * Measures path searches, neighbor lookups, weight loading and army moves on a LandMap with two
 * closed rings. The steps share the Finder and Weights singletons, so their order matters: the
 * plain searches run before AddWeights fills the weights, and MeasureWeights takes back its cached
 * paths before armies move. Run sets the map source before the first search and clears it and the
 * weights at the end.
 */
using GameEngine.SceneNS;
using Plugins.Base;

namespace Bench.hexgrid;

/// <summary>Pathfinding on the world map, and the weights of cells.</summary>
internal static class HexGridBenchmarks
{
    private const double OwnFactionId = 1;

    private static HexPathFinder Finder => HexPathFinder.instance;

    private static HexGridWeightMgr Weights => HexGridWeightMgr.instance;

    public static void Run()
    {
        BaseLogger.currentLogLevels = 0;
        var map = new LandMap();
        // This ring has no gate, so its center can't be reached. It is the target of the
        // unreachable searches.
        map.Enclose(1000, 1000, 2);
        // Cells from column 1480 on stay open. A search that starts at column 1300 therefore has
        // to go around the ring to get in.
        map.Enclose(400, 1400, 80, hasGate: true);
        HexPathFinder.MapSource = () => map;

        MeasureSearches();
        MeasureNeighbors();
        MeasureWeights();
        MeasureArmies();

        Weights.ClearAllHexGridWeight();
        HexPathFinder.MapSource = null;
    }

    private static void MeasureSearches()
    {
        var unreachable = Measure.Nanoseconds(() => Finder.SearchPath(PathType.March, 1000, 700, 1000, 1000), 5);
        var typical = Measure.Nanoseconds(() => Finder.SearchPath(PathType.March, 500, 500, 500, 560), 1000);
        Measure.ReportAtMost("search for an unreachable cell", unreachable / 1e6, "ms", 12);
        Measure.ReportAtMost("path over 60 cells", typical / 1e3, "µs", 15);

        // The gate is on the far side, so the search expands tens of thousands of cells first.
        var path = Finder.SearchPath(PathType.March, 400, 1300, 400, 1400)!;
        var memory = Measure.AllocatedBytes(() => Finder.SearchPath(PathType.March, 400, 1300, 400, 1400));
        // Takes off four bytes for each element of the path. A path of 300 elements accounts for
        // 1,200 bytes, and only the rest counts against the limit.
        Measure.ReportAtMost("long search: allocated besides the path", memory - path.Length * sizeof(int), "bytes", 32);

        // Comes after the plain searches, so that those run without these weights. The searches
        // below repeat the same routes for a faction.
        AddWeights();
        var factionUnreachable = Measure.Nanoseconds(() => Finder.SearchPath_ACO(PathType.March, OwnFactionId, 1000, 700, 1000, 1000), 5);
        var factionTypical = Measure.Nanoseconds(() => Finder.SearchPath_ACO(PathType.March, OwnFactionId, 500, 500, 500, 560), 1000);
        Measure.ReportAtMost("faction's search for an unreachable cell", factionUnreachable / 1e6, "ms", 12);
        Measure.ReportAtMost("faction's path over 60 cells", factionTypical / 1e3, "µs", 100);
    }

    private static void MeasureNeighbors()
    {
        var cell = 0;
        Measure.ReportAtMost("neighbors and distances: allocated", Measure.AllocatedBytes(() =>
        {
            // Each run feeds its result into the next one. The remainder keeps the row below 1000,
            // however large the result is.
            cell = HexNeighbors.GetDistRC(cell % 1000, 7, 1)[0].x;
            cell += HexNeighbors.GetRCDir(5, 7, 5, 8) + HexCoordinates.HexDistance(5, 7, cell, 8);
        }), "bytes", 0);
    }

    private static void MeasureWeights()
    {
        Finder.SetUseEffectiveSwitch(true);
        Finder.SetUseConcentrationSwitch(true);
        Finder.SetUseCachePathSwitch(true);
        // Registers ten paths along rows 300, 320 and so on to 480, each from column 300 to 500.
        for (var i = 0; i < 10; i++)
            Finder.AddPreSearchPath(GetCellIndex(300 + i * 20, 300), GetCellIndex(300 + i * 20, 500), OwnFactionId, PathType.March);

        // Created ahead of the measurement, so that only loading is timed.
        var weights = CreateStaticWeights();
        var searches = Measure.Nanoseconds(() => Finder.HandleStaticWeightChange([OwnFactionId]), 5);
        var loading = Measure.Nanoseconds(() => Weights.InitHexGridStaticWeight(weights), 2, 7);
        Measure.ReportAtMost("load 10,000 weights with ten cached paths, compared with searching the paths", loading / searches, "times", 5);

        // The paths and the switch would otherwise still be in place while MeasureArmies changes
        // weights.
        Finder.ClearAllPreSearchPathKey();
        Finder.SetUseEffectiveSwitch(false);
    }

    private static void MeasureArmies()
    {
        var (from, to) = (GetCellIndex(700, 700), GetCellIndex(700, 701));
        // The ID -1 is outside the range 0 to 4999 that AddWeights uses, so this army doesn't
        // share an entry with those.
        Weights.SetHexGridDynamicWeight(new HexGridDynamicWeightInfo(-1, from, null, new() { [OwnFactionId] = 1000 }));
        // The reported time covers all three calls together. Both cells are computed beforehand
        // and not timed.
        var time = Measure.Nanoseconds(() =>
        {
            Weights.SetHexGridDynamicWeight(-1, from, to, 1);
            Weights.CheckWillCollide(-1, OwnFactionId);
            Weights.SetHexGridDynamicWeight(-1, to, -1, 0);
        }, 10_000);
        Measure.ReportAtMost("move an army by one cell", time / 1e3, "µs", 2);
    }

    private static void AddWeights()
    {
        Weights.InitHexGridStaticWeight(CreateStaticWeights());
        for (var i = 0; i < 5000; i++)
        {
            // Spreads the entries over the map: i = 300 gives row 100 and column 1900. The pairs
            // repeat after 2000 steps, so 5000 entries share 2000 cells, two or three on each.
            var cell = GetCellIndex(i * 7 % 2000, i * 13 % 2000);
            Weights.SetHexGridDynamicWeight(new HexGridDynamicWeightInfo(i, cell, null, new() { [OwnFactionId] = 200 }));
        }
    }

    private static List<HexGridStaticWeightInfo> CreateStaticWeights() =>
    [
        .. Enumerable.Range(0, 10_000).Select(i =>
        {
            // Places the centers in a grid of 100 × 100 with a spacing of 20 cells: i = 305 gives
            // row 65 and column 105. The last center is at 1985, inside the map of 2000 cells.
            var center = GetCellIndex(i / 100 * 20 + 5, i % 100 * 20 + 5);
            int[] cells = [center, center + 1, center + GridSceneDefine.RENDER_ID_TRANS];
            // The weights cycle through 100, 200 and so on to 1000, so i = 7 gets 800.
            return new HexGridStaticWeightInfo(center, cells, new() { [OwnFactionId] = 100 + i % 10 * 100 });
        }),
    ];

    private static int GetCellIndex(int row, int col) => GridSceneDefine.GetDataIDByRC(row, col);
}
