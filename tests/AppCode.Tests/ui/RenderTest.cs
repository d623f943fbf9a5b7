using AppCode.Tests.resources;
using GameEngine.ResNS;
using Plugins.Utils;

namespace AppCode.Tests.ui;

/// <summary>Base of tests that render images, with the game's shaders. The canvas covers everything that cameras see.</summary>
public abstract class RenderTest : ResTest
{
    private protected const int Width = 128;
    private protected const int Height = 96;

    private static readonly string[] s_shaders =
        ["V6/UI/GaussianBlur", "V6/UI/TransparentAlphaPattern", "UIBatch/ImageOpt", "UIBatch/TextOpt", "UI/Brush", "UI/Fill"];

    private readonly IWindow _window;

    protected RenderTest() : this(NativeWindow.OpenHidden(Width, Height))
    {
    }

    private RenderTest(IWindow window) : base(GraphicsDevice.CreateOpenGl(window))
    {
        _window = window;
        _game.Window.Resize(Width, Height, false);
        ScreenResizeHelper.Update();
        Root = new SceneObject("Canvas").AddComponent<Canvas>().UIRect;
        LoadShaders();
    }

    private protected UIRect Root { get; }

    public override void Dispose()
    {
        ShaderMgr.instance.Destroy();
        base.Dispose();
        _window.Dispose();
    }

    /// <summary>Adds an element at an offset from its parent's center.</summary>
    private protected static T Add<T>(UIRect parent, float x, float y, float width, float height) where T : Component, new()
    {
        var rect = new SceneObject("element").AddComponent<UIRect>();
        rect.SetParent(parent, keepWorldPosition: false);
        (rect.AnchoredPosition, rect.SizeDelta) = (new Vector2(x, y), new Vector2(width, height));
        return rect.AddComponent<T>();
    }

    /// <summary>Renders a frame, and returns the window's content.</summary>
    private protected Texture2D Draw()
    {
        _game.RunFrames();
        var image = new Texture2D(Width, Height);
        image.ReadPixels(new Rect(0, 0, Width, Height));
        return image;
    }

    private void LoadShaders()
    {
        var folder = Repository.Find("game/shader/AllShader.assetbundle");
        Pack("shader/AllShader.assetbundle",
            [.. s_shaders.Select(name => (name + ".shader", File.ReadAllText(Path.Combine(folder, name + ".shader"))))]);
        var list = string.Join(", ", s_shaders.Select(name => $"\"shader/AllShader:{name}\""));
        Pack("shader/ShaderList.assetbundle", ("ShaderList.object", $$$"""{ "components": { "AssetList": { "list": [{{{list}}}] } } }"""));
        var isLoaded = false;
        ShaderMgr.instance.InitShaders(() => isLoaded = true);
        Until(() => isLoaded);
    }
}
