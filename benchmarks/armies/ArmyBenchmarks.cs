/*
 * Measures the update of the army manager, apart from the rest of the frame. Run packs small
 * models, adds the armies and waits for their instanced renderers, then measures marching armies,
 * standing ones, and the replacement of single ones. All of these go through Step, which runs an
 * engine frame untimed and then times the manager's update. The manager is a singleton, so each
 * phase continues with the armies that the previous one left.
 */
using System.Diagnostics;
using GameEngine.CharaSLG;
using GameEngine.GameData;
using TestTools;

namespace Bench.armies;

/// <summary>Main thread time for 100 armies of 20 units, in two full instancing batches. Nothing is rendered.</summary>
internal static class ArmyBenchmarks
{
    private const int ArmyCount = 100;
    private const int UnitsPerArmy = 20;
    /// <summary>
    /// The armies alternate between the models, so each model has 50 armies with 1,000 figures.
    /// </summary>
    private const int ModelCount = 2;
    private const int TemplateId = 50;
    private const int FrameCount = 600;
    private const float FrameSeconds = 1 / 60f;

    private static CharaSLGForceMgr Manager => CharaSLGForceMgr.Instance;

    public static void Run()
    {
        using var game = new TestGame();
        // The version lists and the updater must be in place before the first frame, as the
        // bundles are loaded while frames run.
        SampleContent.SetEmptyVersionLists();
        new SceneObject("Steps").AddComponent<ResourceUpdater>();
        CreateModels(game.Engine.Folders.Package);
        for (var i = 0; i < ArmyCount; i++)
            AddArmy(i);
        // The condition also updates the manager, so the armies make progress while their bundles
        // load. Loading is done when the node has four children, two for each model.
        game.RunFramesUntil(() =>
        {
            Manager.update(FrameSeconds);
            return SceneObject.Find("UnitNodeRoot/UnitNode_Inst")!.Transform.ChildCount == 2 * ModelCount;
        });

        // The target is 10,000 units away on both axes, because an army that arrived during the
        // runs would no longer count as marching.
        foreach (var army in GetArmies())
            army.goToPosition(army.getPos() + new Vector3(10_000, 0, 10_000), null, null);
        // The action is a whole run of 600 frames, so at least one such run comes before the
        // measured one.
        Measure.WarmUp(() => RunFrames(game));
        var (average, longest, bytes) = RunFrames(game);
        Measure.ReportAtMost("armies: a frame with 2,000 marching figures", average, "ms", 0.5);
        Measure.ReportAtMost("armies: the longest of 600 frames with marching figures", longest, "ms", 1.5);
        Measure.ReportAtMost("armies: allocated by a frame with marching figures", bytes, "bytes", 0);

        foreach (var army in GetArmies())
            army.stopMove();
        Measure.WarmUp(() => RunFrames(game));
        Measure.ReportAtMost("armies: a frame with 2,000 standing figures", RunFrames(game).Average, "ms", 0.15);
        MeasureNewArmy(game);
    }

    /// <summary>
    /// The IDs are those from AddArmy, which start at 1. The query is lazy and looks up the armies
    /// anew in each loop.
    /// </summary>
    private static IEnumerable<CharaSLGForce> GetArmies() => Enumerable.Range(1, ArmyCount).Select(static uid => Manager.GetForce(uid)!);

    private static void AddArmy(int i)
    {
        // Index 37 becomes army 38 with model 2, at (140, 0, 60). CreateModels must have filled
        // the template first.
        var army = Manager.AddForce(i + 1, 1 + i % ModelCount, 0, TemplateId, false, true, false, true)!;
        army.setPos(new Vector3(i % 10 * 20, 0, i / 10 * 20), Vector3.UnitZ);
    }

