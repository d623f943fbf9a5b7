using GameEngine.SceneNS;
using static GameEngine.SceneNS.HexCoordinates;
using static GameEngine.SceneNS.HexNeighbors;

namespace AppCode.Tests.hexgrid;

public class HexNeighborsTests
{
    [Theory]
    [InlineData(5, 7, 1, "5,8 6,7 5,6 4,6 4,7 4,8")]
    [InlineData(5, 8, 1, "6,9 6,8 6,7 5,7 4,8 5,9")]
    [InlineData(5, 7, 2, "6,9 7,7 6,5 4,5 3,7 4,9")]
    public void GetDistRC_ReturnsSixCells_InDirectionOrder(int row, int col, int dist, string cells)
    {
        Assert.Equal(cells, Text(GetDistRC(row, col, dist)));
        Assert.Equal(cells, Text(GetDistRCEditor(row, col, dist, out var copy)));
        Assert.NotSame(copy, GetDistRC(0, 0, 1));
        Assert.Equal(cells, Text(copy));
    }

    [Fact]
    public void GetNeighbourRC_AndGetRCDir_AreInverse()
    {
        for (var dir = 0; dir < 6; dir++)
        {
            var cell = GetNeighbourRC(new Vector2i(5, 7), dir);
            Assert.Equal(dir, GetRCDir(5, 7, cell.x, cell.y));
        }

        Assert.Equal(-1, GetRCDir(5, 7, 5, 9));
        Assert.Throws<ArgumentOutOfRangeException>(() => GetNeighbourRC(new Vector2i(5, 7), 6));
        Assert.Equal(new Vector3i(1, 0, -1), GetDirection(15007, 12008));
    }

    [Theory]
    [InlineData(1, 0, "5,6 4,6 6,7 5,7 4,7 5,8 4,8")]
    [InlineData(2, 2, "6,5 5,5 4,5 6,6 3,6 7,7 3,7 6,8 3,8 6,9 5,9 4,9")]
    [InlineData(0, 0, "5,7")]
    [InlineData(1, 2, "")]
    [InlineData(-1, -1, "")]
    [InlineData(5000, 6000, "")]
    public void GetRangeRC_ReturnsCellsInFixedOrder(int max, int min, string cells)
    {
        Assert.Equal(cells, Text(GetRangeRC(5, 7, max, min)));
        Assert.Equal(cells, Text(GetRange(RCToHex(5, 7), max, min).Select(HexToRC)));
    }

    [Fact]
    public void Ranges_Throw_BeyondLargestMap()
    {
        Assert.Equal(3_003_001, GetRangeRC(1500, 1500, 1000, 0).Length);

        const int cell = 4_500_001;
        Assert.Throws<ArgumentOutOfRangeException>(() => GetRange(Vector3i.zero, cell));
        Assert.Throws<ArgumentOutOfRangeException>(() => GetSharedRange(Vector3i.zero, cell, Vector3i.zero, cell, false));
        Assert.Throws<ArgumentOutOfRangeException>(() => GetClockWiseRange(Vector3i.zero, cell));
        Assert.Throws<ArgumentOutOfRangeException>(() => GetViewableCamera(5, 7, cell, 2, out _));
        Assert.Throws<ArgumentOutOfRangeException>(() => GetViewableCamera(5, 7, 2, cell, out _));
        Assert.Throws<ArgumentOutOfRangeException>(() => RenderRCToHexRC(5, 7, -cell, 0));
    }

    [Theory]
    [InlineData(1, -1, 0, "5,6 4,6 6,7 5,7 4,7")]
    [InlineData(0, -1, 1, "5,6 4,6 5,7 4,7 4,8")]
    [InlineData(0, 0, 0, "5,6 4,6 6,7 5,7 4,7 5,8 4,8")]
    public void GetDirectionRangeRC_ExcludesCellsAhead(int x, int y, int z, string cells) =>
        Assert.Equal(cells, Text(GetDirectionRangeRC(5, 7, 1, 0, new Vector3i(x, y, z))));

