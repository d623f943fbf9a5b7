/*
 * Draws lines between random cells and measures how long it takes to clip them when the visible
 * area changes. Each line belongs to a boss army that stands at its start. The time of an
 * otherwise idle frame is measured first and then subtracted.
 */
using GameEngine.CharaSLG;
using GameEngine.SceneNS;

namespace Bench.armies;

/// <summary>The march lines of 200 armies. The visible area moves in each frame, so all lines are clipped again.</summary>
internal static class LineBenchmarks
{
    private const int MarchCount = 200;
    private const int MapSize = 200;

    public static void Run()
    {
        using var world = new ArmyWorld();
        // The fixed seed gives the same lines in each run, so results can be compared.
        var (lines, random) = (MarchPathLineHelper.instance, new Random(3));
        for (var march = 1; march <= MarchCount; march++)
        {
            var (start, end) = (GetRandomCell(random), GetRandomCell(random));
            CharaSLGForceMgr.Instance.AddBossForce(march, ArmyWorld.BossId, 0, 0)!.setPos(HexCoordinates.RCIndexToWorld(start), Vector3.UnitZ);
            lines.AddSolidLine(start, end, march, march % 4);
        }

        var idle = Measure.Nanoseconds(world.RunFrame, 50);
        var first = 50;
        void Move()
        {
            // The visible area moves in blocks of ten cells.
            first = first == 50 ? 60 : 50;
            // Alternates between the areas that start at 50 and 60, so no call repeats the
            // previous area and each one has lines to clip.
            lines.UpdateRenderView(first, first, first + 80, first + 100);
            lines.ReDrawAllSolidLine();
            world.RunFrame();
        }

        Measure.ReportAtMost("March lines: clip 200 after the visible area has moved", (Measure.Nanoseconds(Move, 50) - idle) / 1e6, "ms", 0.5);
        Measure.ReportAtMost("March lines: allocated by clipping them", Measure.AllocatedBytes(Move), "bytes", 0);
    }

    private static int GetRandomCell(Random random) => GridSceneDefine.GetDataIDByRC(random.Next(MapSize), random.Next(MapSize));
}
