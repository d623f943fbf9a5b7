/*
 * Drives the runner in Program, which takes its group names from this table, without repeats and
 * in the order of their first entry. With no argument, a child process is started for each group,
 * and one that fails ends the run. With a group name, the entries of that group run one after
 * another in the same process.
 */
namespace Bench;

/// <summary>All benchmarks with their group, which is the name of their top-level folder.</summary>
internal static class Benchmarks
{
    /// <summary>
    /// Entries that share a group also share a process, and run in the order they have here. For
    /// example, "./bench animation" runs AnimationBenchmarks and then FigureBenchmarks. The name
    /// "showcase" can't be used as a group, because Program handles that argument before it looks
    /// at the table.
    /// </summary>
    public static readonly (string Group, Action Run)[] All =
    [
        ("scene", SceneBenchmarks.Run),
        ("rendering", RenderingBenchmarks.Run),
        ("navmesh", NavMeshes.NavMeshBenchmarks.Run),
        ("animation", Animation.AnimationBenchmarks.Run),
        ("animation", Animation.FigureBenchmarks.Run),
        ("particles", Particles.ParticleBenchmarks.Run),
        ("sound", Sound.SoundBenchmarks.Run),
        ("ui", UI.UIBenchmarks.Run),
        ("ui", UI.ListBenchmarks.Run),
        ("ui", UI.MotionBenchmarks.Run),
        ("ui", UI.BatchBenchmarks.Run),
        ("ui", UI.BlurBenchmarks.Run),
        ("ui", UI.Texts.TextBenchmarks.Run),
        ("bundles", Bundles.TemplateBenchmarks.Run),
        ("core", core.CoreBenchmarks.Run),
        ("lua", LuaCalls.LuaBenchmarks.Run),
        ("mapdata", mapdata.MapDataBenchmarks.Run),
        ("mapdata", mapdata.EditorFileBenchmarks.Run),
        ("resources", Resources.ResourceBenchmarks.Run),
        ("scene3d", scene3d.FogBenchmarks.Run),
        ("hexgrid", hexgrid.HexGridBenchmarks.Run),
        ("mapscene", mapscene.MapSceneBenchmarks.Run),
        ("mapscene", mapscene.FrameBenchmarks.Run),
        ("armies", armies.ArmyBenchmarks.Run),
        ("armies", armies.LineBenchmarks.Run),
        ("armies", armies.BossBenchmarks.Run),
        ("presentation", presentation.PresentationBenchmarks.Run),
        ("bigmap", bigmap.BigMapBenchmarks.Run),
        ("boot", boot.BootBenchmarks.Run),
        ("net", Net.ReceiveBenchmark.Run),
        ("net", Net.EchoBenchmark.Run),
        ("wordfilter", WordFilterBenchmarks.Run),
        ("tools", tools.QaBenchmarks.Run),
        ("tools", tools.GeneratorBenchmarks.Run),
    ];
}
