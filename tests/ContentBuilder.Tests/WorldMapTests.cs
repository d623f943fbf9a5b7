using Artwork.Maps;
using GameEngine.GameData;
using GameEngine.SceneNS;

namespace ContentBuilder.Tests;

public class WorldMapTests
{
    /// <summary>A map with a river. Some cities can only be reached over bridges.</summary>
    private static readonly WorldMap s_map = WorldMap.Create(new MapPlan(3, ["....", ".^^.", "...."], Size: 240));

    [Fact]
    public void Armies_CanReachAllCities()
    {
        var map = s_map.Data;
        var cities = map.grid_npccity_dic.Values.Select(static city => city.rc_index).ToHashSet();
        HashSet<int> reached = [cities.First()];
        var frontier = new Queue<int>(reached);
        while (frontier.TryDequeue(out var cell))
        {
            GridSceneDefine.GetRC(cell, out var row, out var column);
            foreach (var next in HexNeighbors.GetDistRC(row, column, 1))
            {
                // Water and mountains belong to no state.
                map.GetSubStateByRC(next.x, next.y, out var state, out _);
                if (state is > 0 and <= 10 && reached.Add(GridSceneDefine.GetDataIDByRC(next.x, next.y)))
                    frontier.Enqueue(GridSceneDefine.GetDataIDByRC(next.x, next.y));
            }
        }

        Assert.True(cities.Count > 1);
        Assert.Subset(reached, cities);
    }

    [Fact]
    public void OverviewMap_HasRoadsAndFogForCities()
    {
        var data = s_map.Overview.CreateData();
        var cities = data.GetPointDic().Values.OfType<BigMap3DCityPoint>().ToArray();
        Assert.Contains(cities, static city => city.linked_points.Count > 0);
        Assert.All(cities, city => Assert.NotNull(data.GetCityFogInfo(city.id)));
    }
}
