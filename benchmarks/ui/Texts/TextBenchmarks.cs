/*
 * Measures RichText in a chat of 200 lines, and checks that RichText and TextPlus take linear time
 * for long input. Run loads an atlas with one sprite, starts the scripts and registers the image
 * code before any text is shown. MeasureChat times new lines, the same lines again and an idle
 * frame. MeasureLongTexts compares a text with one four times as long, for fragments that are hard
 * on a parser.
 */
using System.Diagnostics;
using System.Text;
using GameEngine.ResNS;

namespace Bench.UI.Texts;

/// <summary>A chat with images and links, and long messages, whose layout must take linear time.</summary>
internal static class TextBenchmarks
{
    private const int LineCount = 200;
    private const int RoundCount = 25;
    private const string AtlasName = "Global_Common";

    /// <summary>
    /// The fixed seed gives the same sequence of chat lines in each run of the program.
    /// </summary>
    private static readonly Random s_random = new(1);

    public static void Run()
    {
        var folder = Directory.CreateTempSubdirectory("bench").FullName;
        using (var engine = new Engine(new EngineOptions { Folders = new AppFolders(folder, folder + "/package", folder + "/cache") }))
        {
            LoadAtlas(engine);
            LuaScriptMgr.Instance.Start(null);
            // Registers the name that the chat lines use in "#pcoin".
            LuaScriptMgr.Instance.DoString("RichText.InitImageCodeDict({ coin = 'coin' })");
            var canvas = AddCanvas();
            MeasureChat(engine, canvas);
            MeasureLongTexts(canvas);
            // Both singletons are cleared while the engine still exists, since they aren't
            // disposed with it.
            LuaScriptMgr.SafeDestroy();
            USpriteMgr.Instance.Destroy();
        }

        Directory.Delete(folder, recursive: true);
    }

    private static void MeasureChat(Engine engine, UIRect canvas)
    {
        // ShowNew replaces these two arrays and Show reads them, so the measurements after the
        // median work on the lines of the last round.
        RichText[] lines = [];
        string[] texts = [];
        Measure.WarmUp(() => ShowNew());
        // ShowNew returns its own time, because creating the lines and texts must not count. The
        // median keeps a few slow rounds from deciding the result.
        var time = Measure.Median(Enumerable.Range(0, RoundCount).Select(_ => ShowNew()));
        Measure.ReportAtMost($"texts: {LineCount} new chat lines", time, "ms", 16);
        Measure.ReportAtMost("texts: the same lines again", Measure.Nanoseconds(Show, 10) / 1e6, "ms", 0.5);
        Measure.ReportAtMost("texts: allocated for the same lines", Measure.AllocatedBytes(Show), "bytes", 0);
        Measure.ReportAtMost("texts: allocated by an idle chat", Measure.AllocatedBytes(engine.RunFrame), "bytes per frame", 0);

        double ShowNew()
        {
            foreach (var line in lines)
                line.SceneObject.DestroyNow();
            lines = [.. Enumerable.Range(0, LineCount).Select(i => AddLine(canvas, i))];
            texts = [.. lines.Select(_ => CreateChatLine())];
            // Processes the new, still empty lines, so that the time below is that of the texts.
            engine.RunFrame();

            var start = Stopwatch.GetTimestamp();
            Show();
            return Stopwatch.GetElapsedTime(start).TotalMilliseconds;
        }

        // When called again without ShowNew, it assigns the strings that the lines already have,
        // which should cost next to nothing.
        void Show()
        {
            for (var i = 0; i < lines.Length; i++)
                lines[i].text = texts[i];
            engine.UI.UpdateCanvases();
        }
    }

    /// <summary>With quadratic time, four times the length would take 16 times as long.</summary>
    private static void MeasureLongTexts(UIRect canvas)
    {
        var rich = AddLine(canvas, 0);
        var plus = AddLine(canvas, 1).AddComponent<TextPlus>();
        plus.supportRichText = true;
        // Unfinished tags and codes: a parser that searches the rest of the text for an end at
        // each of them would take quadratic time.
        foreach (var fragment in new[] { "<", "#g0", "#cred#nx#n" })
            Report($"texts: four times as many \"{fragment}\"", text => rich.text = text, fragment);
        foreach (var fragment in new[] { "<b>x</b>", "<color=a=\">" })
            Report($"texts: four times as many \"{fragment}\" in tags", text => plus.text = text, fragment);
    }

    private static void Report(string name, Action<string> show, string fragment)
    {
        // Linear time gives a ratio of about 4 and quadratic time about 16. The limit of 8 lies
        // between them and leaves room for noise.
        var (shortText, longText) = (Repeat(fragment, 2500), Repeat(fragment, 10_000));
        Measure.ReportAtMost(name, Measure.Ratio(() => Show(longText), () => Show(shortText), 1), "times", 8);

        void Show(string text)
        {
            // Each call shows the same string, so without emptying the text first, the assignment
            // would change nothing.
            show("");
            show(text);
        }
    }

    /// <summary>
    /// Insert takes a repeat count: "#g0" and 3 give "#g0#g0#g0".
    /// </summary>
    private static string Repeat(string fragment, int count) => new StringBuilder().Insert(0, fragment, count).ToString();

    /// <summary>Returns a chat line with 60 characters, two images and a link.</summary>
    private static string CreateChatLine() => $"{CreateWord(10)}#pcoin#n{CreateWord(20)}#lcity:7#n{CreateWord(10)}#n{CreateWord(10)}#pcoin#n{CreateWord(10)}";

    private static string CreateWord(int length) => new(s_random.GetItems<char>(UIBenchmarks.Characters, length));

    private static UIRect AddCanvas()
    {
        var canvas = new SceneObject("Canvas").AddComponent<Canvas>();
        canvas.AddComponent<CanvasScaler>();
        canvas.Transform.SetParent(new SceneObject("UIRoot").Transform);
        return canvas.UIRect;
    }

    private static RichText AddLine(UIRect canvas, int index)
    {
        var rect = new SceneObject("line").AddComponent<UIRect>();
        rect.SetParent(canvas, keepWorldPosition: false);
        rect.Stretch(default, default, new Vector2(0, index * 20), new Vector2(1000, index * 20 + 20));
        rect.AddComponent<Text>();
        return rect.AddComponent<RichText>();
    }

    private static void LoadAtlas(Engine engine)
    {
        // The "$$" makes double braces the placeholders, so that the single braces of the JSON
        // stay as they are.
        SampleContent.Pack(
            engine.Folders.Package,
            "UI/Atlas/asset/" + AtlasName,
            (AtlasName + ".png", new Texture2D(8, 8).EncodePng()),
            ("coin.sprite", $$"""{ "texture": "{{AtlasName}}.png", "rect": [0, 0, 8, 8] }"""));
        ResManagerConfig.SetUrlPrefix("");
        ResManagerConfig.basePath = "";
        SampleContent.SetEmptyVersionLists();
        var isLoaded = false;
        USpriteMgr.Instance.PrepareAtlas([AtlasName], [], () => isLoaded = true, null);
        // The callback sets the flag, and loading advances only through these updates. InitAtlas
        // has to wait until then.
        while (!isLoaded)
        {
            ResManager.Instance.Update();
            engine.RunFrame();
        }

        USpriteMgr.Instance.InitAtlas();
    }
}
