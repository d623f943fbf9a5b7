/*
 * Measures a UI update in which one image of an ITBatch changes its color, in time and in
 * allocated memory. Run points the engine's folders at a temporary folder, LoadAtlas packs a
 * one-sprite atlas there and waits for it, and only then does MeasureChange fill the batch and
 * change it repeatedly.
 */
using GameEngine.ResNS;
using GameEngine.Utils;
using Plugins.Utils;

namespace Bench.UI;

/// <summary>Many small images and labels in one mesh, one of which changes.</summary>
internal static class BatchBenchmarks
{
    private const int ElementCount = 200;
    private const string AtlasPath = "Data/ITBatch/TopUI_Prefab";

    public static void Run()
    {
        var folder = Directory.CreateTempSubdirectory("bench").FullName;
        // The block disposes the engine before the folder it uses is deleted.
        using (var engine = new Engine(new EngineOptions { Folders = new AppFolders(folder, folder, folder) }))
        {
            LoadAtlas(engine);
            MeasureChange(engine);
        }

        Directory.Delete(folder, recursive: true);
    }

    private static void MeasureChange(Engine engine)
    {
        ScreenResizeHelper.Update();
        var screen = new SceneObject("Canvas").AddComponent<Canvas>().UIRect;
        var batch = Add<ITBatch>(screen, 0);
        // The name matches the frame coin.png in the packed atlas.
        var coin = new Sprite(new Texture2D(8, 8), new Rect(0, 0, 8, 8), Vector2.Zero) { Name = "coin" };
        var images = new List<Image>();
        // Each round adds an image at i and a label at i + 1, so 200 elements are 100 of each.
        for (var i = 0; i < ElementCount; i += 2)
        {
            images.Add(Add<Image>(screen, i));
            images[^1].Sprite = coin;
            batch.AddImage(images[^1]);
            var text = Add<Text>(screen, i + 1);
            text.Content = $"{i * 1000}";
            batch.AddText(text);
        }

        // The first build of the whole batch happens here, outside the measurements.
        Change();
        Measure.ReportAtMost("200 batched elements, one changes", Measure.Nanoseconds(Change, 50) / 1e6, "ms", 0.2);
        Measure.ReportAtMost("200 batched elements, one changes: allocated", Measure.AllocatedBytes(Change), "bytes", 0);

        void Change()
        {
            // Alpha alternates, for example 1, 0.5, 1, so each call brings a real change however
            // often it is repeated.
            images[0].Color = images[0].Color with { a = 1.5f - images[0].Color.a };
            batch.Rebuild();
            engine.UI.UpdateCanvases();
        }
    }

    private static void LoadAtlas(Engine engine)
    {
        SampleContent.Pack(
            engine.Folders.Package,
            AtlasPath,
            ("sheet.png", new Texture2D(8, 8).EncodePng()),
            ("frames.txt", """
                { "meta": { "size": { "w": 8, "h": 8 } },
                  "frames": { "coin.png": { "frame": { "x": 0, "y": 0, "w": 8, "h": 8 }, "rotated": false } } }
                """),
            ("TopUI_Prefab.object", """{ "components": { "AssetList": { "list": ["sheet", "frames"] } } }"""));
        SampleContent.SetEmptyVersionLists();
        BatchAtlas.Instance.LoadAtlas();
        // Loading advances through the updates in the loop. It gives up after 1,000 rounds instead
        // of waiting forever.
        for (var frame = 0; frame < 1000 && !BatchAtlas.Instance.IsLoaded; frame++)
        {
            Thread.Sleep(1);
            TimeHelper.Update();
            ResManager.Instance.Update();
            engine.RunFrame();
        }
    }

    private static T Add<T>(UIRect parent, int index) where T : Component, new()
    {
        var rect = new SceneObject("element").AddComponent<UIRect>();
        rect.SetParent(parent, keepWorldPosition: false);
        // Places 20 elements per row, 50 units apart: index 45 is column 5, row 2, at (-250,
        // -150). With a size of 40 x 20, neighbors don't touch.
        rect.AnchoredPosition = new Vector2(index % 20 * 50 - 500, index / 20 * 50 - 250);
        rect.SizeDelta = new Vector2(40, 20);
        return rect.AddComponent<T>();
    }
}