    [Theory]
    [InlineData(1, 1, false, "5,8 4,8")]
    [InlineData(2, 1, true, "5,8 4,8 6,9 5,9 4,9")]
    [InlineData(1, -1, false, "")]
    public void GetSharedRange_ReturnsOverlap(int radiusA, int radiusB, bool onlyBorder, string cells) =>
        Assert.Equal(cells, Text(GetSharedRange(RCToHex(5, 7), radiusA, RCToHex(5, 9), radiusB, onlyBorder).Select(HexToRC)));

    [Fact]
    public void GetClockWiseRange_OrdersCellsByRing()
    {
        var cells = GetClockWiseRange(RCToHex(5, 7), 2).Select(index => new Vector2i(index / 3000, index % 3000));

        Assert.Equal("5,7 5,8 6,7 5,6 4,6 4,7 4,8 6,9 6,8 5,9 7,7 6,6 6,5 5,5 4,5 3,6 3,7 3,8 4,9", Text(cells));
        Assert.Equal([15007], GetClockWiseRange(RCToHex(5, 7), 0));
        Assert.Equal(37, GetClockWiseRange(RCToHex(50, 70), 3).Distinct().Count());
    }

    [Fact]
    public void GetViewableCamera_ExcludesCorners()
    {
        var cells = GetViewableCamera(10, 10, 2, 2, out var count);
        Assert.Equal("10,9 9,10 10,10 10,11 11,11 10,12", Text(cells.Take(count)));

        GetViewableCamera(10, 10, 4, 4, out count);
        Assert.Equal(16, count);
    }

    [Theory]
    [InlineData(15006, 15007, 12007, 6, -7, 1)]
    [InlineData(18007, 15007, 15008, 0, 0, 0)]
    public void GetTurnPointNeighbor_ReturnsCellInsideTurn(int last, int turn, int next, int x, int y, int z)
    {
        Assert.Equal(new Vector3i(x, y, z), GetTurnPointNeighbor(last, turn, next));
        Assert.True(CheckIsTurnPoint(last, turn, next));
    }

    [Theory]
    [InlineData(1, 5, 8)]
    [InlineData(2, 6, 7)]
    [InlineData(-1, 4, 7)]
    [InlineData(6, 4, 8)]
    public void Rotation_RotatesCellAroundCenter(int rotation, int row, int col)
    {
        Assert.Equal(new Vector2i(row, col), Rotation(4, 8, 5, 7, rotation, 5, 7));
        Assert.Equal(row * 3000 + col, Rotation(12008, 15007, rotation));
    }

    [Fact]
    public void Rotation_MovesCellWithNewCenter()
    {
        Assert.Equal(new Vector2i(11, 11), Rotation(4, 8, 5, 7, 1, 10, 10));
        Assert.Equal(30010, Rotation(15007, 15007, 4, 30010));
    }

    [Fact]
    public void ACONeighbors_AreCellsBetweenDirections()
    {
        Assert.True(CheckIsACONeighbors(new Vector3i(2, -1, -1)));
        Assert.False(CheckIsACONeighbors(new Vector3i(1, -1, 0)));
        Assert.Equal("6,8 5,9 6,6 3,8", Text(GetACONeighbors(RCToHex(5, 7)).Take(4).Select(HexToRC)));
    }

    [Theory]
    [InlineData(-1, 0, false)]
    [InlineData(1999, 1999, true)]
    [InlineData(2000, 0, false)]
    public void IsInScene_ReturnsWhetherCellIsOnMap(int row, int col, bool isInScene) =>
        Assert.Equal(isInScene, IsInScene(new Vector2i(row, col)));

    [Fact]
    public void NeighborSearch_AllocatesNothing()
    {
        GetDistRC(5, 7, 1);
        GetRCDir(5, 7, 5, 8);
        var before = GC.GetAllocatedBytesForCurrentThread();
        for (var i = 0; i < 100; i++)
        {
            GetDistRC(5, 7, i);
            GetRCDir(5, 7, 5, 8);
            HexDistance(5, 7, i, i);
        }

        Assert.Equal(before, GC.GetAllocatedBytesForCurrentThread());
    }

    private static string Text(IEnumerable<Vector2i> cells) => string.Join(" ", cells.Select(cell => $"{cell.x},{cell.y}"));
}
