using GameEngine.CharaSLG;

namespace Bench.armies;

/// <summary>Updates 20 walking bosses. This doesn't include animation and rendering.</summary>
public static class BossBenchmarks
{
    private const int Bosses = 20;
    private const float FrameTime = 1 / 60f;

    public static void Run()
    {
        using var world = new ArmyWorld();
        for (var i = 1; i <= Bosses; i++)
            CharaSLGForceMgr.Instance.AddBossForce(i, ArmyWorld.Boss, 0, 0)!.goToPosition(new Vector3(1e6f, 0, i), null, null);
        for (var frame = 0; frame < 200; frame++)
        {
            CharaSLGForceMgr.Instance.update(FrameTime);
            world.RunFrame();
        }

        static void Step() => CharaSLGForceMgr.Instance.update(FrameTime);
        Measure.ReportAtMost("Bosses: steps of 20 that walk", Measure.Nanoseconds(Step, 100) / 1e6, "ms", 0.1);
        Measure.ReportAtMost("Bosses: memory for their steps", Measure.AllocatedBytes(Step), "bytes", 0);
    }
}
