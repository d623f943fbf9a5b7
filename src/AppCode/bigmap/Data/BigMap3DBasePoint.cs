using System.Xml;
using GameEngine.Utils;

namespace GameEngine.GameData;

/// <summary>A point on the overview map: a city, an event or an effect, depending on its ID.</summary>
public abstract class BigMap3DBasePoint
{
    /// <summary>Highest ID of a city. Events have higher IDs, and effects have negative ones.</summary>
    internal const int MaxCityId = 999;

    /// <summary>Minimum size of a point in the game's file, in bytes. Includes the ID before the point.</summary>
    internal const int MinByteCount = 45;

    public int id;

    /// <summary>Position. W is a flag for the server's battles.</summary>
    public Vector4 pos;

    /// <summary>Rotation around the vertical axis, in degrees.</summary>
    public float angle;

    /// <summary>Offset of the point's object from the position.</summary>
    public Vector3 offset;

    /// <summary>Travel times to the linked points, by their IDs.</summary>
    public readonly OrderedDictionary<int, int> linked_points = [];

    // The cell that contains the point. Set when the map is opened.
    public int row;
    public int col;

    internal Vector3 Position => pos.AsVector3();

    /// <summary>Whether the server's routes can start and end here. Other points only determine the shape of a path.</summary>
    public virtual bool IsKeyPoint() => true;

    public void AddLink(int point_id, int time) => linked_points[point_id] = time;

    public void RemoveLink(int point_id) => linked_points.Remove(point_id);

    /// <summary>Changes the time of a link, if the link exists.</summary>
    public void ChangeLinkDist(int point_id, int time)
    {
        if (linked_points.ContainsKey(point_id))
            linked_points[point_id] = time;
    }

    /// <summary>Creates a point of the type that belongs to the ID.</summary>
    internal static BigMap3DBasePoint Create(int id) => id switch
    {
        < 0 => new BigMap3DEffectPoint { id = id },
        <= MaxCityId => new BigMap3DCityPoint { id = id },
        _ => new BigMap3DEventPoint { id = id },
    };

    /// <summary>Reads everything but the ID, which is already set.</summary>
    internal virtual void Read(DataReader reader)
    {
        reader.ReadInt32();         // the ID again
        pos = reader.ReadVector4();
        angle = reader.ReadSingle();
        offset = reader.ReadVector3();
        linked_points.Clear();
        for (var remaining = reader.ReadCount(2 * sizeof(int)); remaining > 0; remaining--)
        {
            var linked = reader.ReadInt32();
            if (!linked_points.TryAdd(linked, reader.ReadInt32()))
                GameLogger.Error("-------{0}", linked);
        }
    }

    internal virtual void Write(BinaryWriter writer)
    {
        writer.Write(id);
        writer.Write(pos);
        writer.Write(angle);
        writer.Write(offset);
        writer.WriteList(linked_points, static (to, link) =>
        {
            to.Write(link.Key);
            to.Write(link.Value);
        });
    }

    internal virtual void Read(XmlElement element)
    {
        id = XMLUtils.getNodeAttributeInt(element, "id", 0);
        pos = XMLUtils.getNodeAttributeVector4(element, "pos", Vector4.Zero);
        angle = XMLUtils.getNodeAttributeFloat(element, "angle", 0);
        offset = XMLUtils.getNodeAttributeVector3(element, "offset", Vector3.Zero);
        linked_points.Clear();
        foreach (var link in element.GetRequiredItems("LinkedPoints"))
        {
            var linked = XMLUtils.getNodeAttributeInt(link, "id", 0);
            if (!linked_points.TryAdd(linked, XMLUtils.getNodeAttributeInt(link, "time", 0)))
                throw new InvalidDataException($"Point {id} has two links to point {linked}");
        }
    }

    internal virtual void Write(XmlElement element)
    {
        XMLUtils.setNodeAttributeInt(element, "id", id);
        XMLUtils.setNodeAttributeVector4(element, "pos", pos);
        XMLUtils.setNodeAttributeFloat(element, "angle", angle);
        XMLUtils.setNodeAttributeVector3(element, "offset", offset);
        var links = element.AddChild("LinkedPoints");
        foreach (var (linked, time) in linked_points)
        {
            var link = links.AddChild("LinkInfo");
            XMLUtils.setNodeAttributeInt(link, "id", linked);
            XMLUtils.setNodeAttributeInt(link, "time", time);
        }
    }
}
