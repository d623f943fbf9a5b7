using System.Xml;
using GameEngine.Utils;

namespace GameEngine.GameData;

/// <summary>An overview map: its settings, its points by ID, and the fog of each city.</summary>
public sealed class BigMapSceneData
{
    /// <summary>Minimum size of a map in the game's file, in bytes.</summary>
    internal const int MinByteCount = 101;

    public int scene_type;

    public BigMap3DBaseData _baseInfo { get; } = new();

    public OrderedDictionary<int, BigMap3DBasePoint> _pointDic { get; } = [];

    public OrderedDictionary<int, BigMap3DFogInfo> _fogDic { get; } = [];

    internal static BigMapSceneData Read(DataReader reader)
    {
        var scene = new BigMapSceneData { scene_type = reader.ReadInt32() };
        scene._baseInfo.Read(reader);
        for (var remaining = reader.ReadCount(BigMap3DBasePoint.MinByteCount); remaining > 0; remaining--)
        {
            var point = BigMap3DBasePoint.Create(reader.ReadInt32());
            point.Read(reader);
            Add(scene._pointDic, point.id, point);
        }

        for (var remaining = reader.ReadCount(BigMap3DFogInfo.MinByteCount); remaining > 0; remaining--)
        {
            var key = reader.ReadInt32();
            Add(scene._fogDic, key, BigMap3DFogInfo.Read(reader));
        }

        return scene;
    }

    /// <summary>Throws <see cref="InvalidDataException"/> if the type of a point doesn't match its ID.</summary>
    internal void Write(BinaryWriter writer)
    {
        ValidatePointTypes();
        writer.Write(scene_type);
        _baseInfo.Write(writer);
        writer.WriteList(_pointDic, static (to, entry) =>
        {
            to.Write(entry.Key);
            entry.Value.Write(to);
        });
        writer.WriteList(_fogDic, static (to, entry) =>
        {
            to.Write(entry.Key);
            entry.Value.Write(to);
        });
    }

    internal static BigMapSceneData Read(XmlElement element)
    {
        var scene = new BigMapSceneData { scene_type = XMLUtils.getNodeAttributeInt(element, "场景类型", 0) };
        scene._baseInfo.Read(element);
        foreach (var item in element.ItemsOf("PointDic"))
        {
            BigMap3DBasePoint? point = item.Name switch
            {
                "EffectInfo" => new BigMap3DEffectPoint(),
                "NodeInfo" => new BigMap3DCityPoint(),
                "EventInfo" => new BigMap3DEventPoint(),
                _ => null,
            };
            if (point == null)
                continue;

            point.Read(item);
            Add(scene._pointDic, point.id, point);
        }

        foreach (var item in element.ItemsOf("FogDic"))
        {
            var fog = BigMap3DFogInfo.Read(item);
            Add(scene._fogDic, fog.city_id, fog);
        }

        return scene;
    }

    /// <inheritdoc cref="Write(BinaryWriter)"/>
    internal void Write(XmlElement element)
    {
        ValidatePointTypes();
        XMLUtils.setNodeAttributeInt(element, "场景类型", scene_type);
        _baseInfo.Write(element);
        var points = element.AddChild("PointDic");
        foreach (var (id, point) in _pointDic)
            point.Write(points.AddChild(id < 0 ? "EffectInfo" : id > BigMap3DBasePoint.MaxCityId ? "EventInfo" : "NodeInfo"));
        var fogs = element.AddChild("FogDic");
        foreach (var fog in _fogDic.Values)
            fog.Write(fogs.AddChild("FogInfo"));
    }

    /// <summary>
    /// Throws if the type of a point doesn't match its ID. Readers derive the type from the ID, so the file would be unreadable.
    /// </summary>
    private void ValidatePointTypes()
    {
        foreach (var (id, point) in _pointDic)
        {
            var (type, typeOfId) = (point.GetType(), BigMap3DBasePoint.Create(id).GetType());
            if (type != typeOfId)
                throw new InvalidDataException($"{type.Name} {id} of map {scene_type} can't be saved, because its ID belongs to a {typeOfId.Name}");
        }
    }

    private static void Add<T>(OrderedDictionary<int, T> records, int id, T record)
    {
        if (!records.TryAdd(id, record))
            throw new InvalidDataException($"Duplicate ID {id}");
    }
}
