/*
 * Times two ways of building the same tree of 100 objects and reports the ratio and the absolute
 * time. Run parses the JSON into a template once, outside the measurement, and CreateMany wraps
 * each way in an action of the same shape. GetScreenJson and CreateScreen have to describe the
 * same tree, so a change to one needs the same change in the other, or the ratio compares
 * different work.
 */
using System.Text.Json;

namespace Bench.Bundles;

/// <summary>Compares instantiating a screen of 100 objects from a template with creating the same screen in code.</summary>
internal static class TemplateBenchmarks
{
    /// <summary>
    /// Each row is three objects (row, icon, text), so with the root a screen has 33 × 3 + 1 = 100.
    /// </summary>
    private const int RowCount = 33;
    private const int ScreenCount = 50;

    public static void Run()
    {
        using var engine = new Engine(new EngineOptions());
        var template = new TemplateReader(new NoAssets(), "screen").Read(JsonElement.Parse(GetScreenJson()))[0];

        var copy = CreateMany(engine, () => template.Instantiate());
        var create = CreateMany(engine, CreateScreen);
        Measure.ReportAtMost("Instantiate a template of 100 objects, compared with creating them in code", Measure.Ratio(copy, create, 20), "times", 2);
        // One run of the action covers 50 screens, hence the division by ScreenCount. The 1000
        // turns nanoseconds into microseconds.
        Measure.ReportAtMost("Instantiate a template of 100 objects", Measure.Nanoseconds(copy, 20) / ScreenCount / 1000, "µs", 200);
    }

    /// <summary>Returns an action that creates and destroys many screens, then runs a frame.</summary>
    private static Action CreateMany(Engine engine, Func<SceneObject> create) => () =>
    {
        for (var i = 0; i < ScreenCount; i++)
            create().DestroyNow();
        // The frame is part of the timed action, so any work that creation or destruction leaves
        // for it is counted.
        engine.RunFrame();
    };

    private static string GetScreenJson()
    {
        var row = """
            {
              "name": "row",
              "children": [
                { "name": "icon", "components": { "Transform": { "localPosition": [1, 2, 0] }, "Camera": { "fieldOfView": 50, "enabled": false } } },
                { "name": "text", "components": { "Transform": { "localPosition": [5, 2, 0] }, "AssetList": {} } }
              ]
            }
            """;
        // With two dollar signs, single braces are plain JSON and only double braces insert a
        // value.
        return $$"""{ "children": [{{string.Join(",", Enumerable.Repeat(row, RowCount))}}] }""";
    }

    private static SceneObject CreateScreen()
    {
        var screen = new SceneObject("screen");
        for (var i = 0; i < RowCount; i++)
        {
            var row = Add("row", screen, default);
            var camera = Add("icon", row, new Vector3(1, 2, 0)).AddComponent<Camera>();
            camera.FieldOfView = 50;
            camera.Enabled = false;
            Add("text", row, new Vector3(5, 2, 0)).AddComponent<AssetList>();
        }

        return screen;
    }

    private static SceneObject Add(string name, SceneObject parent, Vector3 position)
    {
        var sceneObject = new SceneObject(name);
        sceneObject.Transform.SetParent(parent.Transform, keepWorldPosition: false);
        sceneObject.Transform.LocalPosition = position;
        return sceneObject;
    }

    private sealed class NoAssets : IAssetFinder
    {
        public EngineObject? Find(string name, Type type) => null;

        /// <summary>
        /// Stops the benchmark on a template error, rather than timing an incomplete screen.
        /// </summary>
        public void Report(ContentException error) => throw error;
    }
}
