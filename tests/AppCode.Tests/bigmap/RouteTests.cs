using GameEngine.SceneNS;

namespace AppCode.Tests.bigmap;

public sealed class RouteTests : OverviewTest
{
    [Fact]
    public void GetCityPath_FindsFastestRoute_AndRespectsVeto()
    {
        Build("1-1001:10 1001-2:15 2-3:20 1-4:5 4-3:100");

        Assert.Equal(45, Map.GetCityPath(1, 3, null, out var positions, out var ids));
        Assert.Equal([1001, 2, 3], ids!);
        Assert.Equal(ids!.Select(static id => (float)id), positions!.Select(static position => position.X));

        var checkedIds = new List<int>();
        Assert.Equal(105, Map.GetCityPath(1, 3, id => CanPass(id) && id != 2, out _, out ids));
        Assert.Equal([4, 3], ids!);
        Assert.Equal([4, 2, 1, 3], checkedIds);
        Assert.Equal(-1, Map.GetCityPath(1, 3, static id => id != 3, out positions, out ids));
        Assert.Null(ids);
        Assert.Equal(0, Map.GetCityPath(3, 3, static _ => false, out _, out _));
        Assert.Equal([4, 2], Map.GetCityLinkID(1));

        bool CanPass(int id)
        {
            checkedIds.Add(id);

            // The veto callback can search for paths itself.
            return Map.GetCityPath(4, 2, null, out _, out _) == 30;
        }
    }

    [Fact]
    public void GetCityPath_BreaksTiesDeterministically()
    {
        Build("1-2:10 1-3:10 2-4:10 3-4:10 1-1001:20 1001-4:0");
        Map.GetCityPath(1, 4, null, out _, out var ids);
        Assert.Equal([1001, 4], ids!);
    }

    [Fact]
    public void GetCityPath_UsesLinkLength_WhenTimeIsMissing()
    {
        Build("1-2:-1");
        Data.SetPoint(2, 13.5f, 0, 0);
        Assert.Equal(1250, Map.GetCityPath(1, 2, null, out _, out _));

        // Map designers can change a link while the map is open.
        Data.ChangeLinkDist(1, 2, 7);
        BigMap3DPathFinder.ClearCityLink();
        Assert.Equal(7, Map.GetCityPath(1, 2, null, out _, out _));
    }

    [Theory]
    [InlineData(-1, 0, "2 3 1001 30")]
    [InlineData(-1, 3, "1002 30")]
    [InlineData(0, 0, "1002 30")]
    [InlineData(1.5f, 0, "1002 30")]
    [InlineData(5, 0, "2 3 1001 30")]
    public void GetNodePath_LimitsLengthOfPathsThroughCities(float limit, int closed, string expected)
    {
        Build("1-2:1 2-3:1 3-1001:1 1001-30:1 1-1002:1 1002-30:1");
        Data.SetPoint(1001, 4, 0, 0);
        Data.SetPoint(1002, 1, 0, 40);

        Map.GetNodePath(1, 30, limit, id => id != closed, out _, out var ids);

        Assert.Equal(expected, string.Join(' ', ids!));
    }

    [Theory]
    [InlineData(0, 0, "1 1001 2", 25)]
    [InlineData(4, 0, "401 1001 2", 25)]
    [InlineData(10, 0, "1001 2", 25)]
    [InlineData(8, 50, "401 1001 2", 25)]
    [InlineData(25, 0, "2", 25)]
    [InlineData(2.3f, 2.3f, "2", 25)]
    public void GetCityLink_ReturnsRemainingPath_ForElapsedTime(float elapsed, float journeyTime, string expected, float time)
    {
        Build("1-1001:10 1001-2:15");
        var path = Map.GetCityLink(1, 2, elapsed, ref journeyTime, out _);
        Assert.Equal(expected, string.Join(' ', path!.Select(static position => position.X)));
        Assert.Equal(time, journeyTime);
    }

    /// <summary>A float can't represent all durations of more than 4.6 hours.</summary>
    [Fact]
    public void GetCityLink_ReturnsDestination_AtEndOfLongJourney()
    {
        Build("1-1001:1 1001-2:16777216");
        var journeyTime = 0f;
        Assert.Single(Map.GetCityLink(1, 2, 16777217, ref journeyTime, out _)!);
    }

