using GameEngine.Utils;
using Plugins.Utils;

namespace GameEngine.SceneNS;

// Writes the server's files: states, starting positions, resource points, buildings, roads and terrain elements. The data
// must be loaded first.
public sealed partial class GridServerDataMgr
{
    private const string BuildingHeaderFile = ServerFiles.FolderFormat + "server_build_data.hrl";
    private const string OwnedBuildingHeaderFile = ServerFiles.FolderFormat + "server_buildex_data.hrl";
    private const string PlayerFile = ServerFiles.FolderFormat + "server_player_data.txt";
    private const string ResourceFile = ServerFiles.FolderFormat + "server_res_data.txt";
    private const string OtherBuildingFile = ServerFiles.FolderFormat + "server_other_build_data.txt";
    private const string OwnedBuildingFile = ServerFiles.FolderFormat + "server_buildex_data.txt";
    private const string StateFile = ServerFiles.FolderFormat + "server_state_data.txt";
    private const string VersionFile = ServerFiles.FolderFormat + "server_ver_data.txt";
    private const string ExcludedStartCellsFile = ServerFiles.FolderFormat + "born_except_data.txt";
    private const string RoadFile = ServerFiles.FolderFormat + "server_road_data.txt";
    private const string ElementFile = ServerFiles.FolderFormat + "server_element_data.txt";

    private const string RecordName = "server_build_data";
    private const byte NeutralBuildingType = GridSceneDefine.MAIN_TYPE_NEUTRAL_BUILD;

    private static readonly (string Name, string Comment)[] s_recordFields =
    [
        ("id", "格子编号"),
        ("state_id", "归属州"),
        ("build_type", "建筑大类型 (1 玩家出生点,2 资源点,3 npc城市)"),
        ("build_subtype", "建筑子类型"),
        ("build_level", "建筑等级"),
        ("sub_state", "归属郡"),
    ];

    private static GridSceneData CurrentMap =>
        GridSceneDataMgr.instance.GetData() ?? throw new InvalidOperationException("No map is open");

    /// <summary>Exports resource points and buildings, and a separate file with the owners of the map's buildings.</summary>
    /// <param name="ver_str">The time at which the resource points were generated.</param>
    /// <param name="map_size">Unused.</param>
    public void SaveServerResFile(int map_id, int res_ver, string ver_str, int map_size)
    {
        var number = ServerFiles.GetFolderNumber(map_id, res_ver);
        ServerFiles.CreateFolder(number);
        WriteBuildingHeader(number, ver_str);
        WriteHeader(OwnedBuildingHeaderFile, number, ver_str, [.. s_recordFields, ("owner_guild", "归属联盟")]);
        WriteBuildings(number, includeFoundations: true, "服务器资源数据数量 ");
        ServerFiles.Write(OwnedBuildingFile, number, static text =>
        {
            foreach (var build in GridScene.instance.GetGridBuildList() ?? [])
            {
                var cell = (int)build.X;
                GridSceneDefine.GetRC(cell, out var row, out var col);
                GridScene.instance.GetRCState(row, col, out var state, out var subState);
                text.WriteLine($"{cell}-{{server_buildex_data,{cell},{state},{GridSceneDefine.MAIN_TYPE_BUILD},{build.Y},{build.Z},{subState},{build.W}}};");
            }
        });
    }

    /// <summary>Exports the players' starting positions.</summary>
    /// <param name="ver_str">Unused, like <paramref name="map_size"/>.</param>
    public void SaveServerResBornFile(int map_id, int res_ver, string ver_str, int map_size) => WritePlayers(
        ServerFiles.GetFolderNumber(map_id, res_ver),
        static type => type is not (GridBuildServerData.PlayerType or GridBuildServerData.ResType));

    /// <summary>Exports everything except for roads, terrain elements, foundations, and the owners of buildings.</summary>
    /// <param name="ver_str">The time at which the resource points were generated.</param>
    public void SaveServerFile(int map_id, int res_ver, string ver_str, int map_size)
    {
        GridBornDataMgr.instance.EnsureLoaded(map_id);
        var number = ServerFiles.GetFolderNumber(map_id, res_ver);
        ServerFiles.CreateFolder(number);
        WriteStates(number);
        ServerFiles.Write(VersionFile, number, text =>
            text.WriteLine($"{{{{map_ver,{map_id}}},{{res_ver,{res_ver}}},{{map_size,{map_size}}}}};"));
        WriteBuildingHeader(number, ver_str);
        WritePlayers(number, static type => type != GridBuildServerData.PlayerType);
        WriteBuildings(number, includeFoundations: false, "服务器资源数据数量2 ");
        WriteExcludedStartCells(map_id, number);
    }

    /// <summary>Exports the cells of all states.</summary>
    /// <param name="ver_str">Unused, like <paramref name="map_size"/>.</param>
    public void SaveServerStateFile(int map_id, int res_ver, string ver_str, int map_size)
    {
        var number = ServerFiles.GetFolderNumber(map_id, res_ver);
        ServerFiles.CreateFolder(number);
        WriteStates(number);
    }

    /// <summary>For each state in which new players start, exports the cells on which they can't start.</summary>
    /// <param name="ver_str">Unused, like <paramref name="map_size"/>.</param>
    public void SaveServerBornExceptFile(int map_id, int res_ver, string ver_str, int map_size)
    {
        GridBornDataMgr.instance.EnsureLoaded(map_id);
        WriteExcludedStartCells(map_id, ServerFiles.GetFolderNumber(map_id, res_ver));
    }

    public void SaveRoadFile(int map_id, int main_ver)
    {
        var roads = CurrentMap.grid_road_dic.Keys;
        ServerFiles.Write(RoadFile, ServerFiles.GetFolderNumber(map_id, main_ver), text =>
        {
            foreach (var cell in roads)
                text.WriteLine($"{cell},");
        });
    }

