namespace Artwork.Maps;

/// <summary>A grid of numbers for the squares of a map or for their corners.</summary>
internal sealed class FloatGrid(int size)
{
    public int Size { get; } = size;

    public float[] Values { get; } = new float[size * size];

    public ref float this[int x, int y] => ref Values[y * Size + x];

    /// <summary>The interpolated value at a position. Positions outside the grid have the value of its edge.</summary>
    public float Sample(Vector2 position)
    {
        var x = Math.Clamp(position.X, 0, Size - 1.001f);
        var y = Math.Clamp(position.Y, 0, Size - 1.001f);
        var (i, j) = ((int)x, (int)y);
        return float.Lerp(
            float.Lerp(this[i, j], this[i + 1, j], x - i),
            float.Lerp(this[i, j + 1], this[i + 1, j + 1], x - i), y - j);
    }

    /// <summary>Calculates all values, with rows in parallel.</summary>
    public FloatGrid Fill(Func<int, int, float> getValue)
    {
        Parallel.For(0, Size, y =>
        {
            for (var x = 0; x < Size; x++)
                this[x, y] = getValue(x, y);
        });
        return this;
    }

    /// <summary>Returns the mean values of the surroundings (a box blur).</summary>
    public FloatGrid Blur(int radius)
    {
        var across = new FloatGrid(Size);
        var result = new FloatGrid(Size);
        Parallel.For(0, Size, y => Slide(x => ref this[x, y], x => ref across[x, y]));
        Parallel.For(0, Size, x => Slide(y => ref across[x, y], y => ref result[x, y]));
        return result;

        void Slide(LineAccessor from, LineAccessor to)
        {
            var sum = 0f;
            for (var i = -radius; i < radius; i++)
                sum += from(Math.Max(i, 0));
            for (var i = 0; i < Size; i++)
            {
                sum += from(Math.Min(i + radius, Size - 1));
                to(i) = sum / (2 * radius + 1);
                sum -= from(Math.Max(i - radius, 0));
            }
        }
    }

    /// <summary>The distance from each point to the nearest one that meets a condition, in map squares.</summary>
    public static FloatGrid CreateDistanceField(int size, Func<int, int, bool> isGoal)
    {
        const float diagonal = 1.4142f;
        var field = new FloatGrid(size).Fill((x, y) => isGoal(x, y) ? 0 : 2 * size);
        for (var y = 0; y < size; y++)
        {
            for (var x = 0; x < size; x++)
                field.Relax(x, y, (-1, 0, 1), (0, -1, 1), (-1, -1, diagonal), (1, -1, diagonal));
        }

        for (var y = size - 1; y >= 0; y--)
        {
            for (var x = size - 1; x >= 0; x--)
                field.Relax(x, y, (1, 0, 1), (0, 1, 1), (1, 1, diagonal), (-1, 1, diagonal));
        }

        return field;
    }

    private void Relax(int x, int y, params ReadOnlySpan<(int X, int Y, float Length)> steps)
    {
        ref var value = ref this[x, y];
        foreach (var (stepX, stepY, length) in steps)
        {
            if ((uint)(x + stepX) < (uint)Size && (uint)(y + stepY) < (uint)Size)
                value = Math.Min(value, this[x + stepX, y + stepY] + length);
        }
    }

    private delegate ref float LineAccessor(int i);
}
