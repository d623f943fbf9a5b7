using System.Xml;
using GameEngine.Utils;

namespace GameEngine.SceneNS;

/// <summary>
/// A chain of relay posts between two endpoints. Each endpoint is a city gate or a granary, encoded as a number: the city's ID × 10 + the
/// gate's index, or (the granary's ID + 1000) × 10.
/// </summary>
public sealed class GridCityPostLinkData
{
    /// <summary>
    /// Endpoints below this number are gates. Endpoints from <see cref="FirstGranaryEndpoint"/> are granaries. The ten numbers in between
    /// are unused.
    /// </summary>
    internal const int GateEndpointLimit = 10000;
    private const int FirstGranaryEndpoint = 10010;

    /// <summary>A link's ID is its lower endpoint multiplied by this factor, plus its higher endpoint.</summary>
    private const int UidFactor = 50000;

    /// <summary>The factor of IDs in old files.</summary>
    private const int OldUidFactor = 10000;

    /// <summary>The names of the <see cref="GridPostDataMgr.EndpointType"/> values.</summary>
    public static readonly string[] type_name = ["城门", "粮仓"];

    /// <summary>Default names for the gates of cities.</summary>
    public static readonly string[] city_door_name = ["东门", "南门", "西门", "北门"];

    /// <summary>Default names for the gates of ports, passes and ferries.</summary>
    public static readonly string[] port_door_name = ["东门", "西门"];

    /// <summary>The IDs of the posts, in order from the lower to the higher endpoint.</summary>
    public List<int> post_id_list = [];

    private int _lowerEndpoint;
    private int _higherEndpoint;

    public int city_link_uid { get; private set; }

    private static int MapId => GridPostDataMgr.instance.MapId;

    /// <summary>Returns the ID of the link between two endpoints, whose order doesn't matter.</summary>
    public static int GetCityLinkUID(int city1, int door1, int city2, int door2)
    {
        var (end1, end2) = (city1 * 10 + door1, city2 * 10 + door2);
        return Math.Min(end1, end2) * UidFactor + Math.Max(end1, end2);
    }

    /// <summary>Returns the endpoints of a link, the lower one first.</summary>
    internal static (int First, int Last) GetEndpoints(int linkId) => (linkId / UidFactor, linkId % UidFactor);

    public void SetCityLink(int city1, int door1, int city2, int door2) => SetUid(GetCityLinkUID(city1, door1, city2, door2));

    public bool IsExistPost(int post_id) => post_id_list.Contains(post_id);

    /// <summary>Whether two endpoints exist. Only granaries are checked, not gates.</summary>
    public bool CheckValid(int endpoint1, int endpoint2) => DoesEndpointExist(endpoint1) && DoesEndpointExist(endpoint2);

    /// <summary>Converts an ID from an old file to the current format.</summary>
    public int ConvertId() => city_link_uid / OldUidFactor * UidFactor + city_link_uid % OldUidFactor;

    /// <summary>Returns false without reading anything if an endpoint no longer exists.</summary>
    public bool readFromXML(XmlElement element)
    {
        var (first, last) = GetEndpoints(XMLUtils.getNodeAttributeInt(element, "city_link_uid", 0));
        if (!CheckValid(first, last))
            return false;

        readFromXML_old(element);
        return true;
    }

    public void readFromXML_old(XmlElement element)
    {
        SetUid(XMLUtils.getNodeAttributeInt(element, "city_link_uid", 0));
        post_id_list = [.. XMLUtils.getNodeAttributeIntList(element, "post_id_list") ?? []];
    }

    public void writeToXML(XmlElement element) => Write(element, city_link_uid);

    /// <summary>Writes a link from an old file, and converts its ID to the current format.</summary>
    public void writeToXML2(XmlElement element) => Write(element, ConvertId());

    /// <summary>Returns the name of the lower endpoint; an empty string if it is unknown.</summary>
    public string GetCity1Name() => GetEndpointName(_lowerEndpoint);

    /// <summary>Returns the name of the higher endpoint; an empty string if it is unknown.</summary>
    public string GetCity2Name() => GetEndpointName(_higherEndpoint);

    public string GetDoorName(int city_id, int door)
    {
        var city = GNpcCityLuaHelper.GetData(MapId, city_id);
        var names = city?.IsCrossing == true ? port_door_name : city_door_name;
        if (door >= names.Length)
            return "Err";

        return city?.split_names.Count > door ? city.split_names[door] : names[door];
    }

    private static bool DoesEndpointExist(int endpoint)
    {
        if (endpoint < FirstGranaryEndpoint)
            return true;

        // The designer may have changed the granaries of the edited map. For other maps, use the game's tables.
        return GridGranaryDataMgr.instance.IsLoaded(MapId)
            ? GridGranaryDataMgr.instance.IsExistGranary(endpoint / 10)
            : GNpcGranaryLuaHelper.GetData(MapId, endpoint / 10) != null;
    }

    private void SetUid(int uid)
    {
        city_link_uid = uid;
        (_lowerEndpoint, _higherEndpoint) = GetEndpoints(uid);
    }

    private void Write(XmlElement element, int uid)
    {
        XMLUtils.setNodeAttributeInt(element, "city_link_uid", uid);
        XMLUtils.setNodeAttributeIntList(element, "post_id_list", [.. post_id_list]);
    }

    private string GetEndpointName(int endpoint) => endpoint switch
    {
        >= FirstGranaryEndpoint => GNpcGranaryLuaHelper.GetData(MapId, endpoint / 10)?.barn_name ?? "",
        < GateEndpointLimit when GNpcCityLuaHelper.GetData(MapId, endpoint / 10) is { } city =>
            city.city_name + GetDoorName(endpoint / 10, endpoint % 10),
        _ => "",
    };
}
