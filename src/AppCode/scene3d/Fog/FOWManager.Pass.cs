using System.Runtime.CompilerServices;
using System.Runtime.InteropServices;

namespace GameEngine.SceneNS;

// One pass. In each texel red is what is seen now, blurred, and green what was ever seen. The buffers keep the size that they
// were made with.
public sealed partial class FOWManager
{
    private static readonly Color32 s_white = new(255, 255, 255, 255);

    /// <summary>Stands for what is being looked for, so that the main thread can drop that, too.</summary>
    private static readonly bool[] s_unfinished = new bool[1];

    /// <summary>The picture that was on screen when the last pass began.</summary>
    private Color32[] _shownPixels = [];

    /// <summary>The result of the last pass.</summary>
    private Color32[] _latestPixels = [];
    private byte[] _red = [];
    private byte[] _nextRed = [];

    /// <summary>Which texels are open in either buffer: a finished copy for the main thread, and the next one.</summary>
    private volatile byte[]? _visible;
    private byte[] _nextVisible = [];
    private int _size;

    private void MakeBuffers()
    {
        if (_visible != null)
            return;

        _size = CheckSize(textureSize);
        var texels = _size * _size;
        (_shownPixels, _latestPixels) = (new Color32[texels], new Color32[texels]);
        (_red, _nextRed, _nextVisible, _visible) = (new byte[texels], new byte[texels], new byte[texels], new byte[texels]);
    }

    [MethodImpl(MethodImplOptions.AggressiveOptimization)]
    internal void UpdateBuffer()
    {
        AdoptRevealers();
        KeepPicture(BlendAfter(_passSeconds));
        foreach (var revealer in _revealers)
        {
            if (revealer.isActive)
                Reveal(revealer);
        }

        for (var i = 0; i < _red.Length; i++)
            _red[i] = _latestPixels[i].r;

        // More would change little and hang the game.
        for (var i = Math.Min(blurIterations, _size); i > 0; i--)
            BlurVisibility();

        for (var i = 0; i < _red.Length; i++)
        {
            ref var texel = ref _latestPixels[i];
            texel.r = _red[i];
            texel.g = Math.Max(texel.g, texel.r);
            _nextVisible[i] = (byte)(texel.r | _shownPixels[i].r);
        }

        (_visible, _nextVisible) = (_nextVisible, _visible!);
    }

    /// <summary>Makes the picture that will be on screen at the end of the pass the first one, and the second one dark.</summary>
    [MethodImpl(MethodImplOptions.AggressiveOptimization)]
    private void KeepPicture(float blend)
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
                SightOf(revealer).RevealDisc(_latestPixels);
                break;
            case FOW_LOSChecks.OnlyOnce:
                RevealUsingCache(revealer);
                break;
            default:
                SightOf(revealer).RevealLines(_latestPixels, s_white);
                break;
        }
    }

    /// <summary>The main thread may write meanwhile; one pass sees one state.</summary>
    private Sight SightOf(Revealer revealer) => new(revealer.pos, revealer.inner, revealer.outer, _size, worldSize);

    private void RevealUsingCache(Revealer revealer)
    {
        var cache = revealer.cachedBuffer;
        if (cache == null || cache == s_unfinished)
        {
            revealer.cachedBuffer = s_unfinished;
            var sight = SightOf(revealer);
            cache = sight.FindVisible();
            (revealer.cachedSize, revealer.cachedX, revealer.cachedY) = (sight.Side, sight.Left, sight.Bottom);
            Interlocked.CompareExchange(ref revealer.cachedBuffer, cache, s_unfinished);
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

    /// <summary>Gives each texel the mean of the nine round it; beyond the edge the edge counts.</summary>
    [MethodImpl(MethodImplOptions.AggressiveOptimization)]
    private void BlurVisibility()
    {
        for (var z = 0; z < _size; z++)
        {
            var here = _red.AsSpan(z * _size, _size);
            var below = _red.AsSpan(Math.Max(z - 1, 0) * _size, _size);
            var above = _red.AsSpan(Math.Min(z + 1, _size - 1) * _size, _size);
            var into = _nextRed.AsSpan(z * _size, _size);
            var middle = here[0] + below[0] + above[0];
            var left = middle;
            for (var x = 0; x < into.Length; x++)
            {
                var right = x + 1 < here.Length ? here[x + 1] + below[x + 1] + above[x + 1] : middle;
                into[x] = (byte)((uint)(left + middle + right) / 9);
                (left, middle) = (middle, right);
            }
        }

        (_red, _nextRed) = (_nextRed, _red);
    }
}
