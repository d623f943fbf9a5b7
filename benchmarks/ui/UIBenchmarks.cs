/*
 * Measures the UI without scripts in four scenes: an idle screen, overlapping images of which one
 * moves, rows whose texts change, and repeated layout of an unchanged text. The first three build
 * a canvas in the shared engine and destroy it at the end, so that no scene slows down the next.
 * The last one uses TextGenerator directly and needs no canvas. Texts come from CreateText, which
 * derives them from a number.
 */
namespace Bench.UI;

/// <summary>Main thread time for canvases with thousands of elements, and for text layout.</summary>
internal static class UIBenchmarks
{
    /// <summary>
    /// TextBenchmarks also draws its words from these characters.
    /// </summary>
    public const string Characters = "天地玄黄宇宙洪荒日月盈昃辰宿列张寒来暑往秋收冬藏闰余成岁律吕调阳abcdefghijklmnop";

    private const int ElementCount = 2000;
    private const int RowCount = 50;
    private const int CharactersPerRow = 40;

    /// <summary>
    /// Continues from call to call, so each frame takes the next 50 of the 4,000 texts. They repeat
    /// after 80 frames.
    /// </summary>
    private static int s_textIndex;

    public static void Run()
    {
        using var engine = new Engine(new EngineOptions());
        MeasureIdleScreen(engine);
        MeasureOverlap(engine);
        MeasureChat(engine);
        MeasureCache();
    }

    private static void MeasureIdleScreen(Engine engine)
    {
        var root = AddCanvas();
        for (var i = 0; i < ElementCount; i++)
        {
            // The steps of 25 and 17 leave a gap of one unit between elements of 24 x 16, so none
            // overlap. Element 120 is in column 20, row 2, at (500, 34).
            var position = new Vector2(i % 50 * 25, i / 50 * 17);
            if (i % 2 == 0)
                Add<Image>(root, position);
            else
                Add<Text>(root, position).Content = $"{i}";
        }

        // Lays out and draws the new elements once, so that only idle frames are measured.
        engine.RunFrame();
        Measure.ReportAtMost("2,000 idle elements", Measure.Nanoseconds(engine.RunFrame, 100) / 1e6, "ms per frame", 0.3);
        Measure.ReportAtMost("2,000 idle elements: allocated", Measure.AllocatedBytes(engine.RunFrame), "bytes per frame", 0);
        root.SceneObject.DestroyNow();
    }

    /// <summary>Images that nearly all overlap. The lowest one moves.</summary>
    private static void MeasureOverlap(Engine engine)
    {
        var root = AddCanvas();
        var random = new Random(1);
        var texture = new Texture2D(8, 8);
        UIRect? lowest = null;
        for (var i = 0; i < ElementCount; i++)
        {
            var image = Add<RawImage>(root, new Vector2(random.Next(600), random.Next(300)));
            // One image in three has the texture and the others have none, so neighbors in the
            // drawing order often differ and can't all be merged simply.
            image.Texture = i % 3 == 0 ? texture : null;
            image.UIRect.SizeDelta = new Vector2(300, 300);
            // Keeps the first image, which lies below those added later.
            lowest ??= image.UIRect;
        }

        engine.RunFrame();
        Measure.ReportAtMost("2,000 overlapping elements, one moves", Measure.Nanoseconds(() =>
        {
            lowest!.AnchoredPosition += Vector2.UnitX;
            engine.UI.UpdateCanvases();
        }, 10) / 1e6, "ms per frame", 5);
        root.SceneObject.DestroyNow();
    }

    private static void MeasureChat(Engine engine)
    {
        var root = AddCanvas();
        var rows = Enumerable.Range(0, RowCount).Select(i => Add<Text>(root, new Vector2(0, i * 14))).ToArray();
        // Created in advance, so that the frames contain no time for generating text.
        var texts = Enumerable.Range(0, 4000).Select(CreateText).ToArray();
        foreach (var row in rows)
            row.UIRect.SetSize(0, 800);

        Measure.ReportAtMost("50 new texts of 40 characters", Measure.Nanoseconds(RunFrame, 5) / 1e6, "ms per frame", 4);
        root.SceneObject.DestroyNow();

        void RunFrame()
        {
            foreach (var row in rows)
                row.Content = texts[s_textIndex++ % texts.Length];
            engine.UI.UpdateCanvases();
        }
    }

    private static void MeasureCache()
    {
        var generator = new TextGenerator();
        var cached = new TextGenerator();
        var settings = new TextSettings { Extents = new Vector2(600, 0) };
        // Joins 250 texts of 40 characters to 10,000. Text i uses the numbers from i * 250 to i *
        // 250 + 249, so no number occurs twice.
        var texts = Enumerable.Range(0, 40).Select(i => string.Concat(Enumerable.Range(i * 250, 250).Select(CreateText))).ToArray();
        var callCount = 0;

        // Each text is different, so no call hits the cache.
        generator.LayOut(CreateText(0), settings);
        // The appended count keeps texts different after the 40 have been used up: the first call
        // lays out texts[0] + "1", the 41st texts[0] + "41".
        var first = Measure.Nanoseconds(() => generator.LayOut(texts[callCount++ % texts.Length] + callCount, settings), 1, 31);
        // A separate string with equal characters, so comparing references isn't enough to
        // recognize it.
        var copy = new string(texts[0]);
        var second = Measure.Nanoseconds(() =>
        {
            // Makes the generator give up its own result, so that the call below can't simply
            // return early.
            cached.Invalidate();
            cached.LayOut(copy, settings);
        }, 100);
        // For example, 1 ms for a new text and 15 µs for the repeated one give 1.5 %.
        Measure.ReportAtMost("lay out 10,000 unchanged characters again", second / first * 100, "% of the first time", 2);
    }

    /// <summary>
    /// The number is the seed, so equal numbers give equal texts. The generator is passed as state,
    /// which lets the lambda be static.
    /// </summary>
    private static string CreateText(int number)
    {
        var random = new Random(number);
        return string.Create(CharactersPerRow, random, static (text, random) =>
        {
            foreach (ref var character in text)
                character = Characters[random.Next(Characters.Length)];
        });
    }

    private static UIRect AddCanvas()
    {
        var canvas = new SceneObject("Canvas").AddComponent<Canvas>();
        canvas.AddComponent<CanvasRaycaster>();
        return canvas.UIRect;
    }

    private static T Add<T>(UIRect parent, Vector2 position) where T : Component, new()
    {
        var rect = new SceneObject("element").AddComponent<UIRect>();
        rect.SetParent(parent, keepWorldPosition: false);
        rect.Stretch(default, default, position, position + new Vector2(24, 16));
        return rect.AddComponent<T>();
    }
}