    /// <summary>
    /// Exports the cells of four terrain elements: two parts of the area outside all states, and cliffs with either of two tags.
    /// </summary>
    public void SaveElementFile(int map_id, int res_ver)
    {
        GridCliffDataMgr.instance.EnsureLoaded(map_id);
        var cliffs = GridCliffDataMgr.instance.cliffDic;
        (int Element, IEnumerable<int> Cells)[] elements =
        [
            (2, FindNoMansLandCells(CurrentMap, 2)),
            (4, FindNoMansLandCells(CurrentMap, 4)),
            (5, cliffs.Where(static cliff => cliff.Value == 1).Select(static cliff => cliff.Key)),
            (6, cliffs.Where(static cliff => cliff.Value == 2).Select(static cliff => cliff.Key)),
        ];
        TextFile.Write(string.Format(ElementFile, ServerFiles.GetFolderNumber(map_id, res_ver)), text =>
        {
            foreach (var (element, cells) in elements)
                WriteCells(text, $"{element} - {{server_element_data, {element}, [", cells, "]};");
        });
    }

    private static void WriteBuildingHeader(int folderNumber, string generationTime) =>
        WriteHeader(BuildingHeaderFile, folderNumber, generationTime, s_recordFields);

    private static void WriteHeader(string pathFormat, int folderNumber, string generationTime, (string Name, string Comment)[] fields) =>
        ServerFiles.Write(pathFormat, folderNumber, text =>
        {
            text.WriteLine($"%%Create Time: {generationTime} %%");
            ErlangWriter.WriteHeader(text, RecordName, fields);
        });

    /// <param name="isInvalidType">Returns whether to report a record of this type as an error.</param>
    private void WritePlayers(int folderNumber, Func<byte, bool> isInvalidType) => ServerFiles.Write(PlayerFile, folderNumber, text =>
    {
        foreach (var record in _data_list.Values.SelectMany(static state => state.player_list.Values))
        {
            if (record.build_type == GridBuildServerData.PlayerType)
                WriteRecord(text, record, GridSceneDefine.MAIN_TYPE_PLAYER);
            else if (isInvalidType(record.build_type))
                LogUnknownType(record);
        }
    });

    private void WriteBuildings(int folderNumber, bool includeFoundations, string logPrefix)
    {
        var (points, builds) = (new List<GridBuildServerData>(), new List<GridBuildServerData>());
        foreach (var record in _data_list.Values.SelectMany(static state => state.build_list.Values))
        {
            if (record.build_type == GridBuildServerData.ResType)
                points.Add(record);
            else if (record.build_type != NeutralBuildingType)
                LogUnknownType(record);
            else if (includeFoundations || record.build_subtype != GridSceneData.FoundationSubType)
                builds.Add(record);
        }

        ServerFiles.Write(ResourceFile, folderNumber, text =>
        {
            foreach (var record in points)
                WriteRecord(text, record, GridSceneDefine.MAIN_TYPE_RES);
            GameConsole.Error($"{logPrefix}{points.Count}");
        });
        ServerFiles.Write(OtherBuildingFile, folderNumber, text =>
        {
            foreach (var record in builds)
                WriteRecord(text, record, NeutralBuildingType);
        });
    }

    private static void WriteRecord(TextWriter output, GridBuildServerData record, int mainType) => output.WriteLine(
        $"{record.id}-{{{RecordName},{record.id},{record.state_id},{mainType},"
            + $"{record.build_subtype + 1},{record.build_level},{record.sub_state}}};");

    private static void LogUnknownType(GridBuildServerData record) => GameLogger.Error("err build_type:" + record.build_type);

    private void WriteStates(int folderNumber) => ServerFiles.Write(StateFile, folderNumber, text =>
    {
        foreach (var (state, data) in _data_list)
            WriteCells(text, $"{state}-[", data.rc_list ?? [], "];");
    });

    private void WriteExcludedStartCells(int mapId, int folderNumber)
    {
        var startStateCount = GridMultimapDataMgr.instance.GetMapBornStateNum(mapId);
        var startCells = GridBornDataMgr.instance._data_list;
        ServerFiles.Write(ExcludedStartCellsFile, folderNumber, text =>
        {
            foreach (var (state, data) in _data_list.Where(state => state.Key <= startStateCount))
                WriteCells(text, $"{state}-[", data.rc_list?.Where(cell => !startCells.Contains(cell)) ?? [], "];");
        });
    }

    /// <summary>
    /// Writes a line with a list of cells. The list can be very long, so the line is written in parts instead of as a single string.
    /// </summary>
    private static void WriteCells(TextWriter output, string prefix, IEnumerable<int> cells, string suffix)
    {
        output.Write(prefix);
        Span<char> digits = stackalloc char[11];
        var isFirst = true;
        foreach (var cell in cells)
        {
            if (!isFirst)
                output.Write(',');
            isFirst = false;
            cell.TryFormat(digits, out var length);
            output.Write(digits[..length]);
        }

        output.WriteLine(suffix);
    }

    /// <summary>Returns the cells in a part of state 0, which stands for the area outside all states.</summary>
    private static IEnumerable<int> FindNoMansLandCells(GridSceneData map, int subStateId)
    {
        for (var row = 0; row < map.scene_size; row++)
        {
            for (var col = 0; col < map.scene_size; col++)
            {
                map.GetSubStateByRC(row, col, out var state, out var subState);
                if (state == 0 && subState == subStateId)
                    yield return GridSceneDefine.GetDataIDByRC(row, col);
            }
        }
    }
}
