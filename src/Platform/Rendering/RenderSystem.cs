namespace Platform;

/// <summary>
/// Renders each frame: the cameras in their draw order, then the canvases without a camera. Textures, colors and render targets are
/// sRGB. Lighting is computed in linear space, and transparent pixels are blended in sRGB, as in a paint program.
/// </summary>
public sealed partial class RenderSystem : IDisposable
{
    public const int MaxInstancesPerDraw = 1000;

    private static readonly int s_mainTextureId = Shader.PropertyId("_MainTex");

    private readonly IWindow _window;
    private readonly GameClock _clock;

    /// <summary>The enabled cameras, in drawing order.</summary>
    private readonly List<Camera> _cameras = [];

    /// <summary>Unused queues. There may be several, since a callback can render another camera while one is being rendered.</summary>
    private readonly Stack<DrawQueue> _idleQueues = [];
    private readonly Mesh _skyMesh = CreateSkyMesh();
    private readonly AdaptiveMsaa _adaptiveMsaa;

    /// <summary>
    /// Whether cameras draw into the window with multisampling. The first camera with
    /// a canvas turns it off for the rest of the frame, since the UI must stay sharp.
    /// </summary>
    private bool _isWindowMultisampled;

    /// <summary>The instanced draws of the current frame. Cameras that are rendered between frames use them, too.</summary>
    private InstancedDrawList _instancedDraws = new();

    private InstancedDrawList _nextInstancedDraws = new();
    private readonly Material _copyMaterial = new(Shader.Find("Copy"));
    private readonly PropertyBlock _copyProperties = new();
    private readonly Mesh _fullscreenQuad = CreateFullscreenQuad();

    internal RenderSystem(GraphicsDevice device, IWindow window, GameClock clock)
    {
        Device = device;
        _window = window;
        _clock = clock;
        TexturePool = new RenderTexturePool(clock);
        _adaptiveMsaa = new AdaptiveMsaa(device.MaxSamples, device.IsSoftwareRenderer);
        BackBuffer = CreateBackBuffer();
    }

    public GraphicsDevice Device { get; }

    public SceneEnvironment Environment { get; } = new();

    /// <summary>Draws the UI. Null if there is none.</summary>
    internal IUIRenderer? UI { get; set; }

    /// <summary>The window's frame. It stays readable after it was presented.</summary>
    internal RenderTexture BackBuffer { get; private set; }

    internal RenderTexturePool TexturePool { get; }

    internal RendererList Renderers { get; } = new();

    internal List<Sun> Suns { get; } = [];

    public void Dispose()
    {
        TexturePool.Dispose();
        BackBuffer.DestroyNow();
        Device.Dispose();
    }

    /// <summary>
    /// Draws a mesh once per matrix, in the next frame and for all cameras that show the layer. The property block is read when the frame
    /// is drawn, and may contain arrays with one value per instance.
    /// </summary>
    public void DrawInstanced(
        Mesh mesh, Material? material, ReadOnlySpan<Matrix4x4> matrices, PropertyBlock? propertyOverrides = null, int layer = 0)
    {
        ArgumentOutOfRangeException.ThrowIfGreaterThan(matrices.Length, MaxInstancesPerDraw, nameof(matrices));
        if (!matrices.IsEmpty)
            _nextInstancedDraws.Add().Set(mesh, material, matrices, propertyOverrides, layer);
    }

    /// <summary>Fills a render texture with another texture, optionally drawn with a material.</summary>
    /// <param name="source">Drawn instead of the material's "_MainTex". Null draws the material's own texture.</param>
    /// <param name="target">May be the source itself. Null is the active render texture, or the window if there is none.</param>
    /// <param name="passIndex">Index of the material's pass. -1 draws all passes.</param>
    public void Copy(Texture? source, RenderTexture? target, Material? material = null, int passIndex = -1)
    {
        var into = target != null ? target : RenderTexture.Active != null ? RenderTexture.Active : BackBuffer;
        if (source == into)
        {
            // A GPU can't sample a texture while it draws into it.
            var copy = TexturePool.Rent(into.Width, into.Height, 1);
            Copy(source, copy);
            Copy(copy, into, material, passIndex);
            TexturePool.Return(copy);
            return;
        }

        Device.SetTarget(into, useDepthBuffer: false);
        Set2DView(1, 1, into);
        _copyProperties.Clear();
        if (source != null)
            _copyProperties.SetTexture(s_mainTextureId, source);

        var usedMaterial = material == null ? _copyMaterial : material;
        var passes = usedMaterial.EffectiveShader.Passes;
        for (var i = 0; i < passes.Length; i++)
        {
            if (passIndex < 0 || passIndex == i)
            {
                Device.Draw(new DrawCall
                {
                    Mesh = _fullscreenQuad,
                    IndexCount = _fullscreenQuad.Triangles.Length,
                    Pass = passes[i],
                    PropertyOverrides = _copyProperties,
                    MaterialProperties = usedMaterial.Properties,
                    WorldMatrix = Matrix4x4.Identity,
                    Is2D = true,
                });
            }
        }
    }

