using GameEngine.SceneNS;

namespace AppCode.Tests.tools.Generator;

public class GeneratorTests : GeneratorTest
{
    private const string ServerFile = Maps + "GridSceneXMLData_Server_1_3.xml";

    [Fact]
    public void GenerateData_FollowsPlacementRules()
    {
        // Granaries at the left edge, and a square full of roads.
        SetGranaries("[150] = 'A', [180] = 'B', [210] = 'C'");
        int[] barns = [150_001, 180_001, 210_001];
        for (var i = 0; i < 1600; i++)
            Map.grid_road_dic[GridSceneDefine.GetDataIDByRC(100 + i / 40, 30 + i % 40)] = new();
        const int City = 60 * 3000 + 50;
        Map.SetNpcCityPos(5, City);

        // With this setting, most resources around players are random.
        ServerData._gen_config.player_res_control_flag = "1,1";
        ServerData._gen_config.Refrash_player_res_control_arr();

        Generator.GenerateData(MapId, Version, overwrite_flag: true);
        Assert.Equal([1, 4], ServerData._data_list.Keys.ToArray());
        Assert.DoesNotContain(Errors, static error => error.StartsWith("冗余数量"));

        foreach (var (state, data) in ServerData._data_list)
        {
            Assert.Equal(98 * Size, data.rc_list!.Length);
            var spacing = state == 1 ? ServerData._gen_config.born_state_player_range : ServerData._gen_config.res_state_player_range;
            int[] players = [.. data.player_list.Keys];
            Assert.InRange(players.Length, 30, 1000);
            for (var i = 0; i < players.Length; i++)
            {
                Assert.Equal(state, StateOf(players[i]));
                Assert.True(state != 1 || GridBornDataMgr.instance._data_list.Contains(players[i]));
                Assert.True(state != 1 || !Map.grid_road_dic.ContainsKey(players[i]));
                Assert.All(CellsAround(players[i], 5), cell => Assert.Equal(state, StateOf(cell)));
                for (var j = 0; j < i; j++)
                    Assert.True(HexCoordinates.HexDistanceByRCIndex(players[i], players[j]) > spacing);
            }

            Assert.All(barns, barn => Assert.Empty(CellsAround(barn, 10).Intersect(players)));
            Assert.Empty(CellsAround(City, 10).Intersect(players));
            Assert.All(barns, barn => Assert.Empty(CellsAround(barn, 1).Intersect(data.build_list.Keys)));

            // Players start in clusters with straight rows.
            Assert.True(players.Count(player => RowsFrom(player, spacing + 1, spacing + 2).Intersect(players).Any()) > players.Length / 2);

            // Rings around players cover most of state 1. Elsewhere, two in five cells have a resource.
            Assert.True(state == 1 || data.build_list.Count > data.rc_list.Length / 4);

            var kinds = data.build_list.Values.Select(static point => (point.build_subtype, point.build_level)).ToHashSet();
            Assert.Contains(((byte)5, (byte)11), kinds);
            Assert.Equal(state == 4, kinds.Contains((6, 12)));
            int[] fertile = [.. data.build_list.Values.Where(static point => point.build_level == 11).Select(static point => point.id)];
            Assert.All(players, player => Assert.All(fertile, land =>
                Assert.True(HexCoordinates.HexDistanceByRCIndex(player, land) > (state == 4 ? 2 : 0))));
        }
    }

    [Fact]
    public void GenerateData_IsDeterministic_ForSameVersion()
    {
        Generator.GenerateData(MapId, Version, overwrite_flag: true);
        var first = File.ReadAllBytes(ServerFile);
        Generator.OnlyRefrashRes(MapId, Version);
        Generator.GenerateData(MapId, Version, overwrite_flag: true);
        Assert.Equal(first, File.ReadAllBytes(ServerFile));

        Generator.GenerateData(MapId, Version + 1, overwrite_flag: true);
        Assert.NotEqual(first, File.ReadAllBytes(ServerFile.Replace("_3", "_4")));
    }

    [Fact]
    public void ResourceRings_ContainPrescribedResources_ThenRandomOnes()
    {
        SetRules("id < 20 and { { 2, 1 } } or { { 0, 1 } }");       // no random resources outside of rings
        var settings = ServerData._gen_config;
        (settings.born_state_player_limit, settings.res_state_player_limit) = (1, 0);
        (settings.player_res_control_flag, settings.npccity_res_control_flag) = ("3,4", "5-11,1|7,2");
        settings.Refrash_player_res_control_arr();
        settings.Refrash_npccity_res_control_arr();
        GridBornDataMgr.instance._data_list.RemoveWhere(static cell => cell < 150 * 3000);
        GridBornDataMgr.instance.SaveXMLData(MapId);
        const int City = 60 * 3000 + 50, CityOfLaterPlayers = City + 100;
        Map.SetNpcCityPos(5, City);
        Map.SetNpcCityPos(6, CityOfLaterPlayers);

        Generator.GenerateData(MapId, Version, overwrite_flag: true);
        var points = ServerData._data_list.Values.SelectMany(static state => state.build_list.Values).ToArray();
        var player = Assert.Single(ServerData._data_list[1].player_list).Key;
        var farm = Assert.Single(points, static point => point.build_level == 1);
        Assert.Equal((player + 2, 0), (farm.id, farm.build_subtype));
        AssertRing(player, level: 3, count: 4);
        AssertRing(City, level: 7, count: 2);
        Assert.Single(LevelsAround(City), 11);
        AssertRing(CityOfLaterPlayers, level: 7, count: 0);

        // Gates without land have no ring.
        Assert.DoesNotContain(2, LevelsAround(0));

        int[] LevelsAround(int center) =>
        [
            .. points.Where(point => HexCoordinates.HexDistanceByRCIndex(point.id, center) <= 8)
                .Select(static point => (int)point.build_level),
        ];

        void AssertRing(int center, int level, int count)
        {
            var levels = LevelsAround(center);
            Assert.Equal(count, levels.Count(other => other == level));
            Assert.InRange(levels.Count(other => other == 2), 5 - count, 12 - count);
        }
    }

    private static IEnumerable<int> RowsFrom(int cell, params int[] distances)
    {
        GridSceneDefine.GetRC(cell, out var row, out var col);
        return distances.SelectMany(distance => HexNeighbors.GetDistRC(row, col, distance))
            .Select(static other => GridSceneDefine.GetDataIDByRC(other.x, other.y));
    }

    private static IEnumerable<int> CellsAround(int cell, int distance) =>
        HexNeighbors.GetRange(HexCoordinates.IndexToHex(cell), distance).Select(HexCoordinates.HexToRCIndex);

    private int StateOf(int cell)
    {
        GridSceneDefine.GetRC(cell, out var row, out var col);
        Map.GetSubStateByRC(row, col, out var state, out _);
        return state;
    }
}
