namespace Platform.Tests.Rendering;

/// <summary>An engine that renders into a small hidden window. Create and dispose it on the same thread.</summary>
/// <remarks>Its camera looks straight ahead at the square from (-1, -1) to (1, 1), which fills the image.</remarks>
internal sealed class RenderedGame : IDisposable
{
    public const int Size = 64;

    public RenderedGame()
    {
        Window = NativeWindow.OpenHidden(Size, Size);
        GameConsole.Output = null;
        GameConsole.MessageWritten += OnMessage;
        Engine = new Engine(new EngineOptions { Window = Window, Graphics = GraphicsDevice.CreateOpenGl(Window) });
        Camera = new SceneObject("camera").AddComponent<Camera>();
        (Camera.IsOrthographic, Camera.OrthographicSize) = (true, 1);
        Camera.Transform.Position = new Vector3(0, 0, -10);
    }

    public IWindow Window { get; }

    public Engine Engine { get; }

    public Camera Camera { get; }

    /// <summary>Warnings and errors.</summary>
    public List<string> Messages { get; } = [];

    /// <summary>Adds a square that faces the camera.</summary>
    public MeshRenderer AddSquare(Color color, float z = 0, string shader = "Unlit", float halfSize = 1)
    {
        var renderer = new SceneObject("square").AddComponent<MeshRenderer>();
        renderer.Mesh = MakeSquare(halfSize);
        renderer.SharedMaterial = new Material(Shader.Find(shader));
        renderer.SharedMaterial.SetColor("_Color", color);
        renderer.Transform.Position = new Vector3(0, 0, z);
        return renderer;
    }

    public static Mesh MakeSquare(float halfSize)
    {
        var mesh = new Mesh();
        mesh.SetVertices([new(-halfSize, -halfSize, 0), new(-halfSize, halfSize, 0), new(halfSize, halfSize, 0), new(halfSize, -halfSize, 0)]);
        mesh.SetUvs(0, [Vector2.Zero, Vector2.UnitY, Vector2.One, Vector2.UnitX]);
        mesh.SetTriangles([0, 1, 2, 0, 2, 3]);
        mesh.ComputeNormals();
        return mesh;
    }

    /// <summary>Renders a frame, and returns the window's content.</summary>
    public Texture2D Draw()
    {
        Engine.RunFrame();
        return Read(null);
    }

    /// <summary>Returns the content of a render texture, or of the window if it is null.</summary>
    public Texture2D Read(RenderTexture? source)
    {
        RenderTexture.Active = source;
        var image = new Texture2D(source == null ? Window.Width : source.Width, source == null ? Window.Height : source.Height);
        image.ReadPixels(new Rect(0, 0, image.Width, image.Height));
        RenderTexture.Active = null;
        return image;
    }

    public void Dispose()
    {
        Engine.Dispose();
        Window.Dispose();
        GameConsole.MessageWritten -= OnMessage;
    }

    private void OnMessage(string text, string stack, MessageKind kind)
    {
        if (kind != MessageKind.Info)
            Messages.Add(text);
    }
}
