using System.Xml;
using GameEngine.GameData;
using GameEngine.Utils;
using Plugins.Utils;

namespace GameEngine.SceneNS;

// Loads and saves the XML files of a map, which are in the project folder. The game only has binary files.
public sealed partial class GridSceneDataMgr
{
    private const string RootName = "Data";

    /// <summary>
    /// Whether each part was loaded from its XML file. Binary files lack much of the data, so parts from them can't replace the XML files.
    /// </summary>
    private readonly bool[] _isPartEditable = new bool[PartCount];

    /// <summary>Whether a map is open or can be loaded from XML files.</summary>
    internal bool IsMapAvailable =>
        _map != null || Enumerable.Range(0, PartCount).Any(part => FileUtils.IsFileExists(GetXmlPath(map_id, part)));

    /// <summary>
    /// Loads a part from its XML file. If there is no file, the part starts empty. If the file is damaged, the callback isn't invoked.
    /// </summary>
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
        _loaders[data_type].Cancel();
        _isPartLoaded[data_type] = _isPartEditable[data_type] = false;
        if (FileUtils.IsFileExists(GetXmlPath(map_id, data_type)))
        {
            GameLogger.Warning("GridSceneData begin");
            if (LoadXmlRoot(map_id, data_type) is not { } root)
                return;
            ReadPart(root, map_id, data_type);
        }
        else
        {
            CreateEmptyPart(data_type);
            if (data_type == ResourcePart && map_id != 0)
                WarnAboutOtherVersions();
        }

        _onLoaded?.Invoke();
        GameLogger.Warning("{0} Data end", data_type);
    }

    /// <summary>Loads a part from its XML file, unless that has already happened. Throws if the file is damaged.</summary>
    internal void EnsurePartLoaded(int part)
    {
        if (!_isPartEditable[part])
            LoadSubData(part, null);
        if (!_isPartEditable[part])
            throw new InvalidDataException($"{GetXmlPath(map_id, part)} can't be read");
    }

    /// <summary>Saves the XML files of all parts, except for parts that were loaded from binary files.</summary>
    /// <param name="new_ver_time">Whether to set the version of the resource points to the current time.</param>
    public void SaveXMLData(bool new_ver_time)
    {
        for (var part = 0; part < PartCount; part++)
        {
            if (!CanSave(part))
                continue;

            var path = GetXmlPath(map_id, part);
            if (!_isPartEditable[part])
            {
                GameLogger.Error("{0} wasn't saved, because the map was loaded from a binary file, which lacks much of the data", path);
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

    /// <summary>Adds generated resource points to a state. Does nothing if no map is open.</summary>
    /// <param name="overwrite_flag">Whether to remove the state's existing resource points first.</param>
    public void ConvertResData(byte state_id, List<ResInfo> res_list, bool overwrite_flag) =>
        _map?.SetResPointList(state_id, res_list, overwrite_flag);

    private string GetXmlPath(int mapId, int part) => $"Assets/Resources/{GetPartPath("XMLData", mapId, part)}.xml";

    /// <summary>Returns the root element of a part's XML file. Logs an error and returns null if the file is missing or damaged.</summary>
    private XmlElement? LoadXmlRoot(int mapId, int part)
    {
        var path = GetXmlPath(mapId, part);
        var reason = "it contains no map";
        try
        {
            if (XmlFile.ReadIfExists(path)?[RootName] is { } root)
            {
                if (part == RenderPart)
                    GridSceneData.ValidateSize(GridSceneData.ReadSize(root));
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

    /// <summary>Warns if there are files with other versions of the resource points, because the selected version may be wrong.</summary>
    private void WarnAboutOtherVersions()
    {
        var path = GetXmlPath(map_id, ResourcePart);
        var others = FileOperations.FindFileNames(Path.GetDirectoryName(path)!, $"GridSceneXMLData_Res_{map_id}_*.xml");
        if (others.Length > 0)
            GameLogger.Warning("{0} doesn't exist, so the map has no resource points. Other versions: {1}", path, string.Join(", ", others));
    }

    private void CreateEmptyPart(int part)
    {
        if (_map == null)
        {
            var map = new GridSceneData();
            map.InitDefault(create_scene_size);
            _map = map;
        }

        _isPartLoaded[part] = _isPartEditable[part] = true;
    }

    /// <param name="margin">The number of cells to add on each side.</param>
    private void ReadPart(XmlElement root, int mapId, int part, int margin = 0)
    {
        _map ??= new GridSceneData();
        if (margin > 0)
            _map.readFromXML_DeltaSize(root, part, margin);
        else
            _map.readFromXML(root, part);
        if (part == RenderPart && margin == 0)
            ReadBorder(_map, mapId);
        loadcompletes[part] = _isPartLoaded[part] = _isPartEditable[part] = true;
    }

    /// <summary>Loads the border, which is only stored in the binary file.</summary>
    private void ReadBorder(GridSceneData map, int mapId)
    {
        var path = GetBinaryPath(mapId, RenderPart);
        var gameMap = new GridSceneData();
        if (FileUtils.IsFileExists(path) && FileUtils.ReadBinFromFile(path) is { } content)
            gameMap.ReadFullData(RenderPart, path, content);
        if (gameMap.scene_size != map.scene_size)
            gameMap = new GridSceneData();
        (map.r_limit_arr, map.c_limit_arr, map.grid_rcedge_dic) = (gameMap.r_limit_arr, gameMap.c_limit_arr, gameMap.grid_rcedge_dic);
    }
}
