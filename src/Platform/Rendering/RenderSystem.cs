namespace Platform;

/// <summary>
/// Draws each frame's picture: the cameras in the order of their depth, then the screens. Textures, colours and pictures
/// hold values as the eye sees them (sRGB). Light is added up in linear ones; see-through pixels mix as in a paint program.
/// </summary>
public sealed partial class RenderSystem : IDisposable
{
    private readonly IWindow _window;
    private readonly GameClock _clock;
    private readonly List<Camera> _cameras = [];

    /// <summary>Several, for a camera may be drawn while another one is.</summary>
    private readonly Stack<DrawQueue> _idleQueues = [];
    private readonly Mesh _sky = MakeSky();
    private readonly SampleChoice _choice;

    /// <summary>Whether this frame's cameras still smooth edges in the window; screens, which are sharp, end it.</summary>
    private bool _isSmooth;

    internal RenderSystem(GraphicsDevice device, IWindow window, GameClock clock)
    {
        Device = device;
        _window = window;
        _clock = clock;
        Pool = new RenderTexturePool(clock);
        _choice = new SampleChoice(device.MaximumSamples, device.IsSoftware);
        Screen = MakeScreen();
    }

    public GraphicsDevice Device { get; }

    public SceneLook Look { get; } = new();

    /// <summary>What draws the screens; none draws none.</summary>
    internal IScreens? Screens { get; set; }

    /// <summary>The running cameras in the order in which they draw.</summary>
    public IReadOnlyList<Camera> Cameras => _cameras;

    /// <summary>The window's picture. It stays readable after it was shown.</summary>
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
        _isSmooth = true;
        if (_window.IsMinimised)
            return;

        var start = _clock.Source.GetTimestamp();
        FitScreen();
        SortCameras();
        ClearScreen();

        // A callback may end a camera.
        for (var i = 0; i < _cameras.Count; i++)
        {
            if (_cameras[i].Covers == 0)
                Draw(_cameras[i]);
        }

        Screens?.DrawOver(Screen);
        Pool.Trim();
        Device.Show(Screen, _window.Width, _window.Height);
        _window.Present();
        _choice.Note(_clock.Source.GetElapsedTime(start), _window.IsFocused);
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

    /// <summary>Wipes the last frame, unless a camera is about to.</summary>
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
        if (Screen.Width == _window.Width && Screen.Height == _window.Height && Screen.Samples == _choice.Samples)
            return;

        Screen.DestroyNow();
        Screen = MakeScreen();
    }

    private RenderTexture MakeScreen() => new(_window.Width, _window.Height, _choice.Samples) { Name = "window" };

    /// <summary>Few cameras that hardly ever change places: insertion keeps those of equal depth in order.</summary>
    private void SortCameras()
    {
        for (var i = 1; i < _cameras.Count; i++)
        {
            var camera = _cameras[i];
            var place = i;
            for (; place > 0 && _cameras[place - 1].Depth > camera.Depth; place--)
                _cameras[place] = _cameras[place - 1];
            _cameras[place] = camera;
        }
    }

    /// <summary>One triangle that covers the whole picture, in places from -1 to 1.</summary>
    private static Mesh MakeSky()
    {
        var mesh = new Mesh { Name = "sky" };
        mesh.SetVertices([new Vector3(-1, -1, 0), new Vector3(-1, 3, 0), new Vector3(3, -1, 0)]);
        mesh.SetTriangles([0, 1, 2]);
        return mesh;
    }
}
