using System.Runtime.InteropServices;

namespace Platform;

/// <summary>
/// Alpha bleeding: gives empty texels their neighbors' color, but keeps their alpha of
/// 0. Texture filtering would otherwise darken edges, because empty texels are black.
/// </summary>
internal static class AlphaBleed
{
    /// <summary>Changes only empty texels. Their new color doesn't spread further.</summary>
    public static void Apply(Span<Color32> pixels, int width)
    {
        var texels = MemoryMarshal.Cast<Color32, uint>(pixels);
        if (!texels.Contains(0u) || !texels.ContainsAnyExcept(0u))
            return;

        var height = pixels.Length / width;
        for (var y = 0; y < height; y++)
        {
            var low = Math.Max(y - 1, 0);
            var high = Math.Min(y + 1, height - 1);
            if (!texels[(low * width)..((high + 1) * width)].ContainsAnyExcept(0u))
                continue;

            for (var x = 0; x < width; x++)
            {
                if (texels[y * width + x] == 0)
                    pixels[y * width + x] = AverageNeighbors(pixels, width, Math.Max(x - 1, 0), Math.Min(x + 1, width - 1), low, high);
            }
        }
    }

    private static Color32 AverageNeighbors(ReadOnlySpan<Color32> pixels, int width, int left, int right, int low, int high)
    {
        int r = 0, g = 0, b = 0, count = 0;
        for (var y = low; y <= high; y++)
        {
            foreach (var pixel in pixels.Slice(y * width + left, right - left + 1))
            {
                if (pixel.a == 0)
                    continue;

                r += pixel.r;
                g += pixel.g;
                b += pixel.b;
                count++;
            }
        }

        return count == 0 ? default : new Color32((byte)(r / count), (byte)(g / count), (byte)(b / count), 0);
    }
}
