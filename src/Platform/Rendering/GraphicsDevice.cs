namespace Platform;

/// <summary>
/// The renderer's interface to the GPU. It keeps GPU copies of meshes, textures and
/// shaders, and updates changed ones when they are next drawn. Main thread only.
/// </summary>
public abstract class GraphicsDevice : IDisposable
{
    /// <summary>The GPU's name, as reported by the driver.</summary>
    public abstract string Name { get; }

    internal virtual bool IsSoftwareRenderer => false;

    /// <summary>Maximum samples per pixel for multisampling. 1 if it isn't supported.</summary>
    internal abstract int MaxSamples { get; }

    /// <summary>Creates a device that draws nothing, for tests.</summary>
    public static GraphicsDevice CreateNull() => new NullGraphicsDevice();

    /// <summary>Creates a device that draws into a window.</summary>
    public static GraphicsDevice CreateOpenGl(IWindow window) =>
        window is IGlSurface surface
            ? new GlDevice(surface)
            : throw new ArgumentException("The window has no OpenGL context.", nameof(window));

    public abstract void Dispose();

    /// <summary>Sets the render target of the draws that follow.</summary>
    /// <param name="useMultisampling">Whether to use multisampling, if the texture has samples. 2D images don't need it.</param>
    /// <param name="useDepthBuffer">Whether to draw with a depth buffer. 2D images don't need one.</param>
    internal abstract void SetTarget(RenderTexture target, bool useMultisampling = true, bool useDepthBuffer = true);

    /// <summary>Clears color and depth of the target. Null clears only the depth.</summary>
    internal abstract void Clear(Color? color);

    /// <summary>Sets the uniforms that all shaders share.</summary>
    internal abstract void SetViewUniforms(in ViewUniforms values);

    internal abstract void Draw(in DrawCall call);

    /// <summary>Compiles a shader before its first use. Returns false if it can't be compiled.</summary>
    internal abstract bool TryCompile(Shader shader);

    /// <summary>Reads back pixels of a render target, bottom row first.</summary>
    internal abstract void ReadPixels(RenderTexture source, int x, int y, int width, int height, Span<Color32> pixels);

    /// <summary>
    /// Reads back all texels of a texture, bottom row first. The texture must have been drawn before, since that uploads it.
    /// </summary>
    internal abstract void ReadPixels(Texture2D source, Span<Color32> pixels);

    /// <summary>Reads back a part of a mesh's vertex data, whose arrays are stored back to back.</summary>
    internal abstract void ReadVertices(Mesh source, int offset, Span<byte> bytes);

    internal abstract void ReadTriangles(Mesh source, Span<int> triangles);

    internal abstract void CopyToWindow(RenderTexture frame, int windowWidth, int windowHeight);

    /// <summary>Deletes the GPU copies of meshes, textures and shaders that no longer exist.</summary>
    internal abstract void DeleteUnusedCopies();
}
