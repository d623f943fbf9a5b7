using System.Xml;
using GameEngine.GameData;
using GameEngine.Utils;

namespace GameEngine.SceneNS;

/// <summary>A tile of the overview map.</summary>
public sealed class GBigMapTile
{
    public int tile_id;

    /// <summary>Only for the scripts of map designers. Not saved.</summary>
    public int obj_cnt;

    /// <summary>Only for the scripts of map designers. Not saved.</summary>
    public int city_cnt;
    public Dictionary<int, GBigMapSubTile> sub_tile_dic = [];

    public void readFromXML(XmlElement element)
    {
        tile_id = XMLUtils.getNodeAttributeInt(element, "tile_id", 0);
        sub_tile_dic.Clear();
        foreach (var child in element.GetRequiredItems("TileDic"))
        {
            var tile = new GBigMapSubTile();
            tile.readFromXML(child);
            sub_tile_dic[tile.sub_tile_id] = tile;
        }
    }

    public void writeToXML(XmlElement element)
    {
        XMLUtils.setNodeAttributeInt(element, "tile_id", tile_id);
        var list = element.AddChild("TileDic");
        foreach (var tile in sub_tile_dic.Values)
            tile.writeToXML(list.AddChild("SubTileInfo"));
    }
}
