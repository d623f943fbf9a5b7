namespace Artwork;

internal sealed partial class InkPicture
{
    /// <summary>How many points a dab of colour reaches.</summary>
    private const int Reach = 2;

    /// <summary>Lays smooth colours on anew in dabs, as a brush does.</summary>
    public void Brush()
    {
        var smooth = _colors.ToArray();
        Parallel.For(0, height, y =>
        {
            for (var x = 0; x < width; x++)
                _colors[y * width + x] = Dab(smooth, x, y);
        });
    }

    /// <summary>The mean colour of the calmest of the four squares that touch a point, so that edges stay sharp.</summary>
    private Vector3 Dab(Vector3[] colors, int x, int y)
    {
        const float Count = (Reach + 1) * (Reach + 1);
        var (calmest, least) = (Vector3.Zero, float.MaxValue);
        for (var corner = 0; corner < 4; corner++)
        {
            var (left, top) = (x - corner % 2 * Reach, y - corner / 2 * Reach);
            var (sum, squares) = (Vector3.Zero, 0f);
            for (var i = 0; i <= Reach; i++)
            {
                for (var j = 0; j <= Reach; j++)
                {
                    var color = colors[Math.Clamp(top + j, 0, height - 1) * width + Math.Clamp(left + i, 0, width - 1)];
                    sum += color;
                    squares += color.LengthSquared();
                }
            }

            var unrest = squares / Count - (sum / Count).LengthSquared();
            if (unrest < least)
                (calmest, least) = (sum / Count, unrest);
        }

        return calmest;
    }
}
