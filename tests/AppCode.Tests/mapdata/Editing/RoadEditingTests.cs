/*
 * Checks which squares a road fills, which shape each tile gets, and how tiles are linked into
 * larger ones. A shape (sub_type) is the sum of the neighbors that have a road: 1 for the next
 * column, 2 for the previous column, 4 for the previous row and 8 for the next row. Links stay
 * within a block of 10 × 10 squares. The result has to depend only on the squares that have roads,
 * not on the order of edits.
 */
using GameEngine.SceneNS;

namespace AppCode.Tests.mapdata.Editing;

public sealed class RoadEditingTests : EditingTest
{
    /// <summary>
    /// The path follows the longer side first: from (0, 0) to (3, 2) it turns at (3, 0), but to (2,
    /// 3) it turns at (0, 3). Equal sides give a staircase. Ends use a straight shape, 3 or 12, so
    /// (0, 0) can have 12 although only the next row has a road.
    /// </summary>
    [Theory]
    [InlineData(5, 5, 5, 5, "5,5:3")]
    [InlineData(2, 6, 2, 3, "2,3:3 2,4:3 2,5:3 2,6:3")]
    [InlineData(4, 1, 2, 1, "2,1:12 3,1:12 4,1:12")]
    [InlineData(0, 0, 3, 3, "0,0:12 1,0:5 1,1:10 2,1:5 2,2:10 3,2:5 3,3:3")]
    [InlineData(3, 1, 2, 2, "3,1:12 2,1:9 2,2:3")]
    [InlineData(0, 0, 3, 2, "0,0:12 1,0:12 2,0:12 3,0:5 3,1:3 3,2:3")]
    [InlineData(0, 0, 2, 3, "0,3:10 1,3:12 2,3:12 0,0:3 0,1:3 0,2:3")]
    public void AddRoad_FillsPath_AndShapesTiles(int row, int col, int lastRow, int lastCol, string roads)
    {
        _map.AddRoad(new(row, col), new(lastRow, lastCol));
        Assert.Equal(roads, string.Join(' ', _map.grid_road_dic.Select(
            static road => $"{road.Key / 3000},{road.Key % 3000}:{road.Value.sub_type}")));
        Assert.Equal(_map.grid_road_dic.Keys, ChangedCells.Select(static cell => GridSceneDefine.GetDataIDByRC(cell.row, cell.col)));
    }

    [Fact]
    public void RemoveRoad_ReshapesNeighbors()
    {
        _map.AddRoad(new(1, 0), new(1, 2));
        _map.AddRoad(new(0, 1), new(2, 1));
        // All four neighbors have roads: 1 + 2 + 4 + 8. Removing the one in the previous column
        // takes away 2 and leaves 13.
        Assert.Equal(15, RoadAt(1, 1)!.sub_type);

        ChangedCells.Clear();
        _map.RemoveRoad(new(1, 0));
        Assert.Equal(13, RoadAt(1, 1)!.sub_type);
        Assert.Null(RoadAt(1, 0));
        Assert.DoesNotContain(GridSceneDefine.GetDataIDByRC(1, 0), _map.grid_rcroad_dic[0].Keys);
        Assert.Equal([new(1, 1), new(1, 2), new(2, 1), new(2, 2), new(3, 1), new(3, 2)], ChangedCells);

        // There is no road here, so the call must change nothing and log nothing.
        _map.RemoveRoad(new(50, 50));
        Assert.Equal(4, _map.grid_road_dic.Count);
        Assert.Empty(_game.Messages);
    }

    /// <summary>
    /// In the expected text, ! marks the main square and 0 a road without a link. A link type of
    /// 303 joins two tiles of shape 3, and 30303 joins three.
    /// </summary>
    [Theory]
    [InlineData(2, 3, 5, "30303 30303! 30303")]     // starts with the middle road
    [InlineData(0, 5, 7, "303! 303 0")]             // from left to right
    [InlineData(4, 4, 6, "0 0 0")]                  // from right to left
    [InlineData(0, 0, 1, "303! 303")]               // a road with a high weight can be part of a large tile ...
    [InlineData(5, 6, 7, "0 0")]                    // ... but can't be its main square
    [InlineData(0, 9, 10, "0 0")]                   // in two blocks
    public void Roads_AreLinked_InTheOrderOfTheirWeights(int row, int col, int lastCol, string links)
    {
        _map.AddRoad(new(row, col), new(row, lastCol));
        Assert.Equal(links, string.Join(' ', Enumerable.Range(col, lastCol - col + 1).Select(
            at => RoadAt(row, at) is { link_type: not 0 } road ? $"{road.link_type}{(road.link_main ? "!" : "")}" : "0")));
    }

    [Fact]
    public void RoadLinks_DoNotDependOnEditOrder()
    {
        // Each pass adds a falling path, a rising one and one with another slope, which gives
        // enough combinations of shapes for ten link types.
        for (var col = 0; col < 100; col += 20)
        {
            _map.AddRoad(new(0, col), new(19, col + 19));
            _map.AddRoad(new(39, col), new(20, col + 19));
            _map.AddRoad(new(42 + col / 10, col), new(99, col + 19));
        }

        var linked = _map.grid_road_dic.Values.Where(static road => road.link_type != 0).ToLookup(static road => road.link_type);
        Assert.Equal(10, linked.Count);
        foreach (var link in linked)
        {
            // Splits a type into its shapes: 30303 gives 3, 3 and 3, while 303 gives 0, 3 and 3,
            // whose 0 is dropped later. Each main square accounts for one full set, so two main
            // squares of type 303 need four roads of shape 3.
            int[] shapes = [link.Key / 10000, link.Key / 100 % 100, link.Key % 100];
            var expected = link.Where(static road => road.link_main).SelectMany(_ => shapes).Where(static shape => shape != 0);
            Assert.Equal(expected.Order(), link.Select(static road => (int)road.sub_type).Order());
        }

        var other = new GridSceneData();
        other.InitDefault(100);
        // Adds the same squares one at a time and in reverse, each as a path of a single square.
        foreach (var cell in _map.grid_road_dic.Keys.Reverse())
            other.AddRoad(new(cell / 3000, cell % 3000), new(cell / 3000, cell % 3000));
        AssertIsAlike();

        // Values that were changed by hand are recalculated, too.
        foreach (var road in other.grid_road_dic.Values)
            (road.link_type, road.rand_id) = (0, 3);
        other.RecalcRoadRandom();
        AssertIsAlike();

        void AssertIsAlike() =>
            Assert.All(_map.grid_road_dic, road => Assert.Equal(road.Value.GenZipCode(), other.grid_road_dic[road.Key].GenZipCode()));
    }

    private GridRoadData? RoadAt(int row, int col) => _map.grid_road_dic.GetValueOrDefault(GridSceneDefine.GetDataIDByRC(row, col));
}
