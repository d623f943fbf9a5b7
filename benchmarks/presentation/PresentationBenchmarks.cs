/*
 * Measures reading stored stories and guides, stepping a timeline, and showing and updating
 * effects. The data and timeline tests build their own input, while the effect test also needs the
 * running TestGame and works on the shared effect manager and pool. Its order matters: the pooled
 * effect is measured before 200 others are added.
 */
using System.Text.Json;
using GameEngine.EffectNS;
using GameEngine.GameData;
using GameEngine.GuideNS;
using GameEngine.ResNS;
using GameEngine.StoryNS;
using TestTools;

namespace Bench.presentation;

/// <summary>Hundreds of effects, and long stories and guides, in an engine without rendering.</summary>
internal static class PresentationBenchmarks
{
    private const string SmokePath = "Effect/common/smoke.assetbundle";

    public static void Run()
    {
        using var game = new TestGame();
        MeasureData();
        MeasureTimeline();
        MeasureEffects(game);
    }

    private static void MeasureData()
    {
        var story = new StoryData { timeLineList = [new StoryTimeLineData()] };
        for (var i = 0; i < 2000; i++)
            story.timeLineList[0].node_list.Add(new StoryNodeData { start_time = i });
        var guide = new GuideData();
        for (var i = 0; i < 500; i++)
            guide.stepDic[i] = new GuideStepData { step_id = i, desc = "step", begin_commond_data = new() { step_param_list = [new()] } };
        Report<StoryData>("story of 2,000 nodes: read", story);
        Report<GuideData>("guide of 500 steps: read", guide);
    }

    /// <summary>
    /// Writes the record to memory once, then times reading it into a new instance, so neither disk
    /// access nor writing counts.
    /// </summary>
    private static void Report<T>(string name, T record) where T : IStoredRecord, new()
    {
        using var stream = new MemoryStream();
        using var writer = new BinaryWriter(stream);
        record.Write(writer);
        // BinaryWriter passes its data straight to the stream, so the array is complete without a
        // flush.
        var bytes = stream.ToArray();
        Measure.ReportAtMost(name, Measure.Nanoseconds(() => new T().Read(new DataReader(bytes)), 5) / 1e6, "ms", 4);
    }

    private static void MeasureTimeline()
    {
        var settings = JsonSerializer.SerializeToElement(new { func = "Say" });
        // The clips start at 10, 11 and so on up to 59, and each lasts one unit.
        var mixer = new StoryLuaMixerBehaviour(
            [.. Enumerable.Range(10, 50).Select(start => new StoryLuaBehaviour(new TimelineClip(start, start + 1, settings)))]);
        // Both times lie before the first clip, so this measures what a frame costs for clips that
        // aren't playing.
        void Step() => mixer.Process(new TimelineFrame(1, 1.016, IsSeek: false, IsPreview: false));
        Measure.ReportAtMost("timeline of 50 clips: a frame", Measure.Nanoseconds(Step, 1000) / 1e6, "ms", 0.01);
        Measure.ReportAtMost("timeline of 50 clips: allocated", Measure.AllocatedBytes(Step), "bytes", 0);
    }

    private static void MeasureEffects(TestGame game)
    {
        var asset = new SceneObject("smoke");
        // Four child renderers give the effect a small hierarchy to switch on and off.
        for (var i = 0; i < 4; i++)
        {
            var child = new SceneObject("child");
            child.Transform.SetParent(asset.Transform);
            child.AddComponent<MeshRenderer>();
        }

        var effects = EffectMgr.instance;
        var pool = EffectObjPool.Instance;
        // Puts a finished instance in the pool, so that the measured calls take it from there and
        // don't load a bundle.
        pool.pushToPool(SmokePath, EffectInstance.Create(new ResItem(), asset), pool.Now);
        Measure.ReportAtMost("effects: show one with four renderers from the pool, and return it", Measure.Nanoseconds(() =>
        {
            // The removal and the update after it return the instance, so the next repetition
            // finds it in the pool again.
            effects.RemoveEffect(effects.AddEffect(EFF_MGR_TYPE.Common, EffectResType.Common, "smoke")!);
            effects.update(0);
        }, 100) / 1000, "µs", 10);

        for (var i = 0; i < 200; i++)
            effects.AddEffect(EFF_MGR_TYPE.Common, EffectResType.Common, "");
        // Lets the new effects get through their first frames, so that start-up work isn't part of
        // the measurement.
        game.RunFrames(10);
        // A zero time step keeps the effects at the same age, so each repetition does the same
        // work.
        Measure.ReportAtMost("effects: a frame with 200", Measure.Nanoseconds(() => effects.update(0), 100) / 1e6, "ms", 0.05);
        Measure.ReportAtMost("effects: allocated in this frame", Measure.AllocatedBytes(() => effects.update(0)), "bytes", 0);
    }
}
