using System.Xml;
using GameEngine.Utils;

namespace GameEngine.GameData;

/// <summary>The settings and locations of the audit map.</summary>
public sealed class AuditDataMgr()
    : MapStore("AuditMap", "AUDIT_MAP_DATA", "AuditMap Data Parse Begin", elementsPerFrame: 20)
{
    private static readonly SessionSingleton<AuditDataMgr> s_instance = new(static () => new AuditDataMgr());

    private readonly OrderedDictionary<int, AuditLocationData> _locations = [];

    public static AuditDataMgr instance => s_instance.Value;

    public AuditMapBaseData baseInfo { get; } = new();

    public OrderedDictionary<int, AuditLocationData> GetLocationDic() => _locations;

    public bool IsLocationExsit(int id) => _locations.ContainsKey(id);

    public AuditLocationData? GetLocationData(int id) => _locations.GetValueOrDefault(id);

    /// <summary>Moves a location, and adds it if necessary.</summary>
    public void SetLocationData(int id, float x, float y, float z)
    {
        if (!_locations.TryGetValue(id, out var location))
            _locations.Add(id, location = new AuditLocationData { location_id = id });
        location.pos = new Vector3(x, y, z);
    }

    public void RemoveLocationData(int id) => _locations.Remove(id);

    private protected override void Clear() => _locations.Clear();

    private protected override void Read(DataReader reader)
    {
        baseInfo.ViewSettings = MapViewSettings.Read(reader);
        baseInfo.map_id = reader.ReadInt32();
        foreach (var location in reader.ReadList(AuditLocationData.Size, AuditLocationData.Read))
            _locations[location.location_id] = location;
    }

    private protected override void Write(BinaryWriter writer)
    {
        baseInfo.ViewSettings.Write(writer);
        writer.Write(baseInfo.map_id);
        writer.WriteList(_locations.Values, static (to, location) => location.Write(to));
    }

    private protected override void Read(XmlElement element)
    {
        if (element.Name == "BaseInfo")
        {
            baseInfo.ViewSettings = MapViewSettings.Read(element);
            baseInfo.map_id = XMLUtils.getNodeAttributeInt(element, "地图编号", 0);
        }
        else if (element.Name == "NodeInfo")
        {
            var location = AuditLocationData.Read(element);
            _locations[location.location_id] = location;
        }
    }

    private protected override void Write(XmlElement root)
    {
        var settings = root.AddChild("BaseInfo");
        baseInfo.ViewSettings.Write(settings);
        XMLUtils.setNodeAttributeInt(settings, "地图编号", baseInfo.map_id);
        foreach (var location in _locations.Values)
            location.Write(root.AddChild("NodeInfo"));
    }
}

/// <summary>The ID, camera and extent of the audit map. Angles are in degrees.</summary>
public sealed class AuditMapBaseData
{
    public float view_dist;
    public float view_fov;

    public float angle_y;
    public float angle_x;
    public float map_center_x;
    public float map_center_y;
    public float map_border_w;
    public float map_border_h;
    public int map_id;

    internal MapViewSettings ViewSettings
    {
        get => new(view_dist, view_fov, angle_x, angle_y, map_center_x, map_center_y, map_border_w, map_border_h);
        set => (view_dist, view_fov, angle_x, angle_y, map_center_x, map_center_y, map_border_w, map_border_h) = value;
    }
}
