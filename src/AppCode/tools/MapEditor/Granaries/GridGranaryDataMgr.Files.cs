using System.Xml;
using GameEngine.GameData;

namespace GameEngine.SceneNS;

// Loads granaries from the game's tables or the map's XML file, and exports them for the scripts and the server.
public sealed partial class GridGranaryDataMgr
{
    public const string granary_header = ServerFiles.Folder + "server_barn_data.hrl";
    public const string granary_erl = ServerFiles.Folder + "server_barn_data{0}.erl";

    private const string Record = "server_barn_data";

    public override string xml_name => "Assets/Resources/Data/GridScene/GridSceneXMLData_Barn_{0}.xml";

    public void LoadLuaData(int map_id)
    {
        load_from_lua = true;
        initFormLua(map_id);
    }

    /// <summary>Loads the open map's granaries from the game's tables.</summary>
    /// <param name="map_id">Unused.</param>
    public void initFormLua(int map_id)
    {
        loadcomplete = false;
        ClearData();
        var open = GridScene.instance.GetMapID();
        foreach (var data in GNpcGranaryLuaHelper.GetNpcGranaryList(open, 0))
            AddGranary(data.barn_id, data);
        EndLoad(open);
    }

    public void SaveXMLData(int map_id)
    {
        WriteXml(map_id);
        SaveLuaFile(map_id);
        SaveErlFile(map_id);
    }

    public void SaveLuaFile(int map_id) => LuaModuleFile.WriteConfig($"BaseData_Barn_{map_id}", text =>
    {
        foreach (var (id, granary) in _granary_dic)
            text.WriteLine($"\t[{id}] = {{rc_index={granary.rc_index}, id={granary.id}, }},");
    });

    public void SaveErlFile(int map_id)
    {
        var number = ServerFiles.NumberOf(map_id);
        ServerFiles.MakeFolder(number);
        ServerFiles.Write(granary_header, number, static text =>
            ErlangText.WriteHeader(text, Record, ("rc_index", "编号是粮仓的配置表id"), ("id", "粮仓的配置表id")));
        ServerFiles.Write(granary_erl, number, text =>
            ErlangText.WriteModule(text, Record, [.. _granary_dic.Select(static row => (row.Key, $"{row.Key},{row.Value.id}"))]));
    }

    private protected override void Load(int map_id) => LoadLuaData(map_id);

    private protected override void ResetData() => ClearData();

    /// <summary>Supports both names that files use for the list.</summary>
    private protected override void ReadData(XmlElement data)
    {
        foreach (var element in data.ItemsOf("BarnList").Concat(data.ItemsOf("GranaryList")))
        {
            var granary = new GridGranaryData();
            granary.readFromXML(element);
            _granary_dic[granary.id] = granary;
        }
    }

    private protected override void WriteData(XmlElement data)
    {
        var list = data.AddChild("BarnList");
        foreach (var granary in _granary_dic.Values)
            granary.writeToXML(list.AddChild("BarnData"));
    }
}
