namespace Artwork;

/// <summary>
/// A building of the player outside the walls of his city. The game's table of buildings and ".draw" files refer to it by name.
/// </summary>
/// <param name="Position">World units to the east and north of the city's center.</param>
internal sealed record Yard(string Name, Vector3 Position, Func<Season, MeshBuilder> BuildMesh)
{
    /// <summary>There is space for small yards at (5.6, -10.6) and (-10, -10.4).</summary>
    public static readonly IReadOnlyList<Yard> All =
    [
        new("farm", new(-11.2f, 0, -5.6f), static season => BuildWorks(1, season)),
        new("sawmill", new(-10.6f, 0, 6.4f), static season => BuildWorks(2, season)),
        new("quarry", new(8.2f, 0, 8), static season => BuildWorks(3, season)),
        new("mine", new(13.6f, 0, 4.6f), static season => BuildWorks(4, season)),
        new("market", new(-4.4f, 0, -10.6f), BuildMarket),
    ];

    public static Yard Get(string name) =>
        All.FirstOrDefault(yard => yard.Name == name) ?? throw new ArgumentException($"there is no yard {name}");

    private static MeshBuilder BuildWorks(int kind, Season season) => new Works { Season = season }.BuildMesh(kind, level: 2);

    /// <summary>The stalls of the market in two rows, with a well between them.</summary>
    private static MeshBuilder BuildMarket(Season season)
    {
        const float scale = 0.42f;
        var mesh = new MeshBuilder(6);
        mesh.AddCone(Vector3.Zero, 0.4f, 0.4f, 0.3f, 8, new Vector3(0.66f, 0.62f, 0.56f));
        var isSnowy = season == Season.Winter;
        if (isSnowy)
            mesh.AddSnow(0.5f);
        for (var i = 0; i < 6; i++)
            mesh.Add(Market.BuildStall((i + i / 3) % 3, isSnowy), new Vector3((i % 3 - 1) * 1.6f, 0, i < 3 ? -1.1f : 1.1f), 0, scale);
        mesh.AddShadow();
        return mesh;
    }
}
