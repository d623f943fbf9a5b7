using System.Xml;
using GameEngine.GameData;

namespace GameEngine.SceneNS;

// Loads and saves the landmarks as XML, and exports them for the server and the scripts.
public sealed partial class GMapSightDataMgr
{
    public const string xml_path = "Assets/Resources/Data/GridScene/GridSceneXMLData_SightData_{0}.xml";
    public const string erl_path = ServerFiles.Folder + "server_sights_data.txt";

    /// <summary>Loads a map's landmarks. Throws if the file is malformed or contains a cell or an ID twice.</summary>
    public void InitFromXml(int map_id)
    {
        Clear();
        var path = string.Format(xml_path, map_id);
        if (XmlFile.Read(path) is { } document)
        {
            foreach (var element in (document["Data"] ?? throw new XmlException($"No Data in {path}")).ChildNodes.OfType<XmlElement>())
            {
                var sight = new GMapSightData();
                sight.readFromXML(element);
                foreach (var cell in sight.rc_lst)
                    rc2SightDic.Add(cell, sight.id);
                sightDic.Add(sight.id, sight);
            }
        }

        _hasLoaded = true;
    }

    public void WriteToXml(int map_id)
    {
        var document = new XmlDocument();
        var root = document.AddChild("Data");
        foreach (var sight in sightDic.Values)
            sight.writeToXML(root.AddChild("名胜"));
        XmlFile.Write(document, string.Format(xml_path, map_id));
        SaveErlData(map_id);
        SaveLuaData(map_id);
    }

    public void SaveErlData(int map_id)
    {
        var number = ServerFiles.NumberOf(map_id);
        ServerFiles.MakeFolder(number);
        ServerFiles.Write(erl_path, number, text =>
        {
            foreach (var (id, sight) in sightDic)
                text.WriteLine($"{id} - {{server_sights_data, {id}, {sight.center_rc},[{string.Join(',', sight.rc_lst)}]}};");
        });
    }

    public void SaveLuaData(int map_id) => LuaModuleFile.WriteConfig($"BaseData_SightPos_{map_id}", text =>
    {
        foreach (var (id, sight) in sightDic)
        {
            var cells = string.Concat(sight.rc_lst.Select(static cell => $"{cell}, "));
            text.WriteLine($"\t[{id}] = {{id={id}, center_rc={sight.center_rc}, rc_lst={{{cells}}},}},");
        }
    });
}
