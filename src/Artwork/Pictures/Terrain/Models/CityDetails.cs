/*
 * Builds two meshes for each city level, the city and the people around it, named by level and
 * part, such as 2_1 and 2_2. Cities.Raise makes the first; Gather makes the second, with the level
 * as seed and the reach that Cities gives for it as the limit.
 */
namespace Artwork;

/// <summary>What a visitor sees of cities, by their level: 1 the city itself, 2 its people.</summary>
internal sealed class CityDetails : Model
{
    public const int Body = 1;
    public const int People = 2;

    private static readonly Vector3[] s_clothes =
    [
        new(0.72f, 0.2f, 0.17f), new(0.2f, 0.36f, 0.62f), new(0.86f, 0.7f, 0.32f), new(0.3f, 0.46f, 0.26f), new(0.82f, 0.78f, 0.7f),
        new(0.46f, 0.3f, 0.2f),
    ];

    protected override IEnumerable<(string Name, Solid Solid)> Build()
    {
        var cities = new Cities { Season = Snow ? Season.Winter : Season };
        for (var level = 1; level <= Cities.Levels; level++)
        {
            yield return ($"{level}_{Body}", cities.Raise(level));
            yield return ($"{level}_{People}", Gather(level));
        }
    }

    /// <summary>People on the streets to the four gates, and some before the walls.</summary>
    private static Solid Gather(int level)
    {
        var solid = new Solid(level);
        var reach = Cities.ReachOf(level) + 1.5f;
        for (var i = 0; i < level * 22; i++)
        {
            // The sign changes with each person and the axis with each pair: 0 stands towards +x,
            // 1 towards -x, 2 towards +z, 3 towards -z. Starting at 1 keeps the middle free.
            var way = solid.Random(1, reach) * (i % 2 == 0 ? 1 : -1);
            var side = solid.Random(-0.42f, 0.42f);
            AddPerson(solid, i % 4 < 2 ? new Vector3(way, 0, side) : new Vector3(side, 0, way), s_clothes[i % s_clothes.Length]);
        }

        return solid;
    }

    private static void AddPerson(Solid solid, Vector3 foot, Vector3 clothes)
    {
        var height = solid.Random(0.2f, 0.25f);
        solid.AddCone(foot, 0.075f, 0.035f, height, 6, clothes);
        solid.AddStone(foot + new Vector3(0, height + 0.035f, 0), new Vector3(0.045f), new Vector3(0.9f, 0.72f, 0.58f), 0);
    }
}
