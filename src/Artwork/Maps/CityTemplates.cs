using System.Text.Json;
using GameEngine.SceneNS;

namespace Artwork.Maps;

/// <summary>The templates of cities on the map.</summary>
/// <remarks>
/// The ids 1 to 4 are the four sizes of cities. 11 to 14 are the same sizes for the player's own city, with his banner and the yards
/// that he has built. 21 to 24 are the same sizes on permanent snow.
/// </remarks>
internal static class CityTemplates
{
    private const int PlayerCityBaseId = 10;
    private const int SnowCityBaseId = 20;

    /// <summary>The width of the arms of the cross-shaped area in which taps hit the player's city. His yards lie around it.</summary>
    private const float TapAreaWidth = 11.2f;

    /// <summary>The cross's length from west to east. It ends beside the farm.</summary>
    private const float TapAreaLength = 16.8f;

    /// <summary>The cross ends this far from the city's southern edge, since the market is close to it.</summary>
    private const float TapAreaSouthGap = 0.2f;

    /// <summary>
    /// The camera's position relative to the center of the city in the close-up. It follows from the values in game/Lua/Places/Town.lua.
    /// </summary>
    private static readonly Vector3 s_cameraOffset = new(0, 20.7f, -25);

    public static GridTemplateDataMgr Create()
    {
        var templates = new GridTemplateDataMgr();
        foreach (var (part, yard, season) in CityParts.Yards)
            templates.AddBindData(part).AddBindInfo(Vector3.Zero, GetOccludedGroundArea(yard.Position, yard.BuildMesh(season)));

        for (var level = 1; level <= Cities.LevelCount; level++)
        {
            AddCity(templates, level, level);
            AddPlayerCityParts(AddCity(templates, PlayerCityBaseId + level, level), level);
            AddCity(templates, SnowCityBaseId + level, level, Season.Winter);
        }

        return templates;
    }

    /// <summary>Returns JSON that maps the name of each yard to its ids without and with snow, for scripts.</summary>
    public static byte[] SerializeYards() => JsonSerializer.SerializeToUtf8Bytes(Yard.All.ToDictionary(
        static yard => yard.Name,
        static yard => CityParts.Yards.Where(item => item.Yard == yard).Select(static item => item.Part)));

    /// <param name="fixedSeason">The season that the city shows all year, or null for the current season.</param>
    private static GridTemplateData AddCity(GridTemplateDataMgr templates, int templateId, int level, Season? fixedSeason = null)
    {
        var city = templates.AddData(templateId);
        city.desc = "";
        foreach (var season in Enum.GetValues<Season>())
            city.season_obj_lists[(int)season].Add(CreatePart(CityParts.GetPartId(level, fixedSeason ?? season), Vector3.Zero));
        var width = 2 * Cities.GetRadius(level);
        city.floor_collider_list.Add(new Vector4(0, 0, width, width));
        return city;
    }

    private static void AddPlayerCityParts(GridTemplateData city, int level)
    {
        var hidden = GetOccludedGroundArea(Vector3.Zero, new Cities().BuildMesh(level));
        var (south, north) = (TapAreaSouthGap - Cities.GetRadius(level), hidden.Y + hidden.W / 2);
        city.floor_collider_list =
            [new Vector4(0, 0, TapAreaLength, TapAreaWidth), new Vector4(0, (south + north) / 2, TapAreaWidth, north - south)];
        var banner = CreatePart(CityParts.BannerId, Vector3.Zero);
        banner.scale *= level <= 2 ? 0.7f : 1;
        city.other_list.Add(banner);
        foreach (var (part, yard, _) in CityParts.Yards)
        {
            city.logic_build_list[part] = new GT_LogicBuildData { build_id = part };
            city.logic_build_list[part].SetBind(city.build_list.Count, 0);
            city.build_list.Add(CreatePart(part, yard.Position));
        }
    }

    /// <summary>
    /// Returns the area of the ground that a model hides on the screen: its center, relative to the model, and its size. Taps there hit
    /// the model.
    /// </summary>
    private static Vector4 GetOccludedGroundArea(Vector3 position, MeshBuilder model)
    {
        var camera = s_cameraOffset - position;
        var (min, max) = (Vector3.Zero, Vector3.Zero);
        foreach (var vertex in model.Vertices)
        {
            var hidden = camera + (vertex.Position - camera) * (camera.Y / (camera.Y - vertex.Position.Y));
            (min, max) = (Vector3.Min(min, hidden), Vector3.Max(max, hidden));
        }

        var (center, size) = ((min + max) / 2, max - min);
        return new Vector4(center.X, center.Z, size.X, size.Z);
    }

    private static GT_BuildSubData CreatePart(int partId, Vector3 position) =>
        new() { sub_id = partId, pos = position, scale = Vector3.One };
}
