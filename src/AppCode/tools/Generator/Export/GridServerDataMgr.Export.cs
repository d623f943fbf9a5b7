using GameEngine.Utils;
using Plugins.Utils;

namespace GameEngine.SceneNS;

// Writes the server's files: states, starting positions, resource points, buildings, roads and terrain elements. The data
// must be loaded first.
public sealed partial class GridServerDataMgr
{
    private const string BuildingHeader = ServerFiles.Folder + "server_build_data.hrl";
    private const string OwnedBuildingHeader = ServerFiles.Folder + "server_buildex_data.hrl";
    private const string PlayerFile = ServerFiles.Folder + "server_player_data.txt";
    private const string ResourceFile = ServerFiles.Folder + "server_res_data.txt";
    private const string OtherBuildingFile = ServerFiles.Folder + "server_other_build_data.txt";
    private const string OwnedBuildingFile = ServerFiles.Folder + "server_buildex_data.txt";
    private const string StateFile = ServerFiles.Folder + "server_state_data.txt";
    private const string VersionFile = ServerFiles.Folder + "server_ver_data.txt";
    private const string BornExceptFile = ServerFiles.Folder + "born_except_data.txt";
    private const string RoadFile = ServerFiles.Folder + "server_road_data.txt";
    private const string ElementFile = ServerFiles.Folder + "server_element_data.txt";

    private const string Record = "server_build_data";
    private const byte NeutralBuildType = GridSceneDefine.MAIN_TYPE_NEUTRAL_BUILD;

    private static readonly (string Name, string Comment)[] s_fields =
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

    /// <summary>Exports resource points and buildings, including the map's own buildings with their owners.</summary>
    /// <param name="ver_str">The time at which the resource points were generated.</param>
    /// <param name="map_size">Unused.</param>
    public void SaveServerResFile(int map_id, int res_ver, string ver_str, int map_size)
    {
        var number = ServerFiles.GetFolderNumber(map_id, res_ver);
        ServerFiles.CreateFolder(number);
        WriteBuildHeader(number, ver_str);
        WriteHeader(OwnedBuildingHeader, number, ver_str, [.. s_fields, ("owner_guild", "归属联盟")]);
        WriteBuilds(number, withFoundations: true, "服务器资源数据数量 ");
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

    /// <summary>Exports everything except for roads, terrain elements and buildings with their owners.</summary>
    /// <param name="ver_str">The time at which the resource points were generated.</param>
    public void SaveServerFile(int map_id, int res_ver, string ver_str, int map_size)
    {
        GridBornDataMgr.instance.EnsureLoaded(map_id);
        var number = ServerFiles.GetFolderNumber(map_id, res_ver);
        ServerFiles.CreateFolder(number);
        WriteStates(number);
        ServerFiles.Write(VersionFile, number, text =>
            text.WriteLine($"{{{{map_ver,{map_id}}},{{res_ver,{res_ver}}},{{map_size,{map_size}}}}};"));
        WriteBuildHeader(number, ver_str);
        WritePlayers(number, static type => type != GridBuildServerData.PlayerType);
        WriteBuilds(number, withFoundations: false, "服务器资源数据数量2 ");
        WriteBornExcept(map_id, number);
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
        WriteBornExcept(map_id, ServerFiles.GetFolderNumber(map_id, res_ver));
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
            (2, FindNoMansLand(CurrentMap, 2)),
            (4, FindNoMansLand(CurrentMap, 4)),
            (5, cliffs.Where(static cliff => cliff.Value == 1).Select(static cliff => cliff.Key)),
            (6, cliffs.Where(static cliff => cliff.Value == 2).Select(static cliff => cliff.Key)),
        ];
        TextFile.Write(string.Format(ElementFile, ServerFiles.GetFolderNumber(map_id, res_ver)), text =>
        {
            foreach (var (element, cells) in elements)
                WriteCells(text, $"{element} - {{server_element_data, {element}, [", cells, "]};");
        });
    }

    private static void WriteBuildHeader(int number, string ver_str) => WriteHeader(BuildingHeader, number, ver_str, s_fields);

