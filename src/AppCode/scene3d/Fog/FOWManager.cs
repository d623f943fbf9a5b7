using Plugins.Utils;

namespace GameEngine.SceneNS;

/// <summary>
/// Covers a square around the world's origin with fog, which revealers clear. A worker thread calculates the texture; the main thread
/// shows it and blends between the results.
/// </summary>
[LuaVisible]
public sealed partial class FOWManager
{
    /// <summary>Maximum width and height of the texture. An invalid size would exhaust the memory.</summary>
    private const int MaxTextureSize = 4096;

    /// <summary>The side length of the square that the fog covers, in world units.</summary>
    public int worldSize = 256;

    /// <summary>The width and height of the texture. Only the value at the first start counts.</summary>
    public int textureSize = 128;

    /// <summary>Seconds between passes.</summary>
    public float updateFrequency = 0.1f;

    /// <summary>The duration of the transition between two textures, in seconds.</summary>
    public float textureBlendTime = 0.5f;

    public int blurIterations = 2;

    /// <summary>Whether the fog was started. It may be hidden nevertheless.</summary>
    public bool is_start;

    private static readonly SessionSingleton<FOWManager> s_instance = new(static () => new FOWManager(), static fog => fog.Destroy());

    private bool _isEnabled;
    private float _nextPassTime;
    private int _screenHeight;
    private volatile FOW_State _state;

    /// <summary>Guarded by <see cref="_passLock"/> while the worker is running.</summary>
    private readonly List<Revealer> _revealers = [];

    // Changes for the next pass to apply. Each list is locked while it is used.
    private readonly List<Revealer> _revealersToAdd = [];
    private readonly List<Revealer> _revealersToRemove = [];

    private FOWManager()
    {
    }

    public static FOWManager instance => s_instance.Value;

    public bool enable_fow
    {
        get => _isEnabled && is_start;
        set
        {
            _isEnabled = value;
            if (!is_start)
                return;

            if (value)
                UpdateOnce();
            FOWCameraBind.SetCameraBindState(FOWCameraBind.FogOfWarType, value);
        }
    }

    /// <summary>The progress of the transition from <see cref="texture0"/> to <see cref="texture1"/>, from 0 to 1.</summary>
    public float blendFactor { get; private set; }

    public Texture2D? texture0 { get; private set; }

    public Texture2D? texture1 { get; private set; }

    public void BeginFOW()
    {
        if (is_start)
            return;

        CreateBuffers();
        is_start = true;
        enable_fow = true;
        StartWorker();
    }

    /// <summary>Disables the fog. Keeps the revealers and the areas that were explored.</summary>
    public void EndFOW()
    {
        if (!is_start)
            return;

        enable_fow = false;
        is_start = false;
        lock (_passLock)
            ApplyQueuedRevealers();
    }

    /// <summary>Disables the fog, stops the worker and removes the revealers.</summary>
    public void Destroy()
    {
        EndFOW();
        StopWorker();
        Reset();
        _revealers.Clear();
        DestroyTextures();
    }

    /// <summary>Updates the transition and requests the next pass. Called once per frame.</summary>
    public void Update()
    {
        if (!enable_fow)
            return;

        var clock = Engine.Current.Clock;
        blendFactor = GetBlendFactorAfter(clock.DeltaTime);
        if (_state is FOW_State.UpdateTexture0 or FOW_State.UpdateTexture1)
        {
            UpdateTexture();
        }
        else if (_state == FOW_State.Blending && clock.Time > _nextPassTime)
        {
            _nextPassTime = clock.Time + updateFrequency;
            _state = FOW_State.NeedUpdate;
            _passRequested.Set();
        }
    }

    /// <summary>Whether a position is free of fog. False before the first start. Positions are clamped to the square.</summary>
    public bool IsVisible(Vector3 pos)
    {
        if (_visibleTexels is not { } visible)
            return false;

        var texel = (Column: GetTexelIndex(pos.X), Row: GetTexelIndex(pos.Z));
        return visible[texel.Column + texel.Row * _size] != 0;
    }

    public bool IsVisibleEx(float x, float z) => IsVisible(new Vector3(x, 0, z));

    /// <summary>Creates a revealer. It has no effect until its owner sets its position and radius and activates it.</summary>
    public Revealer CreateRevealer()
    {
        var revealer = new Revealer { los = FOW_LOSChecks.EveryUpdate };
        Enqueue(_revealersToAdd, revealer);
        return revealer;
    }

    public void DeleteRevealer(Revealer revealer) => Enqueue(_revealersToRemove, revealer);

