namespace ContentBuilder;

/// <summary>Mountains by size: 1 and 2 hills, 3 and 4 mountains, 5 a crag, 6 a high peak.</summary>
internal sealed class Mountains : Model
{
    /// <summary>Triangles across a mountain.</summary>
    private const int Steps = 15;

    private static readonly Kind[] s_kinds =
    [
        new(10, 2.1f, 3, 0.9f, 0.1f, 2), new(14, 3.2f, 4, 0.95f, 0.14f, 2), new(18, 8.5f, 3, 1.25f, 0.42f, 0.8f),
        new(24, 12.5f, 4, 1.3f, 0.42f, 0.62f), new(12, 8, 2, 0.85f, 0.42f, 2), new(32, 18.5f, 5, 1.4f, 0.42f, 0.5f),
    ];

    protected override IEnumerable<(string Name, Solid Solid)> Build()
    {
        for (var i = 0; i < s_kinds.Length; i++)
            yield return ($"{i + 1}_0", Raise(i + 1, s_kinds[i]));
    }

    private Solid Raise(int seed, Kind kind)
    {
        var solid = new Solid(seed * 17);
        var peaks = MakePeaks(solid, kind);
        var corners = new Vector3[Steps + 1, Steps + 1];
        for (var row = 0; row <= Steps; row++)
        {
            for (var column = 0; column <= Steps; column++)
            {
                // Every other row is shifted, which makes the triangles even.
                var place = new Vector2(column + row % 2 * 0.5f - 0.25f, row) / Steps - new Vector2(0.5f);
                place += new Vector2(solid.Random(-0.3f, 0.3f), solid.Random(-0.3f, 0.3f)) / Steps;
                corners[row, column] = new Vector3(place.X * kind.Width, HeightAt(kind, peaks, place * 2) * kind.Height, place.Y * kind.Width);
            }
        }

        for (var row = 0; row < Steps; row++)
        {
            for (var column = 0; column < Steps; column++)
            {
                var (a, b, c, d) = (corners[row, column], corners[row, column + 1], corners[row + 1, column], corners[row + 1, column + 1]);
                AddFace(solid, kind, a, b, row % 2 == 0 ? c : d);
                AddFace(solid, kind, row % 2 == 0 ? b : a, c, d);
            }
        }

        if (!kind.IsHill)
            solid.AddShadow(kind.Height * 0.3f);
        return solid;
    }

    /// <summary>A main peak in the middle, and lower ones around it.</summary>
    private static Peak[] MakePeaks(Solid solid, Kind kind)
    {
        var peaks = new Peak[kind.Peaks];
        for (var i = 0; i < peaks.Length; i++)
        {
            var (sin, cos) = MathF.SinCos(i * 2.2f + solid.Random(0, 0.7f));
            var away = i == 0 ? 0.08f : solid.Random(0.34f, 0.46f);
            peaks[i] = new Peak(new Vector2(cos, sin) * away, i == 0 ? 1 : solid.Random(0.45f, 0.72f), i == 0 ? 0.9f : 0.56f);
        }

        return peaks;
    }

    /// <param name="place">From -1 to 1.</param>
    private static float HeightAt(Kind kind, Peak[] peaks, Vector2 place)
    {
        var height = 0f;
        foreach (var peak in peaks)
        {
            var offset = place - peak.Place;
            var (angle, away) = (MathF.Atan2(offset.Y, offset.X), offset.Length());

            // Ridges run down from each peak, with gullies between them.
            var gully = 0.5f - 0.5f * MathF.Cos(angle * 5 + peak.Height * 40 + away * 2.5f);
            var slope = Math.Max(0, 1 - away * (1 + kind.Gullies * gully * Math.Min(away * 4, 1)) / peak.Reach);
            height = Math.Max(height, peak.Height * MathF.Pow(slope, kind.Sharp));
        }

        return height;
    }

    private void AddFace(Solid solid, Kind kind, Vector3 a, Vector3 b, Vector3 c)
    {
        if (a.Y + b.Y + c.Y < 0.03f * kind.Height)
            return;

        var normal = Vector3.Normalize(Vector3.Cross(b - a, c - a));
        var middle = (a.Y + b.Y + c.Y) / 3;
        var tint = TintOf(solid, kind, MathF.Abs(normal.Y), middle);
        solid.AddFlat(Corner(a), Corner(b), Corner(c));

        // The foot fades into whatever ground it stands on, which shows through low hills.
        Solid.Corner Corner(Vector3 place) =>
            new(place, tint, 0, 1 - Tint.Step(0, Math.Min(kind.Height * 0.5f, 1.7f), place.Y) * (kind.IsHill ? 0.6f : 1));
    }

    /// <param name="flat">1 for level ground to 0 for a wall.</param>
    private Vector3 TintOf(Solid solid, Kind kind, float flat, float height)
    {
        var moss = Season switch
        {
            _ when Snow || Season == Season.Winter => new Vector3(0.82f, 0.86f, 0.9f),
            Season.Autumn => new Vector3(0.64f, 0.54f, 0.37f),
            _ => new Vector3(0.57f, 0.58f, 0.39f),
        };
        var rock = Vector3.Lerp(new Vector3(0.46f, 0.42f, 0.39f), new Vector3(0.6f, 0.55f, 0.49f), solid.Random(0, 1));
        var bare = Math.Max(Tint.Step(0.88f, 0.74f, flat), Tint.Step(2.4f, 5, height));
        var tint = Vector3.Lerp(moss * solid.Random(0.93f, 1.07f), rock, bare);

        var from = Season == Season.Winter || Snow ? Math.Min(kind.SnowFrom, 0.9f) - 0.45f : Season == Season.Summer ? kind.SnowFrom + 0.1f : kind.SnowFrom;
        var snow = Tint.Step(from - 0.05f, from + 0.08f, height / kind.Height + solid.Random(-0.05f, 0.05f)) * Tint.Step(0.24f, 0.42f, flat);
        return Vector3.Lerp(tint, new Vector3(0.94f, 0.97f, 1), snow);
    }

    /// <param name="Sharp">Above 1 for slopes that grow steeper upwards.</param>
    /// <param name="Gullies">How deep they cut into the slopes.</param>
    /// <param name="SnowFrom">The part of the height from which on snow lies; above 1 for none.</param>
    private sealed record Kind(float Width, float Height, int Peaks, float Sharp, float Gullies, float SnowFrom)
    {
        public bool IsHill => Height < 5;
    }

    /// <param name="Reach">How far its slopes go.</param>
    private readonly record struct Peak(Vector2 Place, float Height, float Reach);
}
