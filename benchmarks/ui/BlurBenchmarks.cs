/*
 * Compares the frame time of a stretched UIMask with a blur shader to that of a stretched
 * RawImage. The limit is a ratio, so it depends less on the speed of the machine than a time
 * would. Both use the same hidden OpenGL window, one after the other.
 */
namespace Bench.UI;

/// <summary>A blurred background is rendered once. After that, a frame may take at most twice as long as with a plain image.</summary>
internal static class BlurBenchmarks
{
    private const string BlurShaderPath = "game/shader/AllShader.assetbundle/V6/UI/GaussianBlur.shader";

    public static void Run()
    {
        using var window = NativeWindow.OpenHidden(1280, 720);
        using var engine = new Engine(new EngineOptions { Window = window, Graphics = GraphicsDevice.CreateOpenGl(window) });
        Plugins.Utils.ScreenResizeHelper.Update();
        new SceneObject("3DCamera").AddComponent<Camera>();
        var screen = new SceneObject("Canvas").AddComponent<Canvas>().UIRect;

        var plain = AddStretched<RawImage>(screen);
        plain.Texture = new Texture2D(640, 360);
        var plainTime = Measure.Nanoseconds(engine.RunFrame, 5);
        // Removed at once, so that the second measurement doesn't include the plain image.
        plain.SceneObject.DestroyNow();

        var mask = AddStretched<Image>(screen).AddComponent<UIMask>();
        // The path is relative, so the benchmark must be started from the folder that contains
        // "game".
        mask.gaussianBlurShader = new Shader("blur", File.ReadAllText(BlurShaderPath));
        mask.SetMaskType(3);
        var blurTime = Measure.Nanoseconds(engine.RunFrame, 5);
        // For example, 3 ms against 2 ms gives 1.5, which is within the limit.
        Measure.ReportAtMost("frame with a blurred background, compared with a plain image", blurTime / plainTime, "times", 2);
    }

    private static T AddStretched<T>(UIRect parent) where T : Component, new()
    {
        var rect = new SceneObject("element").AddComponent<UIRect>();
        rect.SetParent(parent, keepWorldPosition: false);
        rect.Stretch(Vector2.Zero, Vector2.One, Vector2.Zero, Vector2.Zero);
        return rect.AddComponent<T>();
    }
}
