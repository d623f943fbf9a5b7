using GameEngine.Utils;

namespace GameEngine.SceneNS;

// Exports the items on the map for the server.
public sealed partial class GridServerDataMgr
{
    private const string BuildingHeader = ServerFiles.Folder + "server_build_data.hrl";
    private const string OwnedBuildingHeader = ServerFiles.Folder + "server_buildex_data.hrl";
    private const string PlayerFile = ServerFiles.Folder + "server_player_data.txt";
    private const string ResourceFile = ServerFiles.Folder + "server_res_data.txt";
    private const string OtherBuildingFile = ServerFiles.Folder + "server_other_build_data.txt";
    private const string OwnedBuildingFile = ServerFiles.Folder + "server_buildex_data.txt";

    private const string Record = "server_build_data";
    private const byte NeutralBuild = GridSceneDefine.MAIN_TYPE_NEUTRAL_BUILD;

    /// <summary>The subtype of large foundations. Here, subtypes start at 0.</summary>
    private const int Foundation = 2;

    private static readonly (string Name, string Comment)[] s_fields =
    [
        ("id", "格子编号"),
        ("state_id", "归属州"),
        ("build_type", "建筑大类型 (1 玩家出生点,2 资源点,3 npc城市)"),
        ("build_subtype", "建筑子类型"),
        ("build_level", "建筑等级"),
        ("sub_state", "归属郡"),
    ];

    /// <summary>Exports resource points and buildings, including the map's own buildings with their owners.</summary>
    /// <param name="ver_str">The time at which the resource points were generated.</param>
    /// <param name="map_size">Unused.</param>
    public void SaveServerResFile(int map_id, int res_ver, string ver_str, int map_size)
    {
        var number = ServerFiles.NumberOf(map_id, res_ver);
        ServerFiles.MakeFolder(number);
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
        ServerFiles.NumberOf(map_id, res_ver),
        static type => type is not (GridBuildServerData.PlayerType or GridBuildServerData.ResType));

    private static void WriteBuildHeader(int number, string ver_str) => WriteHeader(BuildingHeader, number, ver_str, s_fields);

    private static void WriteHeader(string file, int number, string ver_str, (string Name, string Comment)[] fields) =>
        ServerFiles.Write(file, number, text =>
        {
            text.WriteLine($"%%Create Time: {ver_str} %%");
            ErlangText.WriteHeader(text, Record, fields);
        });

    /// <param name="isWrong">Returns whether to report a record of this type as an error.</param>
    private void WritePlayers(int number, Func<byte, bool> isWrong) => ServerFiles.Write(PlayerFile, number, text =>
    {
        foreach (var record in _data_list.Values.SelectMany(static state => state.player_list.Values))
        {
            if (record.build_type == GridBuildServerData.PlayerType)
                WriteRow(text, record, GridSceneDefine.MAIN_TYPE_PLAYER);
            else if (isWrong(record.build_type))
                ReportType(record);
        }
    });

    private void WriteBuilds(int number, bool withFoundations, string countText)
    {
        var (points, builds) = (new List<GridBuildServerData>(), new List<GridBuildServerData>());
        foreach (var record in _data_list.Values.SelectMany(static state => state.build_list.Values))
        {
            if (record.build_type == GridBuildServerData.ResType)
                points.Add(record);
            else if (record.build_type != NeutralBuild)
                ReportType(record);
            else if (withFoundations || record.build_subtype != Foundation)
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
                WriteRow(text, record, NeutralBuild);
        });
    }

    private static void WriteRow(TextWriter text, GridBuildServerData record, int type) => text.WriteLine(
        $"{record.id}-{{{Record},{record.id},{record.state_id},{type},{record.build_subtype + 1},{record.build_level},{record.sub_state}}};");

    private static void ReportType(GridBuildServerData record) => GameLogger.Error("err build_type:" + record.build_type);
}
