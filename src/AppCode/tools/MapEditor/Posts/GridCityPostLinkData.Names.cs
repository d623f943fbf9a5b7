namespace GameEngine.SceneNS;

// The names of a link's ends, as designers read them.
public sealed partial class GridCityPostLinkData
{
    /// <summary>What an end can be.</summary>
    public static readonly string[] type_name = ["城门", "粮仓"];

    /// <summary>The gates of a city that has no names for them.</summary>
    public static readonly string[] city_door_name = ["东门", "南门", "西门", "北门"];

    /// <summary>The same for ports, passes and ferries.</summary>
    public static readonly string[] port_door_name = ["东门", "西门"];

    /// <summary>The name of the smaller end; empty when the map's settings don't have it.</summary>
    public string GetCity1Name() => NameOf(_smallerEnd);

    /// <summary>The name of the larger end; empty when the map's settings don't have it.</summary>
    public string GetCity2Name() => NameOf(_largerEnd);

    public string GetDoorName(int city_id, int door)
    {
        var city = GNpcCityLuaHelper.GetData(Map, city_id);
        var names = city?.IsCrossing == true ? port_door_name : city_door_name;
        if (door >= names.Length)
            return "Err";

        return city?.split_names.Count > door ? city.split_names[door] : names[door];
    }

    private string NameOf(int end) => end switch
    {
        >= FirstGranary => GNpcGranaryLuaHelper.GetData(Map, end / 10)?.barn_name ?? "",
        < EndOfGates when GNpcCityLuaHelper.GetData(Map, end / 10) is { } city => city.city_name + GetDoorName(end / 10, end % 10),
        _ => "",
    };
}
