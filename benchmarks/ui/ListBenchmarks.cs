/*
 * Measures a LoopVerticalScrollRect with 10,000 entries while it scrolls and while it is idle.
 * AddList builds the view, its content and one entry with an icon and texts; Run then sets the
 * entry count and runs a frame before it measures. The local function Scroll moves the content by
 * a fixed step and runs a whole frame, so the figures include layout and canvas updates.
 */
namespace Bench.UI;

/// <summary>Main thread time for scrolling a long list, without the scripts that fill its entries.</summary>
internal static class ListBenchmarks
{
    private const int EntryCount = 10_000;
    private const float EntryHeight = 64;

    /// <summary>Pixels per frame.</summary>
    private const float Speed = 16;

    public static void Run()
    {
        using var engine = new Engine(new EngineOptions());
        var canvas = new SceneObject("Canvas").AddComponent<Canvas>();
        canvas.AddComponent<CanvasRaycaster>();
        var list = AddList(canvas.UIRect);
        list.SetDataCount(EntryCount, 1);
        engine.RunFrame();

        Measure.ReportAtMost("scroll a list of 10,000", Measure.Nanoseconds(Scroll, 100) / 1e6, "ms per frame", 0.15);
        // An entry passes in 64 / 16 = 4 frames, so 10 bytes per frame would count as 40 bytes per
        // entry.
        Measure.ReportAtMost("scroll a list of 10,000: allocated", Measure.AllocatedBytes(Scroll, 400) * EntryHeight / Speed, "bytes per entry", 48);
        Measure.ReportAtMost("idle list of 10,000", Measure.Nanoseconds(engine.RunFrame, 100) / 1e6, "ms per frame", 0.02);

        void Scroll()
        {
            // Jumps back to the first entry at the end, so any number of calls keeps scrolling.
            if (list.IsShowEnd())
                list.RefillCells(0);
            list.content!.AnchoredPosition += new Vector2(0, Speed);
            engine.RunFrame();
        }
    }

    private static LoopVerticalScrollRect AddList(UIRect screen)
    {
        // A height of 424 shows 424 / 64 = 6.6 entries, which means seven or eight are at least
        // partly visible.
        var view = Add(screen, "List", Vector2.Zero, Vector2.Zero, Vector2.Zero, new Vector2(500, 424));
        // Stays inactive until the list has its content and direction, so that it doesn't start
        // half configured.
        view.SceneObject.SetActive(false);
        view.AddComponent<Mask>();
        // Anchored to the top edge over the full width. With the pivot at the top as well, the
        // content grows downwards when the fitter sets its height.
        var content = Add(view, "Content", new Vector2(0, 1), Vector2.One, Vector2.Zero, Vector2.Zero);
        content.Pivot = new Vector2(0.5f, 1);
        content.AddComponent<VerticalLayoutGroup>();
        content.AddComponent<ContentSizeFitter>().VerticalFit = FitMode.PreferredSize;

        var entry = Add(content, "Entry", Vector2.Zero, Vector2.Zero, Vector2.Zero, new Vector2(500, EntryHeight));
        entry.AddComponent<Image>();
        // The layout group takes the height from here. It must equal EntryHeight, on which the
        // bytes per entry are based.
        entry.AddComponent<LayoutElement>().preferredHeight = EntryHeight;
        entry.AddComponent<UButton>();
        Add(entry, "Icon", Vector2.Zero, Vector2.Zero, new Vector2(10), new Vector2(54)).AddComponent<Image>();
        foreach (var (text, x) in new[] { ("Aldric of Thornwall", 70), ("The northern vales", 240), ("40,000", 420) })
            Add(entry, text, Vector2.Zero, Vector2.Zero, new Vector2(x, 10), new Vector2(x + 160, 54)).AddComponent<Text>().Content = text;

        var list = view.AddComponent<LoopVerticalScrollRect>();
        (list.content, list.horizontal) = (content, false);
        view.SceneObject.SetActive(true);
        return list;
    }

    /// <summary>
    /// With equal anchors, min and max are the corners relative to that point; with different
    /// anchors, they are offsets from the anchored edges.
    /// </summary>
    private static UIRect Add(UIRect parent, string name, Vector2 anchorMin, Vector2 anchorMax, Vector2 min, Vector2 max)
    {
        var rect = new SceneObject(name).AddComponent<UIRect>();
        rect.SetParent(parent, keepWorldPosition: false);
        rect.Stretch(anchorMin, anchorMax, min, max);
        return rect;
    }
}
