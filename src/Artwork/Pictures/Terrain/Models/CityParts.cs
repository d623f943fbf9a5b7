namespace Artwork;

/// <summary>
/// What cities are put together from on the map: 1 the player's banners, 2 to 6 his farm, sawmill, quarry, mine and market outside
/// the walls, the same under snow, and the cities themselves by <see cref="BodyOf"/>.
/// </summary>
internal sealed class CityParts : Model
{
    public const int Banners = 1;
    public const int FirstYard = 2;
    public const int Market = 6;

    /// <summary>What is added to the numbers of the yards for those under snow.</summary>
    public const int Snowy = 50;

    /// <summary>The player's colours.</summary>
    private static readonly Vector3 s_blue = new(0.16f, 0.3f, 0.62f);
    private static readonly Vector3 s_gold = new(0.98f, 0.76f, 0.28f);

    /// <summary>Works that look like the yards, from the first one on.</summary>
    private static readonly int[] s_works = [1, 2, 3, 4];

    /// <summary>The part that shows a city of a level in a season.</summary>
    public static int BodyOf(int level, Season season) => level * 10 + (int)season;

    public static Solid RaiseYard(int yard, Season season) =>
        yard == Market ? RaiseMarket(season) : new Works { Season = season }.Raise(s_works[yard - FirstYard]);

    protected override IEnumerable<(string Name, Solid Solid)> Build()
    {
        yield return ($"{Banners}_0", RaiseBanners());
        foreach (var (season, number) in new[] { (Season.Summer, 0), (Season.Winter, Snowy) })
        {
            for (var yard = FirstYard; yard <= Market; yard++)
                yield return ($"{number + yard}_0", RaiseYard(yard, season));
        }

        foreach (var season in Enum.GetValues<Season>())
        {
            for (var level = 1; level <= Cities.Levels; level++)
                yield return ($"{BodyOf(level, season)}_0", new Cities { Season = season }.Raise(level));
        }
    }

    /// <summary>A tall mast with a long flag, in the player's blue and gold; it stands at the city's middle.</summary>
    private static Solid RaiseBanners()
    {
        var solid = new Solid(1);
        AddBanner(solid, Vector3.Zero, 6.6f, 3.4f);
        return solid;
    }

    private static void AddBanner(Solid solid, Vector3 foot, float height, float length)
    {
        solid.AddCone(foot, 0.11f, 0.06f, height, 6, new Vector3(0.5f, 0.38f, 0.24f));
        solid.AddStone(foot + new Vector3(0, height + 0.1f, 0), new Vector3(0.19f), s_gold, 0);
        const int folds = 6;
        for (var i = 0; i < folds; i++)
        {
            var (from, to) = (At(i), At(i + 1));
            var low = new Vector3(0, length * (0.36f - 0.05f * i / folds), 0);
            foreach (var side in (ReadOnlySpan<int>)[-1, 1])
            {
                var outwards = new Vector3(0, 0, side);
                var tint = i is 2 or 3 ? s_gold : s_blue;
                solid.Add(from, from - low, to, outwards, tint);
                solid.Add(to, from - low, to - low, outwards, tint * 0.94f);
            }
        }

        Vector3 At(int fold) => foot + new Vector3(length * fold / folds, height - 0.1f, 0.2f * MathF.Sin(fold * 1.4f));
    }

    /// <summary>The stalls of the market in two rows, with a well between them.</summary>
    private static Solid RaiseMarket(Season season)
    {
        const float size = 0.42f;
        var solid = new Solid(6);
        solid.AddCone(Vector3.Zero, 0.4f, 0.4f, 0.3f, 8, new Vector3(0.66f, 0.62f, 0.56f));
        if (season == Season.Winter)
            solid.LetSnow(0.5f);
        for (var i = 0; i < 6; i++)
            solid.Add(Artwork.Market.Stall((i + i / 3) % 3), new Vector3((i % 3 - 1) * 1.6f, 0, i < 3 ? -1.1f : 1.1f), 0, size);
        solid.AddShadow();
        return solid;
    }
}
