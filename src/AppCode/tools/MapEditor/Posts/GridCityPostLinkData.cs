using System.Xml;
using GameEngine.Utils;

namespace GameEngine.SceneNS;

/// <summary>
/// A chain of posts between two ends. An end is ten times a city plus its gate, or ten times a granary, whose id has 1000
/// added, plus a gate.
/// </summary>
public sealed partial class GridCityPostLinkData
{
    /// <summary>Smaller ends are gates, those from <see cref="FirstGranary"/> on granaries, the ten between them nothing.</summary>
    private const int EndOfGates = 10000;
    private const int FirstGranary = 10010;

    /// <summary>The id of a link is this times its smaller end, plus the larger one.</summary>
    private const int UidFactor = 50000;

    /// <summary>The same in old files.</summary>
    private const int OldUidFactor = 10000;

    /// <summary>The posts, from the smaller end to the larger.</summary>
    public List<int> post_id_list = [];

    private int _smallerEnd;
    private int _largerEnd;

    public int city_link_uid { get; private set; }

    private static int Map => GridPostDataMgr.instance.MapId;

    /// <summary>The same for both orders of the ends.</summary>
    public static int GetCityLinkUID(int city1, int door1, int city2, int door2)
    {
        var (end1, end2) = (city1 * 10 + door1, city2 * 10 + door2);
        return Math.Min(end1, end2) * UidFactor + Math.Max(end1, end2);
    }

    /// <summary>The two ends of a link, the smaller first.</summary>
    internal static (int First, int Last) EndsOf(int link_uid) => (link_uid / UidFactor, link_uid % UidFactor);

    public void SetCityLink(int city1, int door1, int city2, int door2) => SetUid(GetCityLinkUID(city1, door1, city2, door2));

    public bool IsExistPost(int post_id) => post_id_list.Contains(post_id);

    /// <summary>Whether the granaries among two ends are on the map.</summary>
    public bool CheckValid(int city_comb1, int city_comb2) => IsThere(city_comb1) && IsThere(city_comb2);

    /// <summary>The present form of an id from an old file.</summary>
    public int ConvertId() => city_link_uid / OldUidFactor * UidFactor + city_link_uid % OldUidFactor;

    /// <summary>Reads nothing and answers false when an end is no longer on the map.</summary>
    public bool readFromXML(XmlElement element)
    {
        var (first, last) = EndsOf(XMLUtils.getNodeAttributeInt(element, "city_link_uid", 0));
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

    /// <summary>Writes the link of an old file with its present id.</summary>
    public void writeToXML2(XmlElement element) => Write(element, ConvertId());

    private static bool IsThere(int end)
    {
        if (end < FirstGranary)
            return true;

        // The designer's list counts for its own map only; the game's settings know the granaries of all.
        return GridGranaryDataMgr.instance.Holds(Map)
            ? GridGranaryDataMgr.instance.IsExistGranary(end / 10)
            : GNpcGranaryLuaHelper.GetData(Map, end / 10) != null;
    }

    private void SetUid(int uid)
    {
        city_link_uid = uid;
        (_smallerEnd, _largerEnd) = EndsOf(uid);
    }

    private void Write(XmlElement element, int uid)
    {
        XMLUtils.setNodeAttributeInt(element, "city_link_uid", uid);
        XMLUtils.setNodeAttributeIntList(element, "post_id_list", [.. post_id_list]);
    }
}
