namespace Artwork;

internal sealed partial class InkPicture
{
    /// <summary>Gives smooth colors the look of brush strokes. This is a Kuwahara filter.</summary>
    /// <param name="reach">The size of the strokes in pixels.</param>
    public void Brush(int reach)
    {
        var smooth = _colors.ToArray();
        Parallel.For(0, height, y =>
        {
            for (var x = 0; x < width; x++)
                _colors[y * width + x] = Dab(smooth, reach, x, y);
        });
    }

    /// <summary>Returns the mean color of the most uniform of the four squares that touch a pixel, so that edges stay sharp.</summary>
    private Vector3 Dab(Vector3[] colors, int reach, int x, int y)
    {
        float count = (reach + 1) * (reach + 1);
        var (best, least) = (Vector3.Zero, float.MaxValue);
        for (var corner = 0; corner < 4; corner++)
        {
            var (left, top) = (x - corner % 2 * reach, y - corner / 2 * reach);
            var (sum, squares) = (Vector3.Zero, 0f);
            for (var i = 0; i <= reach; i++)
            {
                for (var j = 0; j <= reach; j++)
                {
                    var color = colors[Math.Clamp(top + j, 0, height - 1) * width + Math.Clamp(left + i, 0, width - 1)];
                    sum += color;
                    squares += color.LengthSquared();
                }
            }

            var variance = squares / count - (sum / count).LengthSquared();
            if (variance < least)
                (best, least) = (sum / count, variance);
        }

        return best;
    }
}
