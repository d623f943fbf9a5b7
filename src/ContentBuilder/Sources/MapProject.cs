using System.Xml;
using Artwork.Maps;

namespace ContentBuilder;

/// <summary>The game's map as the files that designers change. They make their own map of it, so it is written once.</summary>
internal static class MapProject
{
    private const string Plan = "Data/GridScene/GridSceneParamData" + MapPlan.Extension;
    private const string Maps = "Assets/Resources/Data/GridScene";

    public static void Write(string game, string project)
    {
        var folder = Path.Combine(project, Maps);
        if (Directory.Exists(folder))
            throw new BuildException(folder, "there are maps already");

        var map = WorldMap.Make(MapPlan.Read(Path.Combine(game, Plan))).Data;
        Directory.CreateDirectory(folder);
        foreach (var (part, name) in MapSource.Parts.Index())
        {
            // The game's file is needed, too: only it tells where the map ends for players.
            File.WriteAllBytes(Path.Combine(folder, $"GridSceneParamData_{name}.bytes"), map.WriteFullData(part));
            var document = new XmlDocument();
            var root = document.CreateElement("Data");
            document.AppendChild(root);
            map.writeToXML(root, part, new_ver_time: false);
            document.Save(Path.Combine(folder, $"GridSceneXMLData_{name}.xml"));
        }

        var templates = CityTemplates.Make();
        templates.real_xml_name = Path.Combine(folder, "GridSceneXMLData_Template.xml");
        templates.SaveXMLData();
    }
}
