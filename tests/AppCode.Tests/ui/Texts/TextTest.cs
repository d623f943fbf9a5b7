using AppCode.Tests.resources;

namespace AppCode.Tests.ui.Texts;

/// <summary>Base of text tests: a screen of 1280 × 720 units, with the atlases and codes that texts use.</summary>
public abstract class TextTest : ResTest
{
    private const string Atlases = "UI/Atlas/asset/";

    protected TextTest()
    {
        PackAtlas("Global_Common", "coin 20 10", "wide 2000 1", "flag 22 21");
        PackAtlas("Global_Face", "#120001 8 8", "#120002 8 8", "#120003 8 8");
        PackAtlas("Icon_Faction", "lion 8 8");
        PackAtlas("Global_Fly", "gem 8 8");
        var isLoaded = false;
        USpriteMgr.Instance.PrepareAtlas(["Global_Common", "Global_Face", "Icon_Faction", "Global_Fly"], [], () => isLoaded = true, null);
        Until(() => isLoaded);
        USpriteMgr.Instance.InitAtlas();

        RichText.InitImageCodeDict(new FakeLuaTable { ["gold"] = "coin", [1d] = "wide", ["flag"] = "flag" });
        RichText.InitColorCodeDict(new FakeLuaTable { ["warn"] = "#ff8800" });
        UICountryCode.InitImageCodeDict(new FakeLuaTable { [7d] = "lion", [8d] = "lion" });
        UICountryCode.InitNameCodeDict(new FakeLuaTable { [7d] = "North" });

        var canvas = new SceneObject("Canvas");
        canvas.Transform.SetParent(new SceneObject("UIRoot").Transform);
        Root = canvas.AddComponent<Canvas>().UIRect;
        canvas.AddComponent<CanvasScaler>();
        canvas.AddComponent<CanvasRaycaster>();
        _game.RunFrames();
        RichText.RefreshScreenSize();
    }

    private protected UIRect Root { get; }

    /// <summary>Adds an element. The position is its lower left corner on the screen.</summary>
    private protected T Add<T>(float x, float y, float width, float height) where T : Component, new()
    {
        var rect = new SceneObject("element").AddComponent<UIRect>();
        rect.SetParent(Root, keepWorldPosition: false);
        rect.Stretch(Vector2.Zero, Vector2.Zero, new Vector2(x, y), new Vector2(x + width, y + height));
        return rect.AddComponent<T>();
    }

    private protected RichText AddRichText(float width = 600, float height = 400)
    {
        var text = Add<Text>(100, 100, width, height);
        text.FontSize = 20;
        var rich = text.AddComponent<RichText>();
        _game.RunFrames();
        return rich;
    }

    /// <summary>All visible descendants with their paths.</summary>
    private protected static IEnumerable<(string Path, UIRect Rect)> ShownBelow(Transform parent, string path = "")
    {
        for (var i = 0; i < parent.ChildCount; i++)
        {
            var child = parent.GetChild(i);
            if (!child.SceneObject.ActiveSelf)
                continue;

            yield return (path + child.Name, (UIRect)child);
            foreach (var inner in ShownBelow(child, $"{path}{child.Name}/"))
                yield return inner;
        }
    }

    private protected static UIRect? Find(Component start, string path) =>
        ShownBelow(start.Transform).FirstOrDefault(shown => shown.Path == path).Rect;

    private protected void Click(Vector2 position)
    {
        foreach (var isDown in new[] { true, false })
        {
            _game.Window.PendingEvents.Enqueue(sink => sink.OnPointerMoved(position));
            _game.Window.PendingEvents.Enqueue(sink => sink.OnPointerButtonChanged(0, isDown));
            _game.RunFrames();
        }
    }

    /// <param name="sprites">Name, width and height of each.</param>
    private void PackAtlas(string name, params string[] sprites)
    {
        var files = sprites.Select(sprite => sprite.Split(' ') is [var file, var width, var height]
            ? (file + ".sprite", $$"""{ "texture": "{{name}}.png", "rect": [0, 0, {{width}}, {{height}}] }""")
            : default);
        Pack($"{Atlases}{name}.assetbundle",
            [.. files, (name + ".png", new Texture2D(64, 64).EncodePng()), (name + "_mat.material", """{ "shader": "UI/Default" }""")]);
    }
}
