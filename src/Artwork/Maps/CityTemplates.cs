using System.Text.Json;
using GameEngine.SceneNS;

namespace Artwork.Maps;

/// <summary>
/// The cities as the map places them: templates 1 to 4 by the city's size, 11 to 14 for the player's own, with his banner and
/// with yards that stand there once they are built, and 21 to 24 for those that stand on snow in all seasons.
/// </summary>
internal static class CityTemplates
{
    private const int Own = 10;
    private const int OnSnow = 20;

    private const float YardSize = 4.4f;

    /// <summary>How broad the cross is in which fingers feel the player's city: his yards stand in its corners.</summary>
    private const float Cross = 11.6f;

    public static GridTemplateDataMgr Make()
    {
        var templates = new GridTemplateDataMgr();
        foreach (var (part, yard, _) in CityParts.Yards)
            templates.AddBindData(part).AddBindInfo(Vector3.Zero, new Vector4(0, yard.Roofs / 2, YardSize, YardSize + yard.Roofs));

        for (var level = 1; level <= Cities.Levels; level++)
        {
            Add(templates, level, level);
            AddOwn(Add(templates, Own + level, level), isSmall: level <= 2);
            Add(templates, OnSnow + level, level, Season.Winter);
        }

        return templates;
    }

    /// <summary>A text for scripts: by the name of a yard its numbers without and with snow.</summary>
    public static byte[] WriteYards() => JsonSerializer.SerializeToUtf8Bytes(Yard.All.ToDictionary(
        static yard => yard.Name,
        static yard => CityParts.Yards.Where(look => look.Yard == yard).Select(static look => look.Part)));

    /// <param name="look">The season in which it stands all year; none for the map's.</param>
    private static GridTemplateData Add(GridTemplateDataMgr templates, int id, int level, Season? look = null)
    {
        var city = templates.AddData(id);
        city.desc = "";
        foreach (var season in Enum.GetValues<Season>())
            city.season_obj_lists[(int)season].Add(Part(CityParts.BodyOf(level, look ?? season), Vector3.Zero));
        var width = 2 * Cities.ReachOf(level);
        city.floor_collider_list.Add(new Vector4(0, 0, width, width));
        return city;
    }

    private static void AddOwn(GridTemplateData city, bool isSmall)
    {
        var width = city.floor_collider_list[0].Z;
        city.floor_collider_list = [new Vector4(0, 0, width, Cross), new Vector4(0, 0, Cross, width)];
        var banners = Part(CityParts.Banners, Vector3.Zero);
        banners.scale *= isSmall ? 0.7f : 1;
        city.other_list.Add(banners);
        foreach (var (part, yard, _) in CityParts.Yards)
        {
            city.logic_build_list[part] = new GT_LogicBuildData { build_id = part };
            city.logic_build_list[part].SetBind(city.build_list.Count, 0);
            city.build_list.Add(Part(part, yard.Place));
        }
    }

    private static GT_BuildSubData Part(int id, Vector3 place) => new() { sub_id = id, pos = place, scale = Vector3.One };
}
