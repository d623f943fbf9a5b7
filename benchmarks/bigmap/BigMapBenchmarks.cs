/*
 * Builds a map of cities, roads and fog in memory, opens it, and measures path finding, dragging
 * and fog updates on it. The data manager, the map and the fog manager are singletons, so BuildMap
 * has to fill the data before the map is opened, and the measurements then work on that same map.
 * All random values come from a fixed seed, so the roads are the same in each run.
 */
using GameEngine.GameData;
using GameEngine.SceneNS;
using GameEngine.Utils;
using Plugins.Utils;

namespace Bench.bigmap;

/// <summary>
/// An overview map of 500 cities without rendering. Roads link each city with up to eight others, and have a bend in the middle.
/// </summary>
internal static class BigMapBenchmarks
{
    private const int CitiesPerRow = 25;
    private const int RowCount = 20;
    private const int CityCount = RowCount * CitiesPerRow;
    private const float CityDistance = 10;
    private const int FogTextureSize = 256;

    public static void Run()
    {
        using var engine = new Engine(new EngineOptions { Window = new HeadlessWindow(1920, 1080) });
        ScreenResizeHelper.Init();
        // The camera has to exist before InitCamera runs.
        new SceneObject("3DCamera").AddComponent<Camera>();
        CameraUtils.InitCamera();
        BuildMap();
        BigMap3D.instance.Open(1, 1, null);
        MeasurePaths();
        MeasureDrag();
        MeasureFog();
    }

    /// <summary>Adds cities in rows. Their IDs start at 1 and count row by row.</summary>
    private static void BuildMap()
    {
        var data = BigMap3DDataMgr.instance;
        data.SetCurSceneType(1);
        (data.start_load, data.loadcomplete) = (true, true);
        var (view, random) = (data.baseInfo, new Random(3));
        (view.view_height, view.view_fov, view.min_scale, view.max_scale) = (60, 30, 2.5f, 0.5f);
        // Leaves a margin of one city distance on each side: the cities reach from 0 to 240 and
        // from 0 to 190.
        view.main_bound = new Vector4(-CityDistance, -CityDistance, CitiesPerRow * CityDistance, RowCount * CityDistance);
        for (var id = 1; id <= CityCount; id++)
            data.SetPoint(data.AddPoint(id).id, (id - 1) % CitiesPerRow * CityDistance, 0, (id - 1) / CitiesPerRow * CityDistance);
        for (var id = 1; id <= CityCount; id++)
        {
            // These four directions link each pair of neighbors just once, as the other four come
            // from the neighbor's own turn. The row never decreases, so it needs only an upper
            // check.
            foreach (var (right, up) in (ReadOnlySpan<(int, int)>)[(1, 0), (0, 1), (1, 1), (-1, 1)])
            {
                var (column, row) = ((id - 1) % CitiesPerRow + right, (id - 1) / CitiesPerRow + up);
                if (column is < 0 or >= CitiesPerRow || row >= RowCount)
                    continue;

                var bend = data.AddEventPoint().id;
                // The bend is halfway: between cities 1 and 2 it is at x = 5. Both halves of the
                // road get their own random value.
                data.SetPoint(bend, ((id - 1) % CitiesPerRow + right / 2f) * CityDistance, 0, ((id - 1) / CitiesPerRow + up / 2f) * CityDistance);
                data.AddLink(id, bend, random.Next(400, 900));
                // Turns column and row back into an ID: column 1 in row 1 is city 27.
                data.AddLink(bend, row * CitiesPerRow + column + 1, random.Next(400, 900));
            }

            // Gives each city 65,536 / 500 = 131 fog cells, spaced 500 apart, so no two cities
            // share one. City 7 gets 6, 506 and so on up to 65,006.
            data.GetCurSceneData()._fogDic.Add(id, new BigMap3DFogInfo
            {
                city_id = id, fog_id_array = [.. Enumerable.Range(0, FogTextureSize * FogTextureSize / CityCount).Select(i => i * CityCount + id - 1)],
            });
        }
    }

    private static void MeasurePaths()
    {
        var next = 0;
        Measure.ReportAtMost("Overview map: path between two of 500 cities", Measure.Nanoseconds(() =>
        {
            // One number encodes both cities. The step has no common factor with 250,000, so all
            // pairs come up before one repeats. The first is 7919, from city 16 to city 420.
            next = (next + 7919) % (CityCount * CityCount);
            BigMap3D.instance.GetCityPath(1 + next / CityCount, 1 + next % CityCount, null, out _, out _);
        }, 100) / 1e6, "ms", 0.2);
    }

    private static void MeasureDrag()
    {
        var frame = 0;
        Measure.ReportAtMost("Overview map: a frame while dragging", Measure.Nanoseconds(() =>
        {
            frame++;
            // Moves along a curve with x from 10 to 230 and z from 10 to 190, which stays inside
            // the bounds of the map. The position changes in each call.
            BigMap3D.instance.SetPos(new Vector3(120 + 110 * MathF.Sin(frame * 0.05f), 0, 100 + 90 * MathF.Cos(frame * 0.037f)));
            BigMap3D.instance.lateUpdate();
        }, 200) / 1e6, "ms", 1);
    }

    private static void MeasureFog()
    {
        var fog = FOBManager.instance;
        fog.BeginFOB();
        var state = 0;
        void Update()
        {
            // Cycles city 7 through the states 0, 1 and 2, so each update has a change to process.
            fog.SetCityState(7, state++ % 3, force: true);
            fog.Update();
        }

        Measure.ReportAtMost("Overview map: update the fog", Measure.Nanoseconds(Update, 20) / 1e6, "ms", 1);
        Measure.ReportAtMost("Overview map: allocated by the fog", Measure.AllocatedBytes(Update), "bytes", 0);
    }
}
