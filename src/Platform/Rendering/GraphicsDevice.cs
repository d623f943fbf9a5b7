namespace Platform;

/// <summary>
/// The graphics card as the renderer sees it. It keeps its own copies of meshes, textures and shaders and renews those
/// that have changed when they are next drawn. Main thread only.
/// </summary>
public abstract class GraphicsDevice : IDisposable
{
    /// <summary>The maker's name of the card.</summary>
    public abstract string Name { get; }

    public abstract int MaximumTextureSize { get; }

    /// <summary>Whether a processor stands in for the card.</summary>
    internal virtual bool IsSoftware => false;

    /// <summary>Samples a pixel at most when edges are smoothed; 1 where the card can't.</summary>
    internal abstract int MaximumSamples { get; }

    /// <summary>A device that draws nothing, for tests.</summary>
    public static GraphicsDevice CreateNone() => new NoGraphics();

    /// <summary>A device that draws into a window of the desktop.</summary>
    public static GraphicsDevice CreateOpenGl(IWindow window) =>
        window is IGlSurface surface
            ? new GlDevice(surface)
            : throw new ArgumentException("The window has no OpenGL context.", nameof(window));

    public abstract void Dispose();

    /// <summary>Sends what follows to a texture.</summary>
    /// <param name="smoothed">Whether edges are smoothed, as far as the texture has samples; not for flat pictures.</param>
    /// <param name="isFlat">Whether nothing that follows asks for depth, which then takes no memory.</param>
    internal abstract void SetTarget(RenderTexture target, bool smoothed = true, bool isFlat = false);

    /// <summary>Empties the target; without a colour only its depth.</summary>
    internal abstract void Clear(Color? color);

    /// <summary>Sets what all shaders see until the next call.</summary>
    internal abstract void SetView(in ViewValues values);

    internal abstract void Draw(in DrawCall call);

    /// <summary>Compiles a shader ahead of its first use; false when it can't be.</summary>
    internal abstract bool Prepare(Shader shader);

    /// <summary>Copies texels of a target, rows from the bottom up.</summary>
    internal abstract void Read(RenderTexture source, int x, int y, int width, int height, Span<Color32> pixels);

    /// <summary>Copies all texels of a texture that was drawn, rows from the bottom up.</summary>
    internal abstract void Read(Texture2D source, Span<Color32> pixels);

    /// <summary>Copies bytes of a mesh's arrays, which lie one behind the other.</summary>
    internal abstract void ReadVertices(Mesh source, int place, Span<byte> bytes);

    internal abstract void ReadTriangles(Mesh source, Span<int> triangles);

    /// <summary>Copies a finished picture to the window.</summary>
    internal abstract void Show(RenderTexture picture, int width, int height);
}
