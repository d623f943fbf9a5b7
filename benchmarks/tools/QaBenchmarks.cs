/*
 * Measures the test driver on a scene of 2,000 labels: dumping the UI tree as JSON, taking a
 * screenshot, and stepping the server without a connection. Run builds the scene once, and the
 * three measurements share it and the engine.
 */
using System.Text;
using Test;

namespace Bench.tools;

/// <summary>The cost of the server for automated tests.</summary>
internal static class QaBenchmarks
{
    private const int ElementCount = 2000;

    public static void Run()
    {
        using var engine = new Engine(new EngineOptions());
        var root = new SceneObject("UIRoot").AddComponent<UIRect>();
        new SceneObject("UICamera").AddComponent<Camera>().Transform.SetParent(root);
        for (var i = 0; i < ElementCount; i++)
        {
            var element = new SceneObject($"Element {i}").AddComponent<UIRect>();
            element.SetParent(root, false);
            element.SceneObject.AddComponent<Text>().Content = $"Text {i}";
        }

        // Handles the newly created elements before the first measurement starts.
        engine.RunFrame();
        Measure.ReportAtMost("test driver: list 2,000 UI elements", Measure.Nanoseconds(Dump, 5) / 1e6, "ms", 10);

        var server = new SceneObject("Qa").AddComponent<QaManager>();
        Measure.ReportAtMost("test driver: screenshot of 1280 x 720",
            Measure.Nanoseconds(() => server.TakeScreenshot(), 5) / 1e6, "ms", 30);
        Measure.ReportAtMost("test driver: a frame without a connection", Measure.Nanoseconds(() => ((IStep)server).Step(default), 1000), "ns", 100);
    }

    /// <summary>
    /// Starts with an empty StringBuilder on each call, so the time covers walking the tree,
    /// writing the JSON and growing the buffer.
    /// </summary>
    private static void Dump() => JsonValues.Write(new StringBuilder(), UITree.Dump(onlyVisible: true));
}
