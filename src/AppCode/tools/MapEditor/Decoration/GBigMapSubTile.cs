using System.Xml;
using GameEngine.GameData;
using GameEngine.Utils;

namespace GameEngine.SceneNS;

/// <summary>A part of an overview map tile, with its objects.</summary>
public sealed class GBigMapSubTile
{
    public int sub_tile_id;
    public List<GBigMapObj> obj_list = [];

    public void readFromXML(XmlElement element)
    {
        sub_tile_id = XMLUtils.getNodeAttributeInt(element, "sub_tile_id", 0);
        obj_list.Clear();
        foreach (var child in element.GetRequiredItems("ObjList"))
        {
            var obj = new GBigMapObj();
            obj.readFromXML(child);
            obj_list.Add(obj);
        }
    }

    public void writeToXML(XmlElement element)
    {
        XMLUtils.setNodeAttributeInt(element, "sub_tile_id", sub_tile_id);
        var list = element.AddChild("ObjList");
        foreach (var obj in obj_list)
            obj.writeToXML(list.AddChild("ObjInfo"));
    }
}
