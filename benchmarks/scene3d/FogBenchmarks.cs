/*
 * Times the two halves of the fog of war by calling them directly: UpdateBuffer, the work of the
 * worker thread, and Update, the share of the main thread.
 */
using GameEngine.SceneNS;
using GameEngine.Utils;

namespace Bench.scene3d;

/// <summary>Fog of war with 100 revealers on 128 × 128 texels.</summary>
internal static class FogBenchmarks
{
    public static void Run()
    {
        using var engine = new Engine(new EngineOptions { Window = new HeadlessWindow() });
        new SceneObject("3DCamera").AddComponent<Camera>();
        CameraUtils.InitCamera();
        var fog = FOWManager.instance;
        // The fixed seed gives the same positions in each run, so results can be compared. The
        // upper bound is exclusive: coordinates are whole numbers from -120 to 119.
        var random = new Random(1);
        for (var i = 0; i < 100; i++)
        {
            var revealer = fog.CreateRevealer();
            (revealer.inner, revealer.outer, revealer.isActive) = (10, 15, true);
            revealer.pos = new Vector3(random.Next(-120, 120), 0, random.Next(-120, 120));
        }

        // The revealers are complete before the fog begins, so the first measured pass already
        // handles all 100.
        fog.BeginFOW();
        Measure.ReportAtMost("fog of war: a pass of the worker thread", Measure.Nanoseconds(fog.UpdateBuffer, 20) / 1e6, "ms", 0.6);
        Measure.ReportAtMost("fog of war: allocated by a pass", Measure.AllocatedBytes(fog.UpdateBuffer), "bytes", 0);

        // The average includes texture uploads, which follow each pass of the worker thread.
        Measure.ReportAtMost("fog of war: the main thread's update", Measure.Nanoseconds(fog.Update, 1000) / 1e6, "ms", 0.3);
    }
}
