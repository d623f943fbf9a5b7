using System.Xml;
using GameEngine.GameData;
using GameEngine.Utils;

namespace GameEngine.SceneNS;

/// <summary>The buildings that designers placed on a map.</summary>
public abstract class CustomBuildMgr : MapFileMgr
{
    /// <summary>Buildings by the RC index of their cells.</summary>
    public readonly Dictionary<int, CustomBuildInfo> _data_dic = [];

    public override string xml_name => "Assets/Resources/Data/GridScene/GridSceneXMLData_CustomBuild_{0}.xml";

    /// <summary>Places a building on a cell. An existing building is replaced.</summary>
    public void SetCustomBuild(int rc_index, byte main_type, byte sub_type, byte level, string custom_name) =>
        _data_dic[rc_index] = new CustomBuildInfo(rc_index, main_type, sub_type, level, custom_name, 0, false, 0);

    public void ClearData() => _data_dic.Clear();

    public void SaveXMLData(int map_id)
    {
        WriteXml(map_id);
        SaveLuaFile(map_id);
    }

    public void SaveLuaFile(int map_id) => LuaModuleFile.WriteConfig($"BaseData_CustomBuild_{map_id}", text =>
    {
        foreach (var (cell, build) in _data_dic)
        {
            text.WriteLine(
                $"\t[{cell}] = {{rc_index={build.rc_index}, main_type={build.main_type}, sub_type={build.sub_type}, level={build.level}, "
                + $"custom_name={LuaModuleFile.Quote(build.custom_name)}, owner_manor={build.owner_manor}, "
                + $"show_ui={(build.show_ui ? "true" : "false")}, }},");
        }
    });

    private protected override void ResetData() => ClearData();

    private protected override void ReadData(XmlElement data)
    {
        foreach (var element in data.Entries())
        {
            object read = new CustomBuildInfo { custom_name = "", show_ui = true };
            XMLUtils.getNodeAttributeByClass(read, element);
            var build = (CustomBuildInfo)read;
            _data_dic[build.rc_index] = build;
        }
    }

    private protected override void WriteData(XmlElement data)
    {
        foreach (var build in _data_dic.Values)
            XMLUtils.setNodeAttributeByClass(build, null, data.AddChild("CustomBuildData"));
    }
}

/// <summary>A building that a designer placed on a cell. The file contains the properties in this order.</summary>
/// <param name="owner_manor">The ID of the owner; 0 if there is none.</param>
public record struct CustomBuildInfo(
    int rc_index, byte main_type, byte sub_type, byte level, string custom_name, int owner_manor, bool show_ui, int template_id);
