using System.Runtime.CompilerServices;

namespace GameEngine.SceneNS;

/// <summary>A revealer's circle in texels of the fog's image.</summary>
internal readonly struct Sight
{
    private readonly int _size;
    private readonly int _right;
    private readonly int _top;
    private readonly int _centerX;
    private readonly int _centerZ;

    /// <summary>In world units. A line of sight begins that many texels from the centre, whatever a texel's size: the fog's rules have it so.</summary>
    private readonly float _inner;
    private readonly int _innerSquare;
    private readonly int _outerSquare;

    public Sight(Vector3 place, float inner, float outer, int size, int worldSize)
    {
        var scale = (float)size / worldSize;
        var (x, z) = (place.X + worldSize * 0.5f, place.Z + worldSize * 0.5f);
        (_size, _inner) = (size, inner);
        (Left, _right) = (Edge((x - outer) * scale), Edge((x + outer) * scale));
        (Bottom, _top) = (Edge((z - outer) * scale), Edge((z + outer) * scale));
        _centerX = Math.Clamp(Round(x * scale), 0, size - 1);
        _centerZ = Math.Clamp(Round(z * scale), 0, size - 1);
        _innerSquare = Round(inner * inner * scale * scale);
        _outerSquare = Round(outer * outer * scale * scale);

        int Edge(float place) => Math.Clamp(Round(place), 0, size);
    }

    /// <summary>The first column and row of the circle's window, which is cut to the image.</summary>
    public int Left { get; }

    public int Bottom { get; }

    /// <summary>The window's longer side.</summary>
    public int Side => Math.Max(Math.Max(_right - Left, _top - Bottom), 0);

    /// <summary>Opens the whole circle without marking it as explored.</summary>
    [MethodImpl(MethodImplOptions.AggressiveOptimization)]
    public void RevealDisc(Color32[] texels)
    {
        for (var z = Bottom; z < _top; z++)
        {
            foreach (ref var texel in Row(texels, z, _outerSquare))
                texel.r = 255;
        }
    }

    /// <summary>Opens what can be seen and marks it as explored.</summary>
    [MethodImpl(MethodImplOptions.AggressiveOptimization)]
    public void RevealLines(Color32[] texels, Color32 open)
    {
        var isInside = SeesAllRound;
        for (var z = Bottom; z < _top; z++)
        {
            if (isInside)
            {
                Row(texels, z, Math.Max(Math.Max(_innerSquare, _outerSquare), 1)).Fill(open);
                continue;
            }

            for (var x = Left; x < _right; x++)
            {
                if (Sees(x, z))
                    texels[x + z * _size] = open;
            }
        }
    }

    /// <summary>What can be seen, as a square of flags from the window's first texel on.</summary>
    public bool[] FindVisible()
    {
        var cache = new bool[Side * Side];
        for (var z = Bottom; z < _top; z++)
        {
            for (var x = Left; x < _right; x++)
                cache[x - Left + (z - Bottom) * Side] = Sees(x, z);
        }

        return cache;
    }

    /// <summary>Whether every line of sight begins inside the image.</summary>
    private bool SeesAllRound
    {
        get
        {
            var start = Math.Abs(_inner) + 1;
            return _centerX - start >= 0 && _centerZ - start >= 0 && _centerX + start < _size && _centerZ + start < _size;
        }
    }

    /// <summary>Nothing stands in the way, but a line has to begin inside the image.</summary>
    private bool Sees(int x, int z)
    {
        var (stepX, stepZ) = (x - _centerX, z - _centerZ);
        var square = stepX * stepX + stepZ * stepZ;
        if (square == 0 || square < _innerSquare)
            return true;
        if (square >= _outerSquare)
            return false;

        var part = _inner / MathF.Sqrt(square);
        var (startX, startZ) = (_centerX + Round(stepX * part), _centerZ + Round(stepZ * part));
        return (uint)startX < (uint)_size && (uint)startZ < (uint)_size;
    }

    /// <summary>The part of a row that lies nearer to the centre than the square's root.</summary>
    private Span<Color32> Row(Color32[] texels, int z, int square)
    {
        var left = square - (z - _centerZ) * (z - _centerZ);
        if (left <= 0)
            return [];

        var reach = (int)MathF.Ceiling(MathF.Sqrt(left)) - 1;
        var first = Math.Max(Left, _centerX - reach);
        var end = Math.Min(_right, _centerX + reach + 1);
        return end > first ? texels.AsSpan(first + z * _size, end - first) : [];
    }

    /// <summary>To the nearest number, halves to the even one.</summary>
    private static int Round(float value) => (int)MathF.Round(value);
}
