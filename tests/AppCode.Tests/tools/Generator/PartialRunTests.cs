using GameEngine.SceneNS;

namespace AppCode.Tests.tools.Generator;

public class PartialRunTests : GeneratorTest
{
    private const int FreeCell = 150 * 3000 + 150;

    [Fact]
    public void CustomObjects_AreKept_UnlessOverwritten()
    {
        Map.custom_grid_res_dic[4] = new() { [FreeCell] = new(2, 9) };
        Map.custom_grid_build_dic[FreeCell + 20] = Map.grid_build_dic[FreeCell + 20] = new(4, 1, 1, 0, "", 0, 0);
        int[] gates = [.. Enumerable.Range(0, 80).Select(static i => (30 + i / 4 * 8) * 3000 + 20 + i % 4 * 20)];
        foreach (var gate in gates)
            Map.custom_grid_build_dic[gate] = new(4, 1, 1, 0, "", 0, 0);
        Generator.GenerateData(MapId, Version, overwrite_flag: false);

        var builds = ServerData._data_list[4].build_list;
        Assert.Equal((2, 9), (builds[FreeCell].build_subtype, builds[FreeCell].build_level));
        Assert.Equal(new GridResInfo(2, 9), Map.grid_res_dic[4][FreeCell]);
        Assert.DoesNotContain(
            builds.Keys, static cell => cell != FreeCell + 20 && HexCoordinates.HexDistanceByRCIndex(cell, FreeCell + 20) < 3);
        int[] players = [.. ServerData._data_list[1].player_list.Keys];
        Assert.NotEmpty(players);
        Assert.DoesNotContain(players, cell => gates.Any(gate => HexCoordinates.HexDistanceByRCIndex(cell, gate) < 3));

        Generator.GenerateData(MapId, Version, overwrite_flag: true);
        Assert.NotEqual(9, Map.grid_res_dic[4].GetValueOrDefault(FreeCell).level);
        Assert.Equal(4, ServerData._data_list[4].build_list[FreeCell + 20].build_type);
    }

    [Fact]
    public void RegeneratingPlayers_KeepsOtherData()
    {
        Map.grid_build_dic[FreeCell] = new(8, 1, 1, 0, "", 0, 0);
        Generator.GenerateData(MapId, Version, overwrite_flag: true);
        var before = ServerData._data_list.ToDictionary();
        ServerData._gen_config.res_state_player_limit = 20;
        ServerData.SaveXMLData(MapId, Version);

        ServerFiles.CreateFolder(103);
        Generator.OnlyGenResStateBornData(MapId, Version);
        ServerData.LoadXMLData(MapId, Version);
        foreach (var (state, data) in ServerData._data_list)
        {
            Assert.Equal(before[state].rc_list!.Order(), data.rc_list!.Order());
            Assert.Equal(before[state].build_list.OrderBy(static build => build.Key), data.build_list.OrderBy(static build => build.Key));
        }

        Assert.Equal(before[1].player_list, ServerData._data_list[1].player_list);
        Assert.Equal(20, ServerData._data_list[4].player_list.Count);
        Assert.Equal(20 + before[1].player_list.Count, LinesOf(Server + "103/server_player_data.txt").Length);
    }

    [Fact]
    public void RepeatedExports_ContainAllData()
    {
        Map.grid_build_dic[FreeCell] = new(8, 1, 1, 0, "", 0, 0);
        Generator.GenerateData(MapId, Version, overwrite_flag: true);
        Generator.SaveServerData(MapId, Version);
        var players = LinesOf(Server + "103/server_player_data.txt");

        Generator.OnlySaveStateData(MapId, Version);
        Generator.OnlySaveResData(MapId, Version);
        Assert.Single(LinesOf(Server + "103/server_other_build_data.txt"));
        Generator.SaveServerData(MapId, Version);
        Assert.Equal(players, LinesOf(Server + "103/server_player_data.txt"));

        // Some files can also be written separately.
        foreach (var (file, run) in ((string, Action<int, int>)[])
                 [("server_res_data.txt", Generator.OnlySaveResData), ("born_except_data.txt", Generator.OnlyGenBornStateExceptData)])
        {
            var cells = CellsOf(file);
            File.Delete(Server + "103/" + file);
            run(MapId, Version);
            Assert.Equal(cells, CellsOf(file));
        }

        // States are read from the map.
        Map.grid_fullstate_dic[FreeCell] = 0x12;
        Generator.OnlySaveStateData(MapId, Version);
        Assert.Contains($",{FreeCell},", LinesOf(Server + "103/server_state_data.txt").Single(static line => line.StartsWith("1-")));

        static string[] CellsOf(string file) => [.. LinesOf(Server + "103/" + file).SelectMany(static line => line.Split(',')).Order()];
    }

