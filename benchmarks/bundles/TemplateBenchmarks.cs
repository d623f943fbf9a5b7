using System.Text.Json;

namespace Bench.Bundles;

/// <summary>Compares instantiating a screen of 100 objects from a template with creating the same screen by code.</summary>
public static class TemplateBenchmarks
{
    private const int RowCount = 33;
    private const int ScreenCount = 50;

    public static void Run()
    {
        using var engine = new Engine(new EngineOptions());
        var template = new TemplateReader(new NoAssets(), "screen").Read(JsonElement.Parse(WriteScreen()))[0];

        var copy = Show(engine, () => template.Instantiate());
        Measure.ReportAtMost("Copy a template of 100 objects, against making it by code", Measure.Ratio(copy, Show(engine, CreateScreen), 20), "times", 2);
        Measure.ReportAtMost("Copy a template of 100 objects", Measure.Nanoseconds(copy, 20) / ScreenCount / 1000, "µs", 200);
    }

    /// <summary>Creates and destroys many screens, then runs a frame.</summary>
    private static Action Show(Engine engine, Func<SceneObject> make) => () =>
    {
        for (var i = 0; i < ScreenCount; i++)
            make().DestroyNow();
        engine.RunFrame();
    };

    private static string WriteScreen()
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

    private static SceneObject Add(string name, SceneObject parent, Vector3 place)
    {
        var made = new SceneObject(name);
        made.Transform.SetParent(parent.Transform, keepWorldPlace: false);
        made.Transform.LocalPosition = place;
        return made;
    }

    private sealed class NoAssets : IAssetFinder
    {
        public EngineObject? Find(string name, Type type) => null;

        public void Report(ContentException mistake) => throw mistake;
    }
}
