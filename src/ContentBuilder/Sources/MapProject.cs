using System.Xml;
using Artwork.Maps;
using GameEngine.SceneNS;
using GameEngine.Utils;

namespace ContentBuilder;

/// <summary>Writes the game's map into a new project for designers. They then change it there, so it is written only once.</summary>
internal static class MapProject
{
    private const string PlanPath = "Data/GridScene/GridSceneParamData" + MapPlan.Extension;
    private const string MapFolder = "Assets/Resources/Data/GridScene";

    /// <summary>The map tools write script modules into this folder, but don't create it.</summary>
    private const string ModuleFolder = "Assets/Lua/Config/View/GBigMap";

    /// <summary>New players start in the states from 1 to this one.</summary>
    private const int LastStartState = 3;

    public static void Write(string gameFolder, string projectFolder)
    {
        var folder = Path.Combine(projectFolder, MapFolder);
        if (Directory.Exists(folder))
            throw new BuildException(folder, "this folder already contains maps");

        var map = WorldMap.Create(MapPlan.Read(Path.Combine(gameFolder, PlanPath))).Data;
        Directory.CreateDirectory(folder);
        Directory.CreateDirectory(Path.Combine(projectFolder, ModuleFolder));
        foreach (var (part, name) in MapSource.PartNames.Index())
        {
            Write(folder, name, data => map.writeToXML(data, part, new_ver_time: false));

            // The game's file is also needed because only it contains the border of the map.
            File.WriteAllBytes(Path.Combine(folder, $"GridSceneParamData_{name}.bytes"), map.WriteFullData(part));
        }

        var templates = CityTemplates.Create();
        templates.real_xml_name = Path.Combine(folder, "GridSceneXMLData_Template.xml");
        templates.SaveXMLData();

        Write(folder, "Multimap", data => XMLUtils.setNodeAttributeByClass(
            new GridMuitimapData { season = 1, born_state_num = LastStartState, size = map.scene_size, desc = "Vorhal" },
            null,
            (XmlElement)data.AppendChild(data.OwnerDocument.CreateElement("DataInfo"))!));
        Write(folder, "Born_0", data => XMLUtils.setNodeAttributeIntList(data, "rc_list", FindStartCells(map)));
    }

    private static void Write(string folder, string name, Action<XmlElement> fill)
    {
        var document = new XmlDocument();
        var data = document.CreateElement("Data");
        document.AppendChild(data);
        fill(data);
        document.Save(Path.Combine(folder, $"GridSceneXMLData_{name}.xml"));
    }

    private static int[] FindStartCells(GridSceneData map) =>
    [
        .. from row in Enumerable.Range(0, map.scene_size)
           from col in Enumerable.Range(0, map.scene_size)
           where map.GetFullStateByRC(row, col) >> 4 is >= 1 and <= LastStartState
           select GridSceneDefine.GetDataIDByRC(row, col),
    ];
}
