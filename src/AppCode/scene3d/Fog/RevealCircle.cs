using System.Runtime.CompilerServices;

namespace GameEngine.SceneNS;

/// <summary>A revealer's circle, in texels of the fog's texture.</summary>
internal readonly struct RevealCircle
{
    private readonly int _size;
    private readonly int _right;
    private readonly int _top;
    private readonly int _centerX;
    private readonly int _centerZ;

    /// <summary>
    /// The inner radius in world units. Lines of sight intentionally start this number of texels from the center, without conversion.
    /// </summary>
    private readonly float _innerRadius;

    private readonly int _innerRadiusSquared;
    private readonly int _outerRadiusSquared;

    public RevealCircle(Vector3 position, float innerRadius, float outerRadius, int textureSize, int worldSize)
    {
        var scale = (float)textureSize / worldSize;
        var (x, z) = (position.X + worldSize * 0.5f, position.Z + worldSize * 0.5f);
        (_size, _innerRadius) = (textureSize, innerRadius);
        (Left, _right) = (Edge((x - outerRadius) * scale), Edge((x + outerRadius) * scale));
        (Bottom, _top) = (Edge((z - outerRadius) * scale), Edge((z + outerRadius) * scale));
        _centerX = Math.Clamp(Round(x * scale), 0, textureSize - 1);
        _centerZ = Math.Clamp(Round(z * scale), 0, textureSize - 1);
        _innerRadiusSquared = Round(innerRadius * innerRadius * scale * scale);
        _outerRadiusSquared = Round(outerRadius * outerRadius * scale * scale);

        int Edge(float texel) => Math.Clamp(Round(texel), 0, textureSize);
    }

    /// <summary>The first column and row of the circle's bounding box, clipped to the texture.</summary>
    public int Left { get; }

    public int Bottom { get; }

    /// <summary>The longer side of the bounding box.</summary>
    public int SideLength => Math.Max(Math.Max(_right - Left, _top - Bottom), 0);

    /// <summary>Whether all lines of sight start inside the texture.</summary>
    private bool AllLinesStartInside
    {
        get
        {
            var start = Math.Abs(_innerRadius) + 1;
            return _centerX - start >= 0 && _centerZ - start >= 0 && _centerX + start < _size && _centerZ + start < _size;
        }
    }

    /// <summary>Reveals the whole circle, but leaves it to the pass to mark it as explored.</summary>
    [MethodImpl(MethodImplOptions.AggressiveOptimization)]
    public void RevealDisc(Color32[] texels)
    {
        for (var z = Bottom; z < _top; z++)
        {
            foreach (ref var texel in GetRowInRadius(texels, z, _outerRadiusSquared))
                texel.r = 255;
        }
    }

    /// <summary>Reveals everything in the line of sight and marks it as explored.</summary>
    [MethodImpl(MethodImplOptions.AggressiveOptimization)]
    public void RevealLineOfSight(Color32[] texels, Color32 color)
    {
        var isInside = AllLinesStartInside;
        for (var z = Bottom; z < _top; z++)
        {
            if (isInside)
            {
                GetRowInRadius(texels, z, Math.Max(Math.Max(_innerRadiusSquared, _outerRadiusSquared), 1)).Fill(color);
                continue;
            }

            for (var x = Left; x < _right; x++)
            {
                if (IsVisible(x, z))
                    texels[x + z * _size] = color;
            }
        }
    }

    /// <summary>Returns which texels of the bounding box are in the line of sight, as a square array.</summary>
    public bool[] GetVisibleTexels()
    {
        var cache = new bool[SideLength * SideLength];
        for (var z = Bottom; z < _top; z++)
        {
            for (var x = Left; x < _right; x++)
                cache[x - Left + (z - Bottom) * SideLength] = IsVisible(x, z);
        }

        return cache;
    }

    /// <summary>Whether a texel is in the line of sight. There are no obstacles, but the line has to start inside the texture.</summary>
    private bool IsVisible(int x, int z)
    {
        var (stepX, stepZ) = (x - _centerX, z - _centerZ);
        var squaredDistance = stepX * stepX + stepZ * stepZ;
        if (squaredDistance == 0 || squaredDistance < _innerRadiusSquared)
            return true;
        if (squaredDistance >= _outerRadiusSquared)
            return false;

        // In this order, because a radius halfway between two texels must be rounded equally at any distance.
        var distance = MathF.Sqrt(squaredDistance);
        var (startX, startZ) = (_centerX + Round(stepX / distance * _innerRadius), _centerZ + Round(stepZ / distance * _innerRadius));
        return (uint)startX < (uint)_size && (uint)startZ < (uint)_size;
    }

    /// <summary>Returns the texels of a row that are within a radius of the center.</summary>
    private Span<Color32> GetRowInRadius(Color32[] texels, int z, int radiusSquared)
    {
        var remaining = radiusSquared - (z - _centerZ) * (z - _centerZ);
        if (remaining <= 0)
            return [];

        var halfWidth = (int)MathF.Ceiling(MathF.Sqrt(remaining)) - 1;
        var first = Math.Max(Left, _centerX - halfWidth);
        var end = Math.Min(_right, _centerX + halfWidth + 1);
        return end > first ? texels.AsSpan(first + z * _size, end - first) : [];
    }

    /// <summary>Rounds to the nearest integer. Numbers halfway between two integers become the even one.</summary>
    private static int Round(float value) => (int)MathF.Round(value);
}