    internal void DrawFrame()
    {
        SwapInstancedDraws();
        _isWindowMultisampled = true;
        if (!_window.IsMinimized)
            DrawWindow();

        // Also while the window is minimized, since the game continues and may render to textures.
        TexturePool.Trim();
        Device.DeleteUnusedCopies();
    }

    internal Camera? FindMainCamera()
    {
        Camera? main = null;
        foreach (var camera in _cameras)
        {
            if (camera.TargetTexture == null && (main == null || camera.DrawOrder < main.DrawOrder))
                main = camera;
        }

        return main;
    }

    internal void Add(Camera camera) => _cameras.Add(camera);

    internal void Remove(Camera camera) => _cameras.Remove(camera);

    /// <summary>Sets a 2D view in which a rectangle from (0, 0) to the given size fills the target.</summary>
    internal void Set2DView(float width, float height, RenderTexture target)
    {
        // Large enough that UI elements which are rotated in 3D aren't clipped.
        const float depth = 100_000;
        var view = new ViewUniforms
        {
            View = Matrix4x4.Identity,
            ViewProjection = new Matrix4x4(
                2 / width, 0, 0, 0,
                0, 2 / height, 0, 0,
                0, 0, 1 / depth, 0,
                -1, -1, 0, 1),
        };
        FillSceneUniforms(ref view, target);
        Device.SetViewUniforms(view);
    }

    private void DrawWindow()
    {
        var start = _clock.TimeProvider.GetTimestamp();
        ResizeBackBuffer();
        SortCameras();
        ClearBackBuffer();

        // Not foreach, since callbacks may remove cameras.
        for (var i = 0; i < _cameras.Count; i++)
        {
            if (_cameras[i].CoverCount == 0)
                Render(_cameras[i]);
        }

        UI?.DrawOverlay(BackBuffer);
        Device.CopyToWindow(BackBuffer, _window.Width, _window.Height);
        _window.Present();
        _adaptiveMsaa.RecordFrameTime(_clock.TimeProvider.GetElapsedTime(start), _window.IsFocused);
    }

    private void SwapInstancedDraws()
    {
        (_instancedDraws, _nextInstancedDraws) = (_nextInstancedDraws, _instancedDraws);
        _nextInstancedDraws.Clear();
    }

    /// <summary>Clears the last frame's image, unless the first camera clears it.</summary>
    private void ClearBackBuffer()
    {
        var first = FindMainCamera();
        if (first is { ClearsColor: true, CoverCount: 0 })
            return;

        Device.SetTarget(BackBuffer);
        Device.Clear(Color.Black);
    }

    private void ResizeBackBuffer()
    {
        if (BackBuffer.Width == _window.Width && BackBuffer.Height == _window.Height && BackBuffer.Samples == _adaptiveMsaa.Samples)
            return;

        BackBuffer.DestroyNow();
        BackBuffer = CreateBackBuffer();
    }

    private RenderTexture CreateBackBuffer() => new(_window.Width, _window.Height, _adaptiveMsaa.Samples) { Name = "window" };

    /// <summary>An insertion sort, because it is stable, and fast if the cameras are already in order.</summary>
    private void SortCameras()
    {
        for (var i = 1; i < _cameras.Count; i++)
        {
            var camera = _cameras[i];
            var index = i;
            for (; index > 0 && _cameras[index - 1].DrawOrder > camera.DrawOrder; index--)
                _cameras[index] = _cameras[index - 1];
            _cameras[index] = camera;
        }
    }

    /// <summary>One triangle that covers the whole target, in normalized device coordinates.</summary>
    private static Mesh CreateSkyMesh()
    {
        var mesh = new Mesh { Name = "sky" };
        mesh.SetVertices([new Vector3(-1, -1, 0), new Vector3(-1, 3, 0), new Vector3(3, -1, 0)]);
        mesh.SetTriangles([0, 1, 2]);
        return mesh;
    }

    private static Mesh CreateFullscreenQuad()
    {
        var mesh = new Mesh { Name = "full quad" };
        mesh.SetVertices([Vector3.Zero, Vector3.UnitY, new Vector3(1, 1, 0), Vector3.UnitX]);
        mesh.SetUvs(0, [Vector2.Zero, Vector2.UnitY, Vector2.One, Vector2.UnitX]);
        mesh.SetTriangles([0, 1, 2, 0, 2, 3]);
        return mesh;
    }
}
