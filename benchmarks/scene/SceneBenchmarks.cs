/*
 * Measures the engine's frame time with many scene objects, and the cost of hiding and showing a
 * window with many children. Run calls MeasureHiding first, which destroys its own objects, so
 * that they do not count in the frame times. The idle objects stay in the scene while the stepping
 * ones are added, so the later frames run with 20,000 objects.
 */
using System.Collections;

namespace Bench;

/// <summary>Thousands of objects that do nothing, or are hidden and shown.</summary>
internal static class SceneBenchmarks
{
    private const int ObjectCount = 10_000;

    public static void Run()
    {
        using var engine = new Engine(new EngineOptions());
        MeasureHiding();
        for (var i = 0; i < ObjectCount; i++)
            new SceneObject("idle");
        var idle = Measure.Nanoseconds(engine.RunFrame, 100);

        for (var i = 0; i < ObjectCount; i++)
            new SceneObject("stepping").AddComponent<EmptyStep>();
        var stepping = Measure.Nanoseconds(engine.RunFrame, 100);

        Measure.ReportAtMost("frame with 10,000 empty steps", stepping / 1e6, "ms", 0.3);
        Measure.ReportAtMost("frame with 10,000 empty steps: allocated", Measure.AllocatedBytes(engine.RunFrame), "bytes", 0);
        Measure.ReportAtMost("frame with 10,000 objects without steps", idle / 1e6, "ms", 0.01);
    }

    /// <summary>Hidden objects stop their own coroutines, without a search through all.</summary>
    private static void MeasureHiding()
    {
        var owner = new SceneObject("owner").AddComponent<EmptyStep>();
        // These coroutines belong to an object outside the window. Hiding the window must not
        // touch them, so they only cost time if the engine searches through all coroutines.
        for (var i = 0; i < 500; i++)
            owner.StartCoroutine(WaitForever());
        var window = new SceneObject("window");
        for (var i = 0; i < 1000; i++)
            new SceneObject("child").Transform.SetParent(window.Transform);

        var time = Measure.Nanoseconds(() =>
        {
            // Each repetition ends with the window active, so the next one really hides it again.
            window.SetActive(false);
            window.SetActive(true);
        }, 10);
        Measure.ReportAtMost("hide and show 1,000 objects beside 500 coroutines", time / 1e6, "ms", 0.3);
        owner.SceneObject.DestroyNow();
        window.DestroyNow();
    }

    private static IEnumerator WaitForever()
    {
        while (true)
            yield return null;
    }

    private sealed class EmptyStep : Component, IStep
    {
        public void Step(in FrameTime time)
        {
        }
    }
}
