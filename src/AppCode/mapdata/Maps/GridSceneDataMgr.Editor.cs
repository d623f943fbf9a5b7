using System.Xml;
using GameEngine.GameData;
using GameEngine.Utils;
using Plugins.Utils;

namespace GameEngine.SceneNS;

// The editor's files of the map, which lie in the project's folder.
public sealed partial class GridSceneDataMgr
{
    private const string RootName = "Data";

    /// <summary>Whether a part that the map holds comes from the editor's file: the game's lacks much.</summary>
    private readonly bool[] _isEditable = new bool[Parts];

    /// <summary>Whether a map is open, or has files from which it can be.</summary>
    internal bool HasMap => _map != null || Enumerable.Range(0, Parts).Any(part => FileUtils.IsFileExists(XmlPathOf(map_id, part)));

    /// <summary>Reads a part. A map without a file begins empty; a damaged file keeps the callback from coming.</summary>
    public void LoadSubData(int data_type, Action? loadcallback)
    {
        start_loads[data_type] = true;
        _onLoaded = loadcallback;
        LoadXMLData(data_type);
    }

    public void LoadXMLData(int data_type)
    {
        load_from_xml = true;
        loadcompletes[data_type] = true;
        _loadCounts[data_type]++;
        _isHeld[data_type] = _isEditable[data_type] = false;
        if (FileUtils.IsFileExists(XmlPathOf(map_id, data_type)))
        {
            GameLogger.Warning("GridSceneData begin");
            if (LoadRoot(map_id, data_type) is not { } root)
                return;
            ReadPart(root, map_id, data_type);
        }
        else
        {
            BeginPart(data_type);
            if (data_type == ResPart && map_id != 0)
                TellOtherVersions();
        }

        _onLoaded?.Invoke();
        GameLogger.Warning("{0} Data end", data_type);
    }

    /// <summary>Loads a part unless the editor has it; a damaged one is thrown.</summary>
    internal void NeedPart(int data_type)
    {
        if (!_isEditable[data_type])
            LoadSubData(data_type, null);
        if (!_isEditable[data_type])
            throw new InvalidDataException($"{XmlPathOf(map_id, data_type)} can't be read");
    }

    /// <summary>Writes the editor's files of all parts that were read from such files or have none yet.</summary>
    /// <param name="new_ver_time">Whether the resource points get the present time as their version.</param>
    public void SaveXMLData(bool new_ver_time)
    {
        for (var part = 0; part < Parts; part++)
        {
            if (!CanSave(part))
                continue;

            var path = XmlPathOf(map_id, part);
            if (!_isEditable[part])
            {
                GameLogger.Error("{0} stays as it is: the map was read from the game's file, which lacks much", path);
                continue;
            }

            var document = new XmlDocument();
            var root = document.AddChild(RootName);
            _map!.writeToXML(root, part, new_ver_time);
            if (part == RenderPart)
                _map.SaveGridBuildLuaFile(map_id);
            XmlFile.Save(document, path);
        }
    }

    /// <summary>Stores resource points that were made for a state.</summary>
    /// <param name="overwrite_flag">Whether they take the place of all that the state has.</param>
    public void ConvertResData(byte state_id, List<ResInfo> res_list, bool overwrite_flag) =>
        _map?.SetResPointList(state_id, res_list, overwrite_flag);

    private string XmlPathOf(int id, int part) => $"Assets/Resources/{NameOf("XMLData", id, part)}.xml";

    /// <summary>The content of a map's file; none, after one error line, when it is missing or damaged.</summary>
    private XmlElement? LoadRoot(int id, int part)
    {
        var path = XmlPathOf(id, part);
        var reason = "there is no map in it";
        try
        {
            if (XmlFile.Read(path)?[RootName] is { } root)
            {
                if (part == RenderPart)
                    GridSceneData.CheckSize(GridSceneData.SizeOf(root));
                return root;
            }
        }
        catch (Exception error) when (error is XmlException or InvalidDataException)
        {
            reason = error.Message;
        }

        GameLogger.Error("读取出错啦: {0}, {1}", path, reason);
        return null;
    }

    /// <summary>Resource points that begin empty may be lost ones: their version is easily mistaken.</summary>
    private void TellOtherVersions()
    {
        var path = XmlPathOf(map_id, ResPart);
        var others = FileWork.NamesIn(Path.GetDirectoryName(path)!, $"GridSceneXMLData_Res_{map_id}_*.xml");
        if (others.Length > 0)
            GameLogger.Warning("{0} begins empty, but there are {1}", path, string.Join(", ", others));
    }

    private void BeginPart(int data_type)
    {
        if (_map == null)
        {
            var map = new GridSceneData();
            map.InitDefault(create_scene_size);
            _map = map;
        }

        _isHeld[data_type] = _isEditable[data_type] = true;
    }

    /// <param name="delta">New cells on each side of what is read.</param>
    private void ReadPart(XmlElement root, int id, int data_type, int delta = 0)
    {
        _map ??= new GridSceneData();
        if (delta > 0)
            _map.readFromXML_DeltaSize(root, data_type, delta);
        else
            _map.readFromXML(root, data_type);
        if (data_type == RenderPart && delta == 0)
            ReadBorder(_map, id);
        loadcompletes[data_type] = _isHeld[data_type] = _isEditable[data_type] = true;
    }

    /// <summary>Where the map ends for players is known only from the game's file.</summary>
    private void ReadBorder(GridSceneData map, int id)
    {
        var path = BinPathOf(id, 0);
        var game = new GridSceneData();
        if (FileUtils.IsFileExists(path) && FileUtils.ReadBinFromFile(path) is { } content)
            game.ReadFullData(0, path, content);
        if (game.scene_size != map.scene_size)
            game = new GridSceneData();
        (map.r_limit_arr, map.c_limit_arr, map.grid_rcedge_dic) = (game.r_limit_arr, game.c_limit_arr, game.grid_rcedge_dic);
    }
}