    /// <summary>Makes an object clear the fog around it. Returns the existing component if there is one.</summary>
    public FOWRevealer? BindRevealer(SceneObject? obj)
    {
        if (obj == null)
            return null;

        var existing = obj.GetComponent<FOWRevealer>();
        return existing != null ? existing : obj.AddComponent<FOWRevealer>();
    }

    public void UnbindRevealer(SceneObject? obj)
    {
        if (obj != null && obj.GetComponent<FOWRevealer>() is FOWRevealer revealer)
            revealer.DestroyNow();      // A delayed Destroy would let BindRevealer return it again in the same frame.
    }

    /// <summary>Discards the additions and removals of revealers that haven't been applied yet.</summary>
    public void Reset()
    {
        lock (_revealersToAdd)
            _revealersToAdd.Clear();
        lock (_revealersToRemove)
            _revealersToRemove.Clear();
    }

    /// <summary>Converts a world coordinate to a texel index along one axis, clamped to the texture.</summary>
    /// <param name="textureSize">The width and height of the texture.</param>
    internal static int GetTexelIndex(float worldCoordinate, int worldSize, int textureSize) =>
        Math.Clamp((int)MathF.Round((worldCoordinate + worldSize * 0.5f) * textureSize / worldSize), 0, textureSize - 1);

    /// <summary>Returns the texture size, or throws if it is invalid.</summary>
    internal static int ValidateTextureSize(int textureSize)
    {
        ArgumentOutOfRangeException.ThrowIfLessThan(textureSize, 1);
        ArgumentOutOfRangeException.ThrowIfGreaterThan(textureSize, MaxTextureSize);
        return textureSize;
    }

    private int GetTexelIndex(float worldCoordinate) => GetTexelIndex(worldCoordinate, worldSize, _size);

    private float GetBlendFactorAfter(float seconds) =>
        textureBlendTime > 0 ? Math.Clamp(blendFactor + seconds / textureBlendTime, 0, 1) : 1;

    private void UpdateOnce()
    {
        lock (_passLock)
        {
            UpdateBuffer();
            UpdateTexture();
            _nextPassTime = Engine.Current.Clock.Time + updateFrequency;
        }
    }

    private void UpdateTexture()
    {
        if (texture0 == null || texture1 == null || _screenHeight != ScreenResizeHelper.height)
        {
            _screenHeight = ScreenResizeHelper.height;
            DestroyTextures();
            texture0 = CreateTexture(_shownPixels);
            texture1 = CreateTexture(_latestPixels);
            _state = FOW_State.Blending;
        }
        else if (_state == FOW_State.UpdateTexture0)
        {
            UploadPixels(texture0, _shownPixels);
            _state = FOW_State.UpdateTexture1;
            blendFactor = 0;
        }
        else if (_state == FOW_State.UpdateTexture1)
        {
            UploadPixels(texture1, _latestPixels);
            _state = FOW_State.Blending;
        }
    }

    private Texture2D CreateTexture(Color32[] pixels)
    {
        var texture = new Texture2D(_size, _size);
        UploadPixels(texture, pixels);
        return texture;
    }

    private static void UploadPixels(Texture2D texture, Color32[] pixels)
    {
        texture.SetPixels(pixels);
        texture.Apply();
    }

    private void DestroyTextures()
    {
        if (texture0 != null)
            texture0.DestroyNow();
        if (texture1 != null)
            texture1.DestroyNow();
        (texture0, texture1) = (null, null);
    }

    private void Enqueue(List<Revealer> queue, Revealer revealer)
    {
        lock (queue)
            queue.Add(revealer);
        if (enable_fow)
            return;

        // No pass will run while the fog is disabled, so the queues are applied here.
        lock (_passLock)
            ApplyQueuedRevealers();
    }

    private void ApplyQueuedRevealers()
    {
        lock (_revealersToAdd)
        {
            for (var i = _revealersToAdd.Count - 1; i >= 0; i--)
                _revealers.Add(_revealersToAdd[i]);
            _revealersToAdd.Clear();
        }

        lock (_revealersToRemove)
        {
            for (var i = _revealersToRemove.Count - 1; i >= 0; i--)
                _revealers.Remove(_revealersToRemove[i]);
            _revealersToRemove.Clear();
        }
    }
}

/// <summary>The state of a fog: which thread uses its buffers, and which texture is updated next.</summary>
public enum FOW_State
{
    /// <summary>The main thread blends between the textures. Nothing is pending.</summary>
    Blending = 0,

    /// <summary>The worker calculates the buffers.</summary>
    NeedUpdate = 1,
    UpdateTexture0 = 2,
    UpdateTexture1 = 3,
}
