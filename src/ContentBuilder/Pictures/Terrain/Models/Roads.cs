namespace ContentBuilder;

/// <summary>Pieces of road by their shape: 1 leads to the next column, 2 to the last one, 4 to the last row, 8 to the next one.</summary>
internal sealed class Roads : Model
{
    /// <summary>Half a square.</summary>
    private const float Side = 2;

    /// <summary>Half the road's width, and with the part that fades into the ground.</summary>
    private const float Half = 0.5f;
    private const float Outer = 1;

    /// <summary>The game puts them 0.3 above the ground.</summary>
    private const float Height = -0.27f;

    private static readonly float[] s_lines = [-Side, -Outer, -Half, Half, Outer, Side];

    private Vector3 Color => Season switch
    {
        Season.Winter => new Vector3(0.72f, 0.69f, 0.64f),
        Season.Autumn => new Vector3(0.66f, 0.53f, 0.38f),
        _ => new Vector3(0.71f, 0.6f, 0.43f),
    };

    protected override IEnumerable<(string Name, Solid Solid)> Build()
    {
        for (var shape = 1; shape <= 15; shape++)
        {
            var solid = new Solid(shape);
            if (shape is 5 or 6 or 9 or 10)
                AddBend(solid, shape);
            else
                AddWays(solid, shape);
            yield return ($"{shape}_0", solid);
        }
    }

    /// <summary>Goes straight from one side of the square to the other, so that steps make an even slope.</summary>
    private void AddBend(Solid solid, int shape)
    {
        var (x, z) = ((shape & 1) != 0 ? Side : -Side, (shape & 8) != 0 ? Side : -Side);
        Span<float> edges = [-Outer, -Half, Half, Outer];
        for (var i = 1; i < edges.Length; i++)
        {
            // What is near the corner on one side is so on the other.
            var (low, high) = (Ends(edges[i - 1]), Ends(edges[i]));
            solid.AddFlat(low.From, low.To, high.To);
            solid.AddFlat(low.From, high.To, high.From);
        }

        (Solid.Corner From, Solid.Corner To) Ends(float edge)
        {
            var clear = MathF.Abs(edge) > Half ? 1 : 0;
            return (At(x, edge * MathF.Sign(z), clear), At(edge * MathF.Sign(x), z, clear));
        }
    }

    private void AddWays(Solid solid, int shape)
    {
        for (var row = 1; row < s_lines.Length; row++)
        {
            for (var column = 1; column < s_lines.Length; column++)
            {
                var (a, b) = (Corner(column - 1, row - 1), Corner(column, row - 1));
                var (c, d) = (Corner(column - 1, row), Corner(column, row));
                if (a.Clear + b.Clear + c.Clear + d.Clear == 4)
                    continue;

                // The cut between the triangles leads away from the road, which rounds its corners.
                if (a.Clear + d.Clear > b.Clear + c.Clear)
                    (a, b, c, d) = (b, d, a, c);
                solid.AddFlat(a, b, d);
                solid.AddFlat(a, d, c);
            }
        }

        Solid.Corner Corner(int column, int row)
        {
            var (x, z) = (s_lines[column], s_lines[row]);
            var isRoad = (MathF.Abs(z) <= Half && (MathF.Abs(x) <= Half || (shape & (x > 0 ? 1 : 2)) != 0))
                || (MathF.Abs(x) <= Half && (shape & (z > 0 ? 8 : 4)) != 0);
            return At(x, z, isRoad ? 0 : 1);
        }
    }

    /// <summary>Places are told from the middle of the square, which stands on its low corner.</summary>
    private Solid.Corner At(float x, float z, float clear) => new(new Vector3(Side + x, Height, Side + z), Color, 0, clear);
}
