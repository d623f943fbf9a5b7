using GameEngine.CharaSLG;
using GameEngine.SceneNS;

namespace Bench.armies;

/// <summary>The march lines of 200 armies. The visible area moves in each frame, so all lines are clipped again.</summary>
public static class LineBenchmarks
{
    private const int MarchCount = 200;
    private const int MapSize = 200;

    public static void Run()
    {
        using var world = new ArmyWorld();
        var (lines, random) = (MarchPathLineHelper.instance, new Random(3));
        for (var march = 1; march <= MarchCount; march++)
        {
            var (start, end) = (random.Next(MapSize) * 3000 + random.Next(MapSize), random.Next(MapSize) * 3000 + random.Next(MapSize));
            CharaSLGForceMgr.Instance.AddBossForce(march, ArmyWorld.BossId, 0, 0)!.setPos(HexCoordinates.RCIndexToWorld(start), Vector3.UnitZ);
            lines.AddSolidLine(start, end, march, march % 4);
        }

        var rest = Measure.Nanoseconds(world.RunFrame, 50);
        var place = 50;
        void Move()
        {
            // The visible area moves in blocks of ten cells.
            place = place == 50 ? 60 : 50;
            lines.UpdateRenderView(place, place, place + 80, place + 100);
            lines.ReDrawAllSolidLine();
            world.RunFrame();
        }

        Measure.ReportAtMost("March lines: a frame with 200 while the window moves", (Measure.Nanoseconds(Move, 50) - rest) / 1e6, "ms", 0.5);
        Measure.ReportAtMost("March lines: memory for that frame", Measure.AllocatedBytes(Move), "bytes", 0);
    }
}
