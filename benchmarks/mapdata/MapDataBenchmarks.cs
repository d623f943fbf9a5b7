/*
 * Measures reading a map, the memory it keeps and the time of single queries. WriteMap generates a
 * map and turns it into one byte array per part, and Read builds a new map from these arrays, so
 * no disk access is timed. MeasureQuery then runs each query over scattered areas and subtracts
 * the cost of its own loop.
 */
using GameEngine.SceneNS;

namespace Bench.mapdata;

/// <summary>Loads and queries a map of 1000 × 1000 cells, which all have their own values.</summary>
internal static class MapDataBenchmarks
{
    private const int Size = 1000;
    private const int PartCount = 3;

    public static void Run()
    {
        var files = WriteMap();
        Measure.ReportAtMost("reading the map", Measure.Nanoseconds(() => Read(files), 1, 11) / 1e6, "ms", 60);
        Measure.ReportAtMost("memory of the map", MeasureMemory(files), "MB", 12);

        var map = Read(files);
        MeasureQuery("state of a cell", (row, col) => map.GetSubStateByRC(row, col, out _, out _), 20);
        MeasureQuery("terrain of a square", (row, col) => map.GetRenderData(row, col), 20);
        MeasureQuery("resource point of a cell", (row, col) => map.GetResInfoByRC(row, col, out _), 50);
    }

    /// <summary>Queries all cells of 100 small areas in different parts of the map.</summary>
    private static void MeasureQuery(string name, Action<int, int> query, double goal)
    {
        // 100 areas of 60 × 60 cells make 360,000 queries per run, enough to time calls that take
        // only nanoseconds.
        const int areaCount = 100;
        const int areaSize = 60;
        void QueryAll(Action<int, int> queryCell)
        {
            for (var area = 0; area < areaCount; area++)
            {
                // The factors scatter the areas: area 5 starts at row 15 and column 245. The
                // remainder is below 940, so an area ends at row and column 999 at the latest.
                var (firstRow, firstCol) = (area * 379 % (Size - areaSize), area * 613 % (Size - areaSize));
                for (var i = 0; i < areaSize * areaSize; i++)
                    queryCell(firstRow + i / areaSize, firstCol + i % areaSize);
            }
        }

        // Gives tiered compilation time to recompile the query in the background.
        for (var i = 0; i < 90; i++)
        {
            QueryAll(query);
            // The empty query is warmed up as well, since its time is subtracted below.
            QueryAll(static (_, _) => { });
            // Pauses three times, after 30, 60 and 90 rounds.
            if (i % 30 == 29)
                Thread.Sleep(200);
        }

        // The cost of the loop and of calling a delegate, without a query.
        var overhead = Measure.Nanoseconds(() => QueryAll(static (_, _) => { }), 1);
        // For example, 9 ms with the query and 1.8 ms without it leave 7.2 ms, which is 20 ns for
        // each of the 360,000 queries.
        var time = (Measure.Nanoseconds(() => QueryAll(query), 1) - overhead) / (areaCount * areaSize * areaSize);
        Measure.ReportAtMost(name, time, "ns", goal);
        Measure.ReportAtMost(name + ": allocated", Measure.AllocatedBytes(() => query(500, 500)), "bytes", 0);
    }

    private static GridSceneData Read(byte[][] files)
    {
        var map = new GridSceneData();
        for (var part = 0; part < PartCount; part++)
            map.ReadFullData(part, "map", files[part]);
        return map;
    }

    private static double MeasureMemory(byte[][] files)
    {
        // Full collections before and after leave only what the map itself keeps, without the
        // garbage from reading.
        var before = GC.GetTotalMemory(forceFullCollection: true);
        var map = Read(files);
        var megabytes = (GC.GetTotalMemory(forceFullCollection: true) - before) / 1e6;
        // Without this, the runtime could collect the map during the second count, as nothing uses
        // it afterwards.
        GC.KeepAlive(map);
        return megabytes;
    }

    private static byte[][] WriteMap()
    {
        var map = new GridSceneData();
        map.InitDefault(Size);
        var random = new Random(7);
        for (var row = 0; row < Size; row++)
        {
            for (var col = 0; col < Size; col++)
            {
                var index = GridSceneDefine.GetDataIDByRC(row, col);
                // Only each eighth row has a border value, from 1 to 14, in the bits above the low
                // byte. Row 8 and column 20 give 7 << 8 = 1792.
                var border = row % 8 == 0 ? (uint)(1 + col % 14) << 8 : 0;
                map.SetRenderData(row, col, GridLayerData.CreateByUZipCode((uint)(15 + 32 * (row / 40 % 3)) | border));
                // Has to be set before AddObjects, which reads the state of this cell to choose a
                // group for its resource point.
                map.grid_fullstate_dic[index] = (byte)(0x11 + row / 90 * 16 + col / 200);
                // True for about one cell in 25, so around 40,000 of the million cells get
                // objects. The fixed seed picks the same ones in each run.
                if (random.Next(25) == 0)
                    AddObjects(map, index, row, col, random);
            }
        }

        // The position in the array is the number of the part, as Read expects.
        return [.. Enumerable.Range(0, PartCount).Select(map.WriteFullData)];
    }

    private static void AddObjects(GridSceneData map, int index, int row, int col, Random random)
    {
        // Objects and rivers are grouped by block, and each group is created when its first entry
        // arrives.
        var block = GridSceneDefine.CalcObjRC(index);
        if (!map.grid_rcobj_dic.TryGetValue(block, out var objects))
            map.grid_rcobj_dic.Add(block, objects = []);
        // The column becomes x and the row becomes z.
        objects.Add(new GridObjData { path_type = 2, sub_type = 1, pos = new Vector3(col, 0, row) * GridSceneDefine.GRID_SIZE });
        if (!map.grid_rcriver_dic.TryGetValue(block, out var rivers))
            map.grid_rcriver_dic.Add(block, rivers = []);
        rivers[index] = new GridRiverData { sub_type = 3 };
        map.GetSubStateByRC(row, col, out var state, out _);
        if (!map.grid_res_dic.TryGetValue(state, out var points))
            map.grid_res_dic.Add(state, points = []);
        points[index] = new GridResInfo((byte)random.Next(5), 1);
    }
}
