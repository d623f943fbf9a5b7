using System.Xml;
using GameEngine.GameData;
using GameEngine.Utils;

namespace GameEngine.SceneNS;

/// <summary>The tags of a map's cliffs.</summary>
public sealed class GridCliffDataMgr : MapFileMgr
{
    private static GridCliffDataMgr? s_instance;

    /// <summary>Tags by the RC index of their cells.</summary>
    public readonly Dictionary<int, byte> cliffDic = [];

    public GridCliffDataMgr() => s_instance = this;

    public static GridCliffDataMgr instance => s_instance ?? new GridCliffDataMgr();

    public override string xml_name => "Assets/Resources/Data/GridScene/GridSceneXMLData_Cliff_{0}.xml";

    public void SaveXMLData(int map_id) => WriteXml(map_id);

    public void SaveLuaFile(int map_id) => LuaModuleFile.WriteConfig($"BaseData_Cliff_{map_id}", text =>
    {
        foreach (var (cell, tag) in cliffDic)
            text.WriteLine($"\t[{cell}] = {tag},");
    });

    private protected override void ResetData() => cliffDic.Clear();

    /// <summary>Throws if a cell has more than one tag.</summary>
    private protected override void ReadData(XmlElement data)
    {
        foreach (var tag in data.Entries())
            cliffDic.Add(XMLUtils.getNodeAttributeInt(tag, "Rc", 0), XMLUtils.getNodeAttributeByte(tag, "Tag", 0));
    }

    private protected override void WriteData(XmlElement data)
    {
        foreach (var (cell, tag) in cliffDic)
        {
            var element = data.AddChild("CliffTag");
            XMLUtils.setNodeAttributeInt(element, "Rc", cell);
            XMLUtils.setNodeAttributeByte(element, "Tag", tag);
        }
    }
}
