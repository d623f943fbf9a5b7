using System.Xml;
using GameEngine.GameData;
using GameEngine.Utils;

namespace GameEngine.SceneNS;

// Loads and saves posts and links as XML, and exports the posts with their neighbors for the scripts and the server.
public sealed partial class GridPostDataMgr
{
    public const string post_header = ServerFiles.FolderFormat + "server_post_data.hrl";
    public const string post_erl = ServerFiles.FolderFormat + "server_post_data{0}.erl";

    private const string RecordName = "server_post_data";

    public override string xml_name => "Assets/Resources/Data/GridScene/GridSceneXMLData_Post_{0}.xml";

    /// <summary>Loads a file whose link IDs have the old format. <see cref="SaveXMLData2"/> converts them.</summary>
    public void LoadXMLData_old(int map_id)
    {
        load_from_xml = true;
        initFormXML_old(map_id);
    }

    public void initFormXML_old(int map_id) => ReadXml(map_id, data => Read(data, static (link, element) =>
    {
        link.readFromXML_old(element);
        return true;
    }));

    public void SaveXMLData(int map_id)
    {
        WriteXml(map_id);
        SaveLuaFile(map_id);
        SaveErlFile(map_id);
    }

    /// <summary>Saves data from an old file, and converts its link IDs to the current format.</summary>
    public void SaveXMLData2(int map_id)
    {
        WriteXml(map_id, data => Write(data, static (link, element) => link.writeToXML2(element)));
        SaveLuaFile(map_id);
        SaveErlFile(map_id);
    }

    public void SaveLuaFile(int map_id) => LuaModuleFile.WriteConfig($"BaseData_Post_{map_id}", text =>
    {
        foreach (var (id, post) in _post_dic)
            text.WriteLine($"\t[{id}] = {{rc_index={post.rc_index}, link_post={FormatLinks(post)}, post_type = {post.post_type + 1}, }},");
    });

    public void SaveErlFile(int map_id)
    {
        var number = ServerFiles.GetFolderNumber(map_id);
        ServerFiles.CreateFolder(number);
        ServerFiles.Write(post_header, number, static text => ErlangWriter.WriteHeader(
            text,
            RecordName,
            ("rc_index", "驿站坐标rc_index,和编号实际上是一致的"),
            ("link_post", "链接的驿站(低于50000的都是城门或者粮仓)"),
            ("post_type", "驿站类型 1-驿站 2-据点")));
        ServerFiles.Write(post_erl, number, text => ErlangWriter.WriteModule(
            text, RecordName,
            [.. _post_dic.Select(static row => (row.Key, $"{row.Key},{FormatLinks(row.Value)},{row.Value.post_type + 1}"))]));
    }

    private protected override void ResetData()
    {
        _post_dic.Clear();
        _city_link_dic.Clear();
    }

    private protected override void ReadData(XmlElement data) => Read(data, static (link, element) => link.readFromXML(element));

    private protected override void WriteData(XmlElement data) => Write(data, static (link, element) => link.writeToXML(element));

    private static string FormatLinks(GridPostData post) => $"{{{string.Join(',', post.linked_post.Select(ToExportedId))}}}";

    /// <summary>Converts a neighbor's ID for export. Exported gate numbers start at 1. For granaries, the gate number is 0.</summary>
    private static int ToExportedId(int id) => id switch
    {
        < GridCityPostLinkData.GateEndpointLimit => id + 1,
        < MinPostId => id - id % 10,
        _ => id,
    };

    private void Read(XmlElement data, Func<GridCityPostLinkData, XmlElement, bool> readLink)
    {
        var posts = new List<int>();
        foreach (var element in data.ItemsOf("PostList"))
        {
            var post = new GridPostData();
            post.readFromXML(element);
            _post_dic[post.rc_index] = post;
            posts.Add(post.rc_index);
        }

        foreach (var element in data.ItemsOf("CityLinkList"))
        {
            var link = new GridCityPostLinkData();
            if (readLink(link, element))
                Add(link);
            else
                GameLogger.Error("粮仓不存在,忽略链接:{0}", element.GetAttribute("city_link_uid"));
        }

        posts.ForEach(RefrashPostLink);
    }

    private void Add(GridCityPostLinkData link)
    {
        var id = link.city_link_uid;
        _city_link_dic[id] = link;
        foreach (var post in link.post_id_list)
        {
            if (_post_dic.TryGetValue(post, out var data))
                data.owner_city_link.Add(id);
            else
                GameLogger.Error("没有正确的驿站ID对应:{0} {1}", id, post);
        }
    }

    private void Write(XmlElement data, Action<GridCityPostLinkData, XmlElement> writeLink)
    {
        var links = data.AddChild("CityLinkList");
        foreach (var link in _city_link_dic.Values)
            writeLink(link, links.AddChild("CityLinkData"));

        var posts = data.AddChild("PostList");
        foreach (var post in _post_dic.Values)
            post.writeToXML(posts.AddChild("PostData"));
    }
}
