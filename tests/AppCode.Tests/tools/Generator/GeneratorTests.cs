using GameEngine.SceneNS;

namespace AppCode.Tests.tools.Generator;

public class GeneratorTests : GeneratorTest
{
    private const string ServerFile = Maps + "GridSceneXMLData_Server_1_3.xml";

    [Fact]
    public void FullRun_KeepsTheRulesOfPlaces()
    {
        Generator.GenerateData(MapId, Version, overwrite_flag: true);
        Assert.Equal([1, 4], ServerData._data_list.Keys.ToArray());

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
                for (var j = 0; j < i; j++)
                    Assert.True(HexCoordinates.HexDistanceByRCIndex(players[i], players[j]) > spacing);
            }

            var kinds = data.build_list.Values.Select(static point => (point.build_subtype, point.build_level)).ToHashSet();
            Assert.Contains(((byte)5, (byte)11), kinds);
            Assert.Equal(state == 4, kinds.Contains((6, 12)));
            int[] fertile = [.. data.build_list.Values.Where(static point => point.build_level == 11).Select(static point => point.id)];
            Assert.All(players, player => Assert.All(fertile, land =>
                Assert.True(HexCoordinates.HexDistanceByRCIndex(player, land) > (state == 4 ? 2 : 0))));
        }
    }

    [Fact]
    public void SameVersion_GivesTheSameBytes()
    {
        Generator.GenerateData(MapId, Version, overwrite_flag: true);
        var first = File.ReadAllBytes(ServerFile);
        Generator.OnlyRefrashRes(MapId, Version);
        Generator.GenerateData(MapId, Version, overwrite_flag: true);
        Assert.Equal(first, File.ReadAllBytes(ServerFile));

        Generator.GenerateData(MapId, Version + 1, overwrite_flag: true);
        Assert.NotEqual(first, File.ReadAllBytes(ServerFile.Replace("_3", "_4")));
    }

    private int StateOf(int cell)
    {
        GridSceneDefine.GetRC(cell, out var row, out var col);
        Map.GetSubStateByRC(row, col, out var state, out _);
        return state;
    }
}
