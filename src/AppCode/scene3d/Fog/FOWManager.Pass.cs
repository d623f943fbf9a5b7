using System.Diagnostics;
using System.Runtime.CompilerServices;
using System.Runtime.InteropServices;

namespace GameEngine.SceneNS;

// A pass calculates the fog's texture. Red is the current visibility, blurred; green is set for everything that was ever visible. The
// buffers keep their initial size, even if textureSize changes.
public sealed partial class FOWManager
{
    private static readonly Color32 s_white = new(255, 255, 255, 255);

    /// <summary>Marks a cache that is being computed. If the main thread resets it meanwhile, the outdated result isn't stored.</summary>
    private static readonly bool[] s_unfinishedCache = new bool[1];

    /// <summary>The image on the screen at the end of the last pass, from which the transition to the new result starts.</summary>
    private Color32[] _shownPixels = [];

    /// <summary>The result of the last pass.</summary>
    private Color32[] _latestPixels = [];

    // The red channel before and after an iteration of the blur.
    private byte[] _redChannel = [];
    private byte[] _nextRedChannel = [];

    /// <summary>
    /// Texels that are visible in the shown or in the latest image. The main thread reads this array while a pass fills the other one.
    /// </summary>
    private volatile byte[]? _visibleTexels;
    private byte[] _nextVisibleTexels = [];

    /// <summary>The width and height of the texture and of the buffers.</summary>
    private int _size;

    /// <summary>Held during a pass, which may run on either thread.</summary>
    private readonly Lock _passLock = new();

    private readonly AutoResetEvent _passRequested = new(false);
    private volatile bool _isStopping;
    private Thread? _workerThread;
    private float _lastPassDuration;

    private void CreateBuffers()
    {
        if (_visibleTexels != null)
            return;

        _size = ValidateTextureSize(textureSize);
        var texels = _size * _size;
        (_shownPixels, _latestPixels) = (new Color32[texels], new Color32[texels]);
        (_redChannel, _nextRedChannel, _nextVisibleTexels, _visibleTexels) =
            (new byte[texels], new byte[texels], new byte[texels], new byte[texels]);
    }

    [MethodImpl(MethodImplOptions.AggressiveOptimization)]
    internal void UpdateBuffer()
    {
        ApplyQueuedRevealers();
        StoreShownImage(GetBlendFactorAfter(_lastPassDuration));
        foreach (var revealer in _revealers)
        {
            if (revealer.isActive)
                Reveal(revealer);
        }

        for (var i = 0; i < _redChannel.Length; i++)
            _redChannel[i] = _latestPixels[i].r;

        // Limited, because thousands of iterations would take too long.
        for (var i = Math.Min(blurIterations, _size); i > 0; i--)
            BlurVisibility();

        for (var i = 0; i < _redChannel.Length; i++)
        {
            ref var texel = ref _latestPixels[i];
            texel.r = _redChannel[i];
            texel.g = Math.Max(texel.g, texel.r);
            _nextVisibleTexels[i] = (byte)(texel.r | _shownPixels[i].r);
        }

        (_visibleTexels, _nextVisibleTexels) = (_nextVisibleTexels, _visibleTexels!);
    }

    /// <summary>
    /// Stores the image that will be on the screen after the pass, and clears the visibility, which the pass calculates again.
    /// </summary>
    [MethodImpl(MethodImplOptions.AggressiveOptimization)]
    private void StoreShownImage(float blend)
    {
        var shown = MemoryMarshal.AsBytes(_shownPixels.AsSpan());
        var latest = MemoryMarshal.AsBytes(_latestPixels.AsSpan());
        if (blend >= 1)
        {
            latest.CopyTo(shown);
        }
        else
        {
            for (var i = 0; i < shown.Length; i++)
                shown[i] = (byte)(shown[i] + (latest[i] - shown[i]) * blend);
        }

        for (var i = 0; i < latest.Length; i += 4)
            latest[i] = 0;
    }