    private static void WriteHeader(string file, int number, string ver_str, (string Name, string Comment)[] fields) =>
        ServerFiles.Write(file, number, text =>
        {
            text.WriteLine($"%%Create Time: {ver_str} %%");
            ErlangWriter.WriteHeader(text, Record, fields);
        });

    /// <param name="isInvalid">Returns whether to report a record of this type as an error.</param>
    private void WritePlayers(int number, Func<byte, bool> isInvalid) => ServerFiles.Write(PlayerFile, number, text =>
    {
        foreach (var record in _data_list.Values.SelectMany(static state => state.player_list.Values))
        {
            if (record.build_type == GridBuildServerData.PlayerType)
                WriteRow(text, record, GridSceneDefine.MAIN_TYPE_PLAYER);
            else if (isInvalid(record.build_type))
                LogUnknownType(record);
        }
    });

    private void WriteBuilds(int number, bool withFoundations, string countText)
    {
        var (points, builds) = (new List<GridBuildServerData>(), new List<GridBuildServerData>());
        foreach (var record in _data_list.Values.SelectMany(static state => state.build_list.Values))
        {
            if (record.build_type == GridBuildServerData.ResType)
                points.Add(record);
            else if (record.build_type != NeutralBuildType)
                LogUnknownType(record);
            else if (withFoundations || record.build_subtype != GridSceneData.FoundationSubType)
                builds.Add(record);
        }

        ServerFiles.Write(ResourceFile, number, text =>
        {
            foreach (var record in points)
                WriteRow(text, record, GridSceneDefine.MAIN_TYPE_RES);
            GameConsole.Error($"{countText}{points.Count}");
        });
        ServerFiles.Write(OtherBuildingFile, number, text =>
        {
            foreach (var record in builds)
                WriteRow(text, record, NeutralBuildType);
        });
    }

    private static void WriteRow(TextWriter text, GridBuildServerData record, int type) => text.WriteLine(
        $"{record.id}-{{{Record},{record.id},{record.state_id},{type},{record.build_subtype + 1},{record.build_level},{record.sub_state}}};");

    private static void LogUnknownType(GridBuildServerData record) => GameLogger.Error("err build_type:" + record.build_type);

    private void WriteStates(int number) => ServerFiles.Write(StateFile, number, text =>
    {
        foreach (var (state, data) in _data_list)
            WriteCells(text, $"{state}-[", data.rc_list ?? [], "];");
    });

    private void WriteBornExcept(int map_id, int number)
    {
        var startStateCount = GridMultimapDataMgr.instance.GetMapBornStateNum(map_id);
        var startCells = GridBornDataMgr.instance._data_list;
        ServerFiles.Write(BornExceptFile, number, text =>
        {
            foreach (var (state, data) in _data_list.Where(state => state.Key <= startStateCount))
                WriteCells(text, $"{state}-[", data.rc_list?.Where(cell => !startCells.Contains(cell)) ?? [], "];");
        });
    }

    /// <summary>
    /// Writes a line with a list of cells. The list can be very long, so the line is written in parts instead of as a single string.
    /// </summary>
    private static void WriteCells(TextWriter text, string prefix, IEnumerable<int> cells, string suffix)
    {
        text.Write(prefix);
        Span<char> digits = stackalloc char[11];
        var isFirst = true;
        foreach (var cell in cells)
        {
            if (!isFirst)
                text.Write(',');
            isFirst = false;
            cell.TryFormat(digits, out var length);
            text.Write(digits[..length]);
        }

        text.WriteLine(suffix);
    }

    /// <summary>Returns the cells in a part of state 0, which stands for the area outside all states.</summary>
    private static IEnumerable<int> FindNoMansLand(GridSceneData map, int part)
    {
        for (var row = 0; row < map.scene_size; row++)
        {
            for (var col = 0; col < map.scene_size; col++)
            {
                map.GetSubStateByRC(row, col, out var state, out var subState);
                if (state == 0 && subState == part)
                    yield return GridSceneDefine.GetDataIDByRC(row, col);
            }
        }
    }
}
