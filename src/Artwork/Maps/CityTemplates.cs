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

    /// <summary>How broad the cross is in which fingers feel the player's city: his yards stand in its corners.</summary>
    private const float Cross = 11.2f;

    /// <summary>The cross's length from west to east, between the farm and the mine.</summary>
    private const float Width = 16.8f;

    /// <summary>How much the cross falls short of the city's southern edge, because of the market there.</summary>
    private const float Gap = 0.2f;

    /// <summary>From where the player sees his city from near, as game/Lua/Places/Town.lua tells: units from the city's middle.</summary>
    private static readonly Vector3 s_eye = new(0, 20.7f, -25);

    public static GridTemplateDataMgr Make()
    {
        var templates = new GridTemplateDataMgr();
        foreach (var (part, yard, season) in CityParts.Yards)
            templates.AddBindData(part).AddBindInfo(Vector3.Zero, HiddenGround(yard.Place, yard.Raise(season)));

        for (var level = 1; level <= Cities.Levels; level++)
        {
            Add(templates, level, level);
            AddOwn(Add(templates, Own + level, level), level);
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

    private static void AddOwn(GridTemplateData city, int level)
    {
        var hidden = HiddenGround(Vector3.Zero, new Cities().Raise(level));
        var (south, north) = (Gap - Cities.ReachOf(level), hidden.Y + hidden.W / 2);
        city.floor_collider_list =
            [new Vector4(0, 0, Width, Cross), new Vector4(0, (south + north) / 2, Cross, north - south)];
        var banners = Part(CityParts.Banners, Vector3.Zero);
        banners.scale *= level <= 2 ? 0.7f : 1;
        city.other_list.Add(banners);
        foreach (var (part, yard, _) in CityParts.Yards)
        {
            city.logic_build_list[part] = new GT_LogicBuildData { build_id = part };
            city.logic_build_list[part].SetBind(city.build_list.Count, 0);
            city.build_list.Add(Part(part, yard.Place));
        }
    }

    /// <summary>Center and size of the ground behind a model, relative to its position. A tap on its roofs hits that ground.</summary>
    private static Vector4 HiddenGround(Vector3 place, Solid model)
    {
        var eye = s_eye - place;
        var (least, most) = (Vector3.Zero, Vector3.Zero);
        foreach (var corner in model.Corners)
        {
            var hidden = eye + (corner.Place - eye) * (eye.Y / (eye.Y - corner.Place.Y));
            (least, most) = (Vector3.Min(least, hidden), Vector3.Max(most, hidden));
        }

        var (middle, size) = ((least + most) / 2, most - least);
        return new Vector4(middle.X, middle.Z, size.X, size.Z);
    }

    private static GT_BuildSubData Part(int id, Vector3 place) => new() { sub_id = id, pos = place, scale = Vector3.One };
}