    [Fact]
    public void GetCityLink_ReturnsSinglePoint_WhenStartIsDestination()
    {
        Build("1-2:5");
        var time = 9f;
        Assert.Equal([Data.GetPoint(1)!.pos], Map.GetCityLink(1, 1, 0, ref time, out var length)!);
        Assert.Equal((0, -1), (time, length));
        Assert.Null(Map.GetCityLink(5, 5, 0, ref time, out _));
        Assert.Equal(-1, time);
        Assert.True(HasLogged("not city5"));
    }

    [Fact]
    public void GetNextKeyPoint_Stops_AtCyclesAndMissingPoints()
    {
        Build("1-1001:10 1001-2:15 3-1002:1 1002-1003:1 1003-1004:1 4-1005:1");
        Data.GetPoint(1004)!.AddLink(1002, 1);
        Data.GetPoint(1002)!.RemoveLink(3);
        Data.GetPoint(1005)!.AddLink(7777, 1);

        Assert.Equal((true, 2, 25), Follow(1, 1001, 10));
        Assert.Equal((false, 1002, 1), Follow(3, 1002, 1));
        Assert.Equal((false, 1005, 1), Follow(4, 1005, 1));
        Assert.True(HasLogged("1005的下个连接点 7777 不存在"));

        static (bool, int, int) Follow(int begin, int next, int time) => (Data.GetNextKeyPoint(begin, ref next, ref time), next, time);
    }

    [Fact]
    public void SaveServerFile_WritesRoutesBetweenCities()
    {
        Build("3-1001:450 1001-7:300");
        Map.GetCityPath(3, 7, null, out _, out _);
        Data.GetPoint(7)!.row = 2;
        Data.GetPoint(7)!.col = 3;
        Data.GetPoint(7)!.RemoveLink(1001);
        Data.SetPoint(3, 1, 0, 0, 1);

        Data.SaveServerFile(Package, 1);
        Data.SaveBattleFile(Package, 1);

        Assert.Equal(
            """
            %%Auto Create , Don't Edit%%
            -module(bigmap_path_1).
            -export([point/1, path/2, point_list/0, path_list/0]).
            point(3) -> {0,{7, 750}};
            point(7) -> {203}.
            point_list() -> [3,7].

            path(3,7) -> {{3,7,750}}.
            path_list() -> [{3,7}].

            """, File.ReadAllText(Path.Combine(Package, "erl/bigmap_path_1.erl")));
        Assert.Equal("%%Auto Create , Don't Edit%%\n3, 7, 1\n", File.ReadAllText(Path.Combine(Package, "battle_1.txt")));
    }

    [Fact]
    public void AddingAndRemovingPoints_UpdatesIdsAndLinks()
    {
        Data.SetCurSceneType(3);
        foreach (var id in (int[])[1, 1000, 3001, 3002, -1])
            Data.AddPoint(id);
        Assert.Equal((3003, -2), (Data.AddEventPoint().id, Data.AddEffectPoint().id));
        Assert.False(Data.AddLink(1, 55, 9));
        Assert.True(Data.AddLink(1, 3001, 9));
        Data.ChangeLinkDist(1, 3002, 5);
        Assert.False(Data.GetPoint(1)!.linked_points.ContainsKey(3002));
        Data.AddLink(1, 3002, 5);
        Data.RemoveLink(3002, 1);
        Assert.True(Data.RemovePoint(3002));

        Assert.False(Data.RemovePoint(3001));
        Assert.True(Data.ForceRemovePoint(3001));
        Assert.Empty(Data.GetPoint(1)!.linked_points);
        Data.RemoveAllEventPoint();
        Assert.Equal([1, 1000, -1, -2], Data.GetPointDic().Keys.Order().OrderDescending().OrderBy(static id => id < 0).ThenBy(Math.Abs));
    }

    /// <summary>Builds a map from links with their travel times. The x coordinate of each point is its ID.</summary>
    private static void Build(string links)
    {
        Data.SetCurSceneType(1);
        Data.loadcomplete = true;
        foreach (var link in links.Split(' '))
        {
            var (ends, time) = (link.Split(':')[0].Split('-'), int.Parse(link[(link.IndexOf(':') + 1)..]));
            int[] ids = [.. ends.Select(int.Parse)];
            foreach (var id in ids)
                Place(Data, id, id, 0);
            Data.AddLink(ids[0], ids[1], time);
        }
    }
}
