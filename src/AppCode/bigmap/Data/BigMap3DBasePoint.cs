using System.Xml;
using GameEngine.Utils;

namespace GameEngine.GameData;

/// <summary>A point of the overview map: a city, an event or an effect by the range of its id.</summary>
public abstract class BigMap3DBasePoint
{
    /// <summary>The greatest id of a city, and the least one: effects have those below it, events those above.</summary>
    internal const int LastCity = 999;

    /// <summary>Bytes that a point takes at least, with the key before it.</summary>
    internal const int Size = 45;

    public int id;

    /// <summary>The place, and a mark of the server's battles.</summary>
    public Vector4 pos;

    /// <summary>Degrees about the vertical axis.</summary>
    public float angle;

    /// <summary>From the place to the object that stands for the point.</summary>
    public Vector3 offset;

    /// <summary>The times of the ways to other points, by their ids.</summary>
    public readonly OrderedDictionary<int, int> linked_points = [];

    /// <summary>The cell, known once the map has been opened.</summary>
    public int row;
    public int col;

    internal Vector3 Place => pos.AsVector3();

    /// <summary>Whether routes begin and end here; other points only shape the way.</summary>
    public virtual bool IsKeyPoint() => true;

    public void AddLink(int point_id, int time) => linked_points[point_id] = time;

    public void RemoveLink(int point_id) => linked_points.Remove(point_id);

    /// <summary>Changes a link's time, if there is such a link.</summary>
    public void ChangeLinkDist(int point_id, int time)
    {
        if (linked_points.ContainsKey(point_id))
            linked_points[point_id] = time;
    }

    /// <summary>Makes a point of the kind that its id asks for.</summary>
    internal static BigMap3DBasePoint Create(int id) => id switch
    {
        < 0 => new BigMap3DEffectPoint { id = id },
        <= LastCity => new BigMap3DCityPoint { id = id },
        _ => new BigMap3DEventPoint { id = id },
    };

    /// <summary>Reads all but the id, which the point has already.</summary>
    internal virtual void Read(DataReader reader)
    {
        reader.ReadInt32();
        pos = reader.ReadVector4();
        angle = reader.ReadSingle();
        offset = reader.ReadVector3();
        linked_points.Clear();
        for (var left = reader.ReadCount(2 * sizeof(int)); left > 0; left--)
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
        foreach (var link in element.NeedItemsOf("LinkedPoints"))
        {
            var linked = XMLUtils.getNodeAttributeInt(link, "id", 0);
            if (!linked_points.TryAdd(linked, XMLUtils.getNodeAttributeInt(link, "time", 0)))
                throw new InvalidDataException($"point {id} is linked with {linked} twice");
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