    private void Reveal(Revealer revealer)
    {
        switch (revealer.los)
        {
            case FOW_LOSChecks.None:
                CreateRevealCircle(revealer).RevealDisc(_latestPixels);
                break;
            case FOW_LOSChecks.OnlyOnce:
                RevealUsingCache(revealer);
                break;
            default:
                CreateRevealCircle(revealer).RevealLineOfSight(_latestPixels, s_white);
                break;
        }
    }

    /// <summary>Copies the revealer's values, because the main thread may change them during the pass.</summary>
    private RevealCircle CreateRevealCircle(Revealer revealer) => new(revealer.pos, revealer.inner, revealer.outer, _size, worldSize);

    private void RevealUsingCache(Revealer revealer)
    {
        var cache = revealer.cachedBuffer;
        if (cache == null || cache == s_unfinishedCache)
        {
            revealer.cachedBuffer = s_unfinishedCache;
            var circle = CreateRevealCircle(revealer);
            cache = circle.GetVisibleTexels();
            (revealer.cachedSize, revealer.cachedX, revealer.cachedY) = (circle.SideLength, circle.Left, circle.Bottom);
            Interlocked.CompareExchange(ref revealer.cachedBuffer, cache, s_unfinishedCache);
        }

        var (size, left, bottom) = (revealer.cachedSize, revealer.cachedX, revealer.cachedY);
        for (var z = 0; z < size && bottom + z < _size; z++)
        {
            for (var x = 0; x < size && left + x < _size; x++)
            {
                if (cache[x + z * size])
                    _latestPixels[left + x + (bottom + z) * _size] = s_white;
            }
        }
    }

    /// <summary>3×3 box blur, clamped at the edges.</summary>
    [MethodImpl(MethodImplOptions.AggressiveOptimization)]
    private void BlurVisibility()
    {
        for (var z = 0; z < _size; z++)
        {
            var row = _redChannel.AsSpan(z * _size, _size);
            var rowBelow = _redChannel.AsSpan(Math.Max(z - 1, 0) * _size, _size);
            var rowAbove = _redChannel.AsSpan(Math.Min(z + 1, _size - 1) * _size, _size);
            var result = _nextRedChannel.AsSpan(z * _size, _size);
            var middle = row[0] + rowBelow[0] + rowAbove[0];
            var left = middle;
            for (var x = 0; x < result.Length; x++)
            {
                var right = x + 1 < row.Length ? row[x + 1] + rowBelow[x + 1] + rowAbove[x + 1] : middle;
                result[x] = (byte)((uint)(left + middle + right) / 9);
                (left, middle) = (middle, right);
            }
        }

        (_redChannel, _nextRedChannel) = (_nextRedChannel, _redChannel);
    }

    private void StartWorker()
    {
        if (_workerThread != null)
            return;

        _isStopping = false;
        _workerThread = new Thread(RunWorker) { IsBackground = true, Name = "fog of war" };
        _workerThread.Start();
    }

    private void StopWorker()
    {
        _isStopping = true;
        _passRequested.Set();
        _workerThread?.Join();
        _workerThread = null;
        if (_state == FOW_State.NeedUpdate)
            _state = FOW_State.Blending;
    }

    private void RunWorker()
    {
        while (!_isStopping)
        {
            _passRequested.WaitOne();
            if (_isStopping || _state != FOW_State.NeedUpdate)
                continue;

            var start = Stopwatch.GetTimestamp();
            try
            {
                lock (_passLock)
                    UpdateBuffer();
            }
            catch (Exception exception)
            {
                // Scripts may set invalid values for the revealers. An unhandled exception in this thread would terminate the game.
                GameConsole.LogException(exception);
            }

            _lastPassDuration = (int)Stopwatch.GetElapsedTime(start).TotalMilliseconds * 0.001f;
            _state = FOW_State.UpdateTexture0;
        }
    }
}