    /// <summary>Removes an army and adds it again so that the next frame rebuilds its batch.</summary>
    private static void MeasureNewArmy(TestGame game)
    {
        var (adds, rebuilds) = (new List<double>(), new List<double>());
        Measure.WarmUp(() => Replace(0));
        // The warm-up has added its own times to both lists, and they would distort the medians.
        adds.Clear();
        rebuilds.Clear();
        for (var i = 0; i < ArmyCount; i++)
            Replace(i);

        Measure.ReportAtMost("armies: add an army of 20 figures", Measure.Median(adds), "ms", 0.1);
        Measure.ReportAtMost("armies: the next frame, which rebuilds a full batch", Measure.Median(rebuilds), "ms", 0.3);

        void Replace(int i)
        {
            Manager.RemoveForce(i + 1);
            // This frame handles the removal, so its cost is in neither result. The frame after
            // the addition is the one that counts as the rebuild.
            Step(game);
            var start = Stopwatch.GetTimestamp();
            AddArmy(i);
            adds.Add(Stopwatch.GetElapsedTime(start).TotalMilliseconds);
            rebuilds.Add(Step(game));
        }
    }

    /// <summary>
    /// Sums up 600 steps. The bytes are a total over all frames and are divided only at the end, so
    /// even a single allocation shows up as a fraction.
    /// </summary>
    private static (double Average, double Longest, double Bytes) RunFrames(TestGame game)
    {
        var (sum, longest, bytes) = (0.0, 0.0, 0L);
        for (var i = 0; i < FrameCount; i++)
        {
            var time = Step(game, ref bytes);
            sum += time;
            longest = Math.Max(longest, time);
        }

        return (sum / FrameCount, longest, bytes / (double)FrameCount);
    }

    private static double Step(TestGame game)
    {
        var bytes = 0L;
        return Step(game, ref bytes);
    }

    /// <summary>Runs a frame and returns the time of the armies' update in milliseconds.</summary>
    private static double Step(TestGame game, ref long bytes)
    {
        // The clock and the engine's frame advance before the measurement starts, so loading and
        // other components are not included.
        game.Time.Advance(FrameSeconds);
        game.Engine.RunFrame();
        var before = GC.GetAllocatedBytesForCurrentThread();
        var start = Stopwatch.GetTimestamp();
        Manager.update(FrameSeconds);
        var time = Stopwatch.GetElapsedTime(start).TotalMilliseconds;
        bytes += GC.GetAllocatedBytesForCurrentThread() - before;
        return time;
    }

    private static void CreateModels(string package)
    {
        var clips = CharaSLGAniDataMgr.instance;
        // Models count from 1, like those in AddArmy. Each clip lasts a second, 24 frames at 24
        // per second, and only "stand" and "walk" loop.
        for (var model = 1; model <= ModelCount; model++)
        {
            foreach (var name in (ReadOnlySpan<string>)["stand", "walk", "idle_pre", "idle_loop", "idle_end"])
                clips.SetData(model, name, new SLGAniData { name = name, frame = 24, fps = 24, is_loop = name is "stand" or "walk" });
            Pack(package, $"Model/Normal/{model}/{model}_inst");
        }

        Pack(package, "Model/Shadow/Yingzi_01_inst");
        // The clips were set by hand above, so these flags mark them as loaded.
        clips.loadcomplete = clips.start_load = true;
        CharaSLGUnitMgr.instance.Init();
        var template = CharaSLGForceDataMgr.instance.SetData(TemplateId, null);
        for (var form = 0; form < SLGForceData.FORM_COUNT; form++)
            template.InitPosByCount(UnitsPerArmy, form, Vector3.Zero, true);
    }

    /// <summary>
    /// Packs a single triangle with a plain material. The object is named after the last part of
    /// the path, such as "1_inst.object" for "Model/Normal/1/1_inst".
    /// </summary>
    private static void Pack(string package, string path) => SampleContent.Pack(
        package,
        path,
        ("body.obj", "v 0 0 0\nv 1 0 0\nv 0 1 0\nf 1 2 3\n"),
        ("plain.material", """{ "shader": "Unlit" }"""),
        (Path.GetFileName(path) + ".object", """{ "components": { "SLGUnitInstRenderer": { "mesh": "body", "material": "plain" } } }"""));
}
