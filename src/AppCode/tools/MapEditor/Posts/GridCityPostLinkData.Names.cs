namespace GameEngine.SceneNS;

// The names of a link's endpoints, which the editor shows.
public sealed partial class GridCityPostLinkData
{
    /// <summary>The names of the <see cref="GridPostDataMgr.EndpointType"/> values.</summary>
    public static readonly string[] type_name = ["城门", "粮仓"];

    /// <summary>Default names for the gates of cities.</summary>
    public static readonly string[] city_door_name = ["东门", "南门", "西门", "北门"];

    /// <summary>Default names for the gates of ports, passes and ferries.</summary>
    public static readonly string[] port_door_name = ["东门", "西门"];

    /// <summary>Returns the name of the lower endpoint; an empty string if it is unknown.</summary>
    public string GetCity1Name() => NameOf(_lowerEnd);

    /// <summary>Returns the name of the higher endpoint; an empty string if it is unknown.</summary>
    public string GetCity2Name() => NameOf(_higherEnd);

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
