using System.Xml;
using GameEngine.GameData;

namespace GameEngine.SceneNS;

/// <summary>The landmarks that designers paint on a map. A cell can only belong to one landmark. Main thread only.</summary>
public sealed class GMapSightDataMgr
{
    public const string xml_path = "Assets/Resources/Data/GridScene/GridSceneXMLData_SightData_{0}.xml";
    public const string erl_path = ServerFiles.FolderFormat + "server_sights_data.txt";

    private static GMapSightDataMgr? s_instance;

    /// <summary>The available landmarks by ID.</summary>
    public readonly Dictionary<int, GMapStateLuaData> event_data_dic = [];

    public readonly Dictionary<int, GMapSightData> sightDic = [];

    /// <summary>Landmark IDs by the RC index of their cells.</summary>
    public readonly Dictionary<int, int> rc2SightDic = [];

    private int _sightCount;
    private bool _hasLoaded;

    private GMapSightDataMgr()
    {
    }

    public static GMapSightDataMgr instance => s_instance ??= new GMapSightDataMgr();

    /// <summary>Whether the landmarks of any map were ever loaded.</summary>
    public bool isLoadXmlComplete => _hasLoaded;

    /// <summary>Reads the available landmarks from the game's tables.</summary>
    public void InitConfig()
    {
        event_data_dic.Clear();
        _sightCount = 0;
        foreach (var (id, row) in ConfigTables.Load("BaseData_GridSceneStateEditor")?.Rows() ?? [])
        {
            event_data_dic[id] = new GMapStateLuaData(id, row.GetText("desc"));
            _sightCount++;
        }
    }

    public GMapStateLuaData? GetData(int id) => event_data_dic.GetValueOrDefault(id);

    /// <summary>Returns the number of available landmarks.</summary>
    public int GetSightCnt() => _sightCount;

    /// <summary>Adds a cell to a landmark, and removes it from its previous landmark.</summary>
    public void AddGridSightInfo(int row, int col, int id)
    {
        var cell = GridSceneDefine.GetDataIDByRC(row, col);
        if (rc2SightDic.TryGetValue(cell, out var oldId) && oldId != id)
            sightDic[oldId].rc_lst.Remove(cell);
        if (!sightDic.TryGetValue(id, out var sight))
            sightDic.Add(id, sight = new GMapSightData { id = id });

        sight.rc_lst.Add(cell);
        sight.center_rc = cell;
        rc2SightDic[cell] = id;
    }

    public void Clear()
    {
        sightDic.Clear();
        rc2SightDic.Clear();
    }

    /// <summary>Loads a map's landmarks. Throws if the file is malformed or contains a cell or an ID twice.</summary>
    public void InitFromXml(int map_id)
    {
        Clear();
        var path = string.Format(xml_path, map_id);
        if (XmlFile.ReadIfExists(path) is { } document)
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
        var number = ServerFiles.GetFolderNumber(map_id);
        ServerFiles.CreateFolder(number);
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

/// <summary>A landmark that designers can paint on a map.</summary>
public sealed record GMapStateLuaData(int id, string? desc);
