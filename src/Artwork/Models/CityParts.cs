namespace Artwork;

/// <summary>
/// The models from which the templates of cities are assembled. Id 1 is the player's banner, and <see cref="GetPartId"/> returns the
/// ids of cities and yards.
/// </summary>
internal sealed class CityParts : Model
{
    public const int BannerId = 1;
    private const int FlagFoldCount = 9;

    /// <summary>The player's colors.</summary>
    private static readonly Vector3 s_blue = new(0.16f, 0.3f, 0.62f);
    private static readonly Vector3 s_gold = new(0.98f, 0.76f, 0.28f);

    /// <summary>The player's yards, each without and with snow.</summary>
    public static IEnumerable<(int Part, Yard Yard, Season Season)> Yards =>
        from item in Yard.All.Index()
        from season in new[] { Season.Summer, Season.Winter }
        select (GetPartId(Cities.LevelCount + 1 + item.Index, season), item.Item, season);

    /// <summary>The id of a city's model for a level and season. The levels after the largest city are the player's yards.</summary>
    public static int GetPartId(int level, Season season) => level * 10 + (int)season;

    protected override IEnumerable<(string Name, MeshBuilder Mesh)> Build()
    {
        yield return ($"{BannerId}_0", BuildBanner());
        foreach (var (part, yard, season) in Yards)
            yield return ($"{part}_0", yard.BuildMesh(season));

        foreach (var season in Enum.GetValues<Season>())
        {
            for (var level = 1; level <= Cities.LevelCount; level++)
                yield return ($"{GetPartId(level, season)}_0", new Cities { Season = season }.BuildMesh(level));
        }
    }

    /// <summary>A tall mast with a long flag in the player's blue and gold. It stands in the center of the city.</summary>
    private static MeshBuilder BuildBanner()
    {
        var mesh = new MeshBuilder(1);
        AddBanner(mesh, Vector3.Zero, 6.6f, 3.4f);
        return mesh;
    }

    private static void AddBanner(MeshBuilder mesh, Vector3 baseCenter, float height, float length)
    {
        mesh.AddCone(baseCenter, 0.11f, 0.06f, height, 6, new Vector3(0.5f, 0.38f, 0.24f));
        mesh.AddStone(baseCenter + new Vector3(0, height + 0.1f, 0), new Vector3(0.19f), s_gold, 0);
        foreach (var side in (ReadOnlySpan<int>)[-1, 1])
        {
            var surface = mesh.CreateSurfaceId();
            for (var i = 0; i < 2 * FlagFoldCount; i++)
            {
                var (fold, row, tint) = (i / 2, i % 2, i / 2 is > 2 and < 6 ? s_gold : s_blue);
                var (a, b, c, d) = (At(fold, row), At(fold + 1, row), At(fold, row + 1), At(fold + 1, row + 1));
                mesh.Add(a, side < 0 ? b : c, side < 0 ? c : b);
                mesh.Add(b, side < 0 ? d : c, side < 0 ? c : d);

                MeshBuilder.Vertex At(int fold, int row) => new(PointAt((float)fold / FlagFoldCount, row / 2f), tint, 0, 0, surface);
            }
        }

        // The end of the flag is forked like a swallow's tail.
        Vector3 PointAt(float along, float down) => baseCenter + new Vector3(
            length * along * (1 - (down == 0.5f ? 0.2f * along * along : 0)),
            height - 0.1f - length * (0.36f * down + 0.04f * along * (1 - down)) - 0.05f * MathF.Sin(along * 9),
            0.24f * along * MathF.Sin(along * 11 + down));
    }
}
