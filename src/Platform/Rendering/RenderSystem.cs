namespace Platform;

/// <summary>
/// Renders each frame: the cameras in order of their depth, then the UI. Textures, colors and render targets are
/// sRGB. Lighting is computed in linear space, and transparent pixels are blended in sRGB, as in a paint program.
/// </summary>
public sealed partial class RenderSystem : IDisposable
{
    private readonly IWindow _window;
    private readonly GameClock _clock;
    private readonly List<Camera> _cameras = [];

    /// <summary>Unused queues. There may be several, since a callback can render another camera while one is being rendered.</summary>
    private readonly Stack<DrawQueue> _idleQueues = [];
    private readonly Mesh _sky = MakeSky();
    private readonly SampleChoice _sampleChoice;

    /// <summary>
    /// Whether cameras draw into the window with multisampling. The first camera with
    /// a canvas turns it off for the rest of the frame, since the UI must stay sharp.
    /// </summary>
    private bool _isMultisampled;

    internal RenderSystem(GraphicsDevice device, IWindow window, GameClock clock)
    {
        Device = device;
        _window = window;
        _clock = clock;
        Pool = new RenderTexturePool(clock);
        _sampleChoice = new SampleChoice(device.MaximumSamples, device.IsSoftware);
        Screen = MakeScreen();
    }

    public GraphicsDevice Device { get; }

    public SceneLook Look { get; } = new();

    /// <summary>Draws the UI. Null if there is none.</summary>
    internal IScreens? Screens { get; set; }

    /// <summary>The enabled cameras, in drawing order.</summary>
    public IReadOnlyList<Camera> Cameras => _cameras;

    /// <summary>The window's frame. It stays readable after it was presented.</summary>
    internal RenderTexture Screen { get; private set; }

    internal RenderTexturePool Pool { get; }

    internal RendererList Renderers { get; } = new();

    internal List<Sun> Suns { get; } = [];

    public void Dispose()
    {
        Pool.Dispose();
        Screen.DestroyNow();
        Device.Dispose();
    }

    internal void DrawFrame()
    {
        TakeInstanced();
        _isMultisampled = true;
        if (_window.IsMinimised)
            return;

        var start = _clock.Source.GetTimestamp();
        FitScreen();
        SortCameras();
        ClearScreen();

        // Not foreach, since callbacks may remove cameras.
        for (var i = 0; i < _cameras.Count; i++)
        {
            if (_cameras[i].Covers == 0)
                Draw(_cameras[i]);
        }

        Screens?.DrawOver(Screen);
        Pool.Trim();
        Device.Show(Screen, _window.Width, _window.Height);
        _window.Present();
        _sampleChoice.Note(_clock.Source.GetElapsedTime(start), _window.IsFocused);
    }

    internal Camera? FindMainCamera()
    {
        Camera? main = null;
        foreach (var camera in _cameras)
        {
            if (camera.Target == null && (main == null || camera.Depth < main.Depth))
                main = camera;
        }

        return main;
    }

    internal void Add(Camera camera) => _cameras.Add(camera);

    internal void Remove(Camera camera) => _cameras.Remove(camera);

    /// <summary>Clears the last frame's image, unless the first camera clears it.</summary>
    private void ClearScreen()
    {
        var first = FindMainCamera();
        if (first is { ClearsColor: true, Covers: 0 })
            return;

        Device.SetTarget(Screen);
        Device.Clear(Color.Black);
    }

    private void FitScreen()
    {
        if (Screen.Width == _window.Width && Screen.Height == _window.Height && Screen.Samples == _sampleChoice.Samples)
            return;

        Screen.DestroyNow();
        Screen = MakeScreen();
    }

    private RenderTexture MakeScreen() => new(_window.Width, _window.Height, _sampleChoice.Samples) { Name = "window" };

    /// <summary>An insertion sort, because it is stable, and fast if the cameras are already in order.</summary>
    private void SortCameras()
    {
        for (var i = 1; i < _cameras.Count; i++)
        {
            var camera = _cameras[i];
            var index = i;
            for (; index > 0 && _cameras[index - 1].Depth > camera.Depth; index--)
                _cameras[index] = _cameras[index - 1];
            _cameras[index] = camera;
        }
    }

    /// <summary>One triangle that covers the whole target, in normalized device coordinates.</summary>
    private static Mesh MakeSky()
    {
        var mesh = new Mesh { Name = "sky" };
        mesh.SetVertices([new Vector3(-1, -1, 0), new Vector3(-1, 3, 0), new Vector3(3, -1, 0)]);
        mesh.SetTriangles([0, 1, 2]);
        return mesh;
    }
}
