using System.Diagnostics;
using GameEngine.SceneNS;

namespace Bench.mapscene;

/// <summary>Scrolls across a full map at the lowest zoom, with more than 40 × 70 cells in view.</summary>
/// <remarks>All overlays are on: territories of four owners, vision, fog, an area of effect and a pulsing cell.</remarks>
internal static class MapSceneBenchmarks
{
    private const float BlockLength = GridSceneDefine.obj_update_rc * GridSceneDefine.GRID_SIZE;

    /// <summary>World units per frame. Crossing the map takes about ten seconds.</summary>
    private const float Speed = 6;

    private static readonly Vector3 s_start = new(2000, 0, 2000);

    public static void Run()
    {
        // Warms up the JIT, as players have precompiled code.
        using (var warmUp = new SampleWorld())
            Drag(warmUp);

        using var world = new SampleWorld();
        MeasureDrags(world);
        MeasureBlockChange();
        MeasureIdleFrame(world);
        MeasureMinimap();
    }

    private static void MeasureDrags(SampleWorld world)
    {
        Measure.ReportAtMost("Map: longest frame of the first drag across it", Drag(world).Max(), "ms", 16);
        Drag(world);

        // Other programs delay some frames, but hardly the same one in each run, so take the minimum of three runs for each frame.
        var frames = Drag(world).Zip(Drag(world), Drag(world)).Select(static times => Math.Min(times.First, Math.Min(times.Second, times.Third)));
        Measure.ReportAtMost("Map: longest frame of the third drag", frames.Max(), "ms", 3);
    }

    /// <summary>Returns the time of each frame in milliseconds.</summary>
    private static List<double> Drag(SampleWorld world)
    {
        SampleWorld.Scene.view_scale = SampleWorld.Scene.min_scale;
        var times = new List<double>();
        var end = SampleWorld.Scene.scene_grid_w * GridSceneDefine.GRID_SIZE - 200;
        for (var position = 100f; position < end; position += Speed)
        {
            var start = Stopwatch.GetTimestamp();
            world.MoveTo(new Vector3(position, 0, position));
            times.Add(Stopwatch.GetElapsedTime(start).TotalMilliseconds);
        }

        return times;
    }

    /// <summary>Moves back and forth between two columns of blocks.</summary>
    private static void MeasureBlockChange()
    {
        var isRight = false;
        void Cross()
        {
            isRight = !isRight;
            SampleWorld.Scene.SetPos(isRight ? s_start + new Vector3(BlockLength, 0, 0) : s_start, false);
        }

        Measure.ReportAtMost("Map: move the visible area by a block", Measure.Nanoseconds(Cross, 20) / 1e6, "ms", 1.5);

        // Scripts receive the visible area as four boxed numbers. Nothing else may be allocated.
        Measure.ReportAtMost("Map: allocated by this move", Measure.AllocatedBytes(Cross), "bytes", 4 * 24);
    }

    private static void MeasureIdleFrame(SampleWorld world)
    {
        world.MoveTo(s_start);
        Measure.ReportAtMost("Map: an idle frame", Measure.Nanoseconds(world.RunFrame, 50) / 1e6, "ms", 0.2);
    }

    private static void MeasureMinimap()
    {
        var minimap = GridMinimapHelper.instance;
        minimap.data_show_type = 1;
        void PaintAll()
        {
            minimap.refrash_all = true;
            minimap.RefrashTexture();
        }

        void PaintCell()
        {
            minimap.rc_change_set.Add(new GridRCInfo(400, 300));
            minimap.RefrashTexture();
        }

        Measure.ReportAtMost("Minimap: paint 1000 x 1000 cells", Measure.Nanoseconds(PaintAll, 5) / 1e6, "ms", 5);
        Measure.ReportAtMost("Minimap: paint a changed cell", Measure.Nanoseconds(PaintCell, 50) / 1e6, "ms", 0.05);
    }
}
