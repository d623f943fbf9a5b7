using System.Xml;
using GameEngine.GameData;

namespace GameEngine.SceneNS;

/// <summary>The decoration of the overview map. All maps share one file, so map IDs have no effect here.</summary>
public sealed class GBigMapDataMgr : MapFileMgr
{
    /// <summary>The path relative to the script folder.</summary>
    public const string lua_name = "Config/View/GBigMap/GBigMapData.lua";

    private static GBigMapDataMgr? s_instance;

    /// <summary>Tiles by ID.</summary>
    public readonly Dictionary<int, GBigMapTile> _data_dic = [];

    public GBigMapDataMgr() => s_instance = this;

    public static GBigMapDataMgr instance => s_instance ?? new GBigMapDataMgr();

    public override string xml_name => "Assets/Resources/Data/GridScene/GBigMapData.xml";

    public void SaveXMLData()
    {
        WriteXml(0);
        SaveLuaFile();
    }

    /// <summary>Exports the IDs of tiles and subtiles for the scripts, but not the objects on them.</summary>
    public void SaveLuaFile() => LuaModuleFile.Write(lua_name, "GBigMapData (auto generate, don't edit)", "编辑器生成", text =>
    {
        text.WriteLine("GBigMapData = {");
        foreach (var (id, tile) in _data_dic)
        {
            text.WriteLine($"\t[{id}] = {{");
            foreach (var subTile in tile.sub_tile_dic.Keys)
            {
                text.WriteLine($"\t\t[{subTile}] = {{");
                text.WriteLine("\t\t},");
            }

            text.WriteLine("\t},");
        }

        text.WriteLine("}");
    });

    private protected override void ResetData() => _data_dic.Clear();

    private protected override void ReadData(XmlElement data)
    {
        foreach (var element in data.ChildNodes.OfType<XmlElement>())
        {
            var tile = new GBigMapTile();
            tile.readFromXML(element);
            _data_dic[tile.tile_id] = tile;
        }
    }

    private protected override void WriteData(XmlElement data)
    {
        foreach (var tile in _data_dic.Values)
            tile.writeToXML(data.AddChild("TileData"));
    }
}
