namespace Bench;

/// <summary>Frame times with thousands of objects that do nothing.</summary>
internal static class SceneBenchmarks
{
    private const int ObjectCount = 10_000;

    public static void Run()
    {
        using var engine = new Engine(new EngineOptions());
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

    private sealed class EmptyStep : Component, IStep
    {
        public void Step(in FrameTime time)
        {
        }
    }
}
