/*
 * Draws ten batches of the same figures through the renderer and through BareGl, and reports the
 * ratio of their times. Both use one hidden window, so they run in the same OpenGL context.
 */
namespace Bench;

/// <summary>Compares the renderer with the minimal OpenGL calls.</summary>
internal static class RenderingBenchmarks
{
    private const int BatchCount = 10;
    private const int FiguresPerBatch = 1000;

    public static void Run()
    {
        using var window = NativeWindow.OpenHidden(64, 64);
        using var engine = new Engine(new EngineOptions { Window = window, Graphics = GraphicsDevice.CreateOpenGl(window) });
        var camera = new SceneObject("camera").AddComponent<Camera>();
        camera.Transform.Position = new Vector3(0, 0, -50);

        var figures = new InstancedFigures(FiguresPerBatch);
        // Takes the view as a value, so the camera must have its final position by now.
        var gl = new BareGl((IGlSurface)window, engine.Graphics, figures, camera.ViewProjection);
        Measure.ReportAtMost("10 x 1,000 instanced figures, compared with bare OpenGL", Measure.Ratio(Draw, DrawBare, 20), "times", 2);

        void Draw()
        {
            // The batches are issued separately, which gives ten instanced draws per frame on
            // either side.
            for (var i = 0; i < BatchCount; i++)
                engine.Graphics.DrawInstanced(figures.Mesh, figures.Material, figures.Transforms, figures.Values);
            engine.Graphics.DrawFrame();
        }

        void DrawBare()
        {
            gl.Begin();
            for (var i = 0; i < BatchCount; i++)
                gl.Draw();
            gl.End();
        }
    }
}
