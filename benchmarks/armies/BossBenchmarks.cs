/*
 * Sends 20 bosses towards a point a million units away, then measures only the manager's update,
 * without the engine's frames.
 */
using GameEngine.CharaSLG;

namespace Bench.armies;

/// <summary>Updates 20 walking bosses. This doesn't include animation and rendering.</summary>
internal static class BossBenchmarks
{
    private const int BossCount = 20;
    private const float FrameSeconds = 1 / 60f;

    public static void Run()
    {
        using var world = new ArmyWorld();
        for (var i = 1; i <= BossCount; i++)
            CharaSLGForceMgr.Instance.AddBossForce(i, ArmyWorld.BossId, 0, 0)!.goToPosition(new Vector3(1e6f, 0, i), null, null);
        // Runs 200 frames, about 3.3 seconds of game time, so that loading and the start of
        // walking are over before the measurement.
        for (var frame = 0; frame < 200; frame++)
        {
            CharaSLGForceMgr.Instance.update(FrameSeconds);
            world.RunFrame();
        }

        static void Update() => CharaSLGForceMgr.Instance.update(FrameSeconds);
        Measure.ReportAtMost("Bosses: update 20 that walk", Measure.Nanoseconds(Update, 100) / 1e6, "ms", 0.1);
        Measure.ReportAtMost("Bosses: allocated by this update", Measure.AllocatedBytes(Update), "bytes", 0);
    }
}
