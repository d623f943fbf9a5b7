namespace Artwork;

/// <summary>Colours that are laid on in dabs, as a brush does it, instead of smoothly.</summary>
internal sealed class BrushPicture(int width, int height)
{
    /// <summary>How far a dab reaches.</summary>
    private const int Reach = 3;

    private readonly Vector3[] _colors = new Vector3[width * height];
    private readonly float[] _depths = new float[width * height];

    public int Width => width;

    public int Height => height;

    public void Set(int x, int y, Vector3 color, float depth)
    {
        _colors[y * width + x] = color;
        _depths[y * width + x] = depth;
    }

    public InkPicture ToInk()
    {
        var picture = new InkPicture(width, height);
        Parallel.For(0, height, y =>
        {
            for (var x = 0; x < width; x++)
                picture.Set(x, y, Dab(x, y), _depths[y * width + x]);
        });
        picture.Ink(new(0.07f, 0.07f, 0.09f));
        return picture;
    }

    /// <summary>The mean colour of the calmest of the four squares that touch a point: edges stay sharp.</summary>
    private Vector3 Dab(int x, int y)
    {
        var (best, calmest) = (Vector3.Zero, float.MaxValue);
        for (var corner = 0; corner < 4; corner++)
        {
            var (left, top) = (x - corner % 2 * Reach, y - corner / 2 * Reach);
            var (sum, squares) = (Vector3.Zero, 0f);
            for (var i = 0; i <= Reach; i++)
            {
                for (var j = 0; j <= Reach; j++)
                {
                    var color = _colors[Math.Clamp(top + j, 0, height - 1) * width + Math.Clamp(left + i, 0, width - 1)];
                    sum += color;
                    squares += color.LengthSquared();
                }
            }

            var mean = sum / ((Reach + 1) * (Reach + 1));
            var unrest = squares / ((Reach + 1) * (Reach + 1)) - mean.LengthSquared();
            if (unrest < calmest)
                (best, calmest) = (mean, unrest);
        }

        return best;
    }
}
