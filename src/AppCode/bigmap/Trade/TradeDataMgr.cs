using System.Xml;

namespace GameEngine.GameData;

/// <summary>The locations of the trade map and the paths between them. Scripts read and change them.</summary>
[LuaVisible]
public sealed class TradeDataMgr() : MapStore("Trade", "TRADE_DATA", "TradeData begin", elementsPerFrame: 20)
{
    private static readonly SessionSingleton<TradeDataMgr> s_instance = new(static () => new TradeDataMgr());

    private readonly OrderedDictionary<int, TradeCityData> _cities = [];
    private readonly OrderedDictionary<int, TradeLinkData> _links = [];

    public static TradeDataMgr instance => s_instance.Value;

    public TradeBaseData baseInfo { get; } = new();

    public OrderedDictionary<int, TradeCityData> GetCityDic() => _cities;

    public bool IsCityExsit(int node_id) => _cities.ContainsKey(node_id);

    public TradeCityData? GetCityData(int node_id) => _cities.GetValueOrDefault(node_id);

    /// <summary>Moves a location, and adds it if necessary.</summary>
    public void SetCityData(int node_id, float x, float y, float z) => GetOrAddCity(node_id).pos = new Vector3(x, y, z);

    /// <summary>Moves the model of a location, and adds the location if necessary.</summary>
    public void SetCityModelPos(int node_id, float x, float y, float z) => GetOrAddCity(node_id).modelPos = new Vector3(x, y, z);

    public void RemoveCityData(int node_id) => _cities.Remove(node_id);

    public OrderedDictionary<int, TradeLinkData> GetLinkDic() => _links;

    public TradeLinkData? GetLinkData(int link_uid) => _links.GetValueOrDefault(link_uid);

    /// <param name="ex_pos_list">Stored without being copied. If null, the existing points are removed.</param>
    public void SetLinkData(int link_uid, int dist, List<Vector4>? ex_pos_list)
    {
        if (!_links.TryGetValue(link_uid, out var link))
            _links.Add(link_uid, link = new TradeLinkData { link_uid = link_uid });
        link.dist = dist;
        ChangeLinkData(link_uid, ex_pos_list);
    }

    /// <param name="ex_pos_list">Stored without being copied. If null, the existing points are removed.</param>
    public void ChangeLinkData(int link_uid, List<Vector4>? ex_pos_list)
    {
        if (!_links.TryGetValue(link_uid, out var link))
            return;

        if (ex_pos_list == null)
            link.ex_pos_list.Clear();
        else
            link.ex_pos_list = ex_pos_list;
    }

    private protected override void Clear()
    {
        _cities.Clear();
        _links.Clear();
    }

    private protected override void Read(DataReader reader)
    {
        baseInfo.ViewSettings = MapViewSettings.Read(reader);
        foreach (var city in reader.ReadList(TradeCityData.MinByteCount, TradeCityData.Read))
            _cities[city.node_id] = city;
        foreach (var link in reader.ReadList(TradeLinkData.MinByteCount, TradeLinkData.Read))
            _links[link.link_uid] = link;
    }

    private protected override void Write(BinaryWriter writer)
    {
        baseInfo.ViewSettings.Write(writer);
        writer.WriteList(_cities.Values, static (to, city) => city.Write(to));
        writer.WriteList(_links.Values, static (to, link) => link.Write(to));
    }

    private protected override void Read(XmlElement element)
    {
        switch (element.Name)
        {
            case "BaseInfo":
                baseInfo.ViewSettings = MapViewSettings.Read(element);
                break;
            case "NodeInfo":
                var city = TradeCityData.Read(element);
                _cities[city.node_id] = city;
                break;
            case "LinkInfo":
                var link = TradeLinkData.Read(element);
                _links[link.link_uid] = link;
                break;
        }
    }

    private protected override void Write(XmlElement root)
    {
        baseInfo.ViewSettings.Write(root.AddChild("BaseInfo"));
        foreach (var city in _cities.Values)
            city.Write(root.AddChild("NodeInfo"));
        foreach (var link in _links.Values)
            link.Write(root.AddChild("LinkInfo"));
    }

    private TradeCityData GetOrAddCity(int node_id)
    {
        if (!_cities.TryGetValue(node_id, out var city))
            _cities.Add(node_id, city = new TradeCityData { node_id = node_id });
        return city;
    }
}