    [Fact]
    public void OnlyRefrashClinetData_SavesMapUnderNewVersion()
    {
        Map.grid_res_dic[4] = new() { [FreeCell] = new(1, 2) };
        Generator.OnlyRefrashClinetData(7);
        Loader.Release();
        Generator.CalcStateResCnt(MapId, 7);
        Assert.Equal(1, Generator.stateres_dic[4].total_cnt);
        Assert.True(File.Exists(Maps + "GridSceneParamData_Res_1_7.bytes"));
    }

    [Fact]
    public void GenerateEmptyData_KeepsOnlyBuildings()
    {
        Map.grid_build_dic[FreeCell] = new(8, 1, 1, 0, "", 0, 0);
        Generator.GenerateData(MapId, Version, overwrite_flag: true);
        Generator.GenerateEmptyData(MapId, Version);
        Assert.Equal([FreeCell], Assert.Single(ServerData._data_list).Value.build_list.Keys);
        Assert.Empty(Map.grid_res_dic);
    }

    [Fact]
    public void GenerateData_Throws_AndKeepsFile_WhenMapIsDamaged()
    {
        Loader.SaveXMLData(false);
        File.WriteAllText(Maps + "GridSceneXMLData_Logic_1.xml", "no map");
        Loader.Release();
        Assert.Throws<InvalidDataException>(() => Generator.GenerateData(MapId, Version, overwrite_flag: true));
        Assert.Equal("no map", File.ReadAllText(Maps + "GridSceneXMLData_Logic_1.xml"));
    }

    [Fact]
    public void ServerData_IsKept_WhenMapIsMissing()
    {
        ServerData.SetStateRCList(2, [1]);
        ServerData.SaveXMLData(MapId, Version);
        foreach (var run in (Action[])
                 [
                     static () => Generator.GenerateData(MapId, Version, overwrite_flag: true),
                     static () => Generator.GenerateEmptyData(MapId, Version),
                     static () => Assert.Throws<InvalidOperationException>(static () => Generator.OnlyGenResStateBornData(MapId, Version)),
                     static () => Assert.Throws<InvalidOperationException>(static () => Generator.CalcStateResCnt(MapId, Version)),
                 ])
        {
            Loader.Release();
            run();
            run();
            ServerData.LoadXMLData(MapId, Version);
            Assert.Equal([1], ServerData._data_list[2].rc_list!);
        }
    }

    [Fact]
    public void Statistics_CountPlayersAndResources()
    {
        ServerData.SetStateRCList(2, [1]);
        for (var cell = 0; cell < 4; cell++)
            ServerData._data_list[2].player_list[cell] = new(cell, 2, (byte)(cell < 3 ? 2 : 5), 0, 0, 0);
        ServerData.SaveXMLData(MapId, Version);
        Generator.CalcStateBornCnt(MapId, Version);
        var players = Generator.stateborn_dic[2];
        Assert.Equal((4, 3, 1), (players.total_cnt, players.sub_cnts[2], players.sub_cnts[5]));

        Map.grid_res_dic[4] = new() { [1] = new(6, 12), [2] = new(1, 13), [3] = new(7, 1), [4] = new(0, 1) };
        Map.grid_res_dic[11] = new() { [1] = new(1, 1) };
        Loader.SaveXMLData(false);
        Generator.CalcStateResCnt(MapId, Version);
        var points = Assert.Single(Generator.stateres_dic).Value;
        Assert.Equal((2, 1, 1), (points.total_cnt, points.lv_cnts[11], points.type_cnts[6]));
        Assert.Equal(["err lv 13 state:4 type:1", "err lv 1 state:4 type:7"], Errors.TakeLast(2));

        File.WriteAllText(Maps + "GridSceneXMLData_Res_1_4.xml", "no map");
        Assert.Throws<InvalidDataException>(() => Generator.CalcStateResCnt(MapId, 4));
    }
}
