using GameEngine.SceneNS;
using static GameEngine.SceneNS.HexCoordinates;

namespace AppCode.Tests.hexgrid;

public sealed class HexCoordinatesTests : IDisposable
{
    public void Dispose() => hex_center_pos = Vector3.Zero;

    [Theory]
    [InlineData(0, 0, 0, 0, 0, 0, 2.625f, 4)]
    [InlineData(0, 1, 1, 1, 0, -1, 6.625f, 2)]
    [InlineData(0, 2, 2, 2, -1, -1, 10.625f, 4)]
    [InlineData(0, 3, 3, 3, -1, -2, 14.625f, 2)]
    [InlineData(5, 7, 15007, 7, -8, 1, 30.625f, 22)]
    [InlineData(5, 8, 15008, 8, -9, 1, 34.625f, 24)]
    [InlineData(10, 3, 30003, 3, -11, 8, 14.625f, 42)]
    public void CellCoordinates_ConvertBetweenAllForms(int row, int col, int index, int x, int y, int z, float worldX, float worldZ)
    {
        var hex = new Vector3i(x, y, z);
        var world = new Vector3(worldX, 0, worldZ);

        Assert.Equal(index, GridSceneDefine.GetDataIDByRC(row, col));
        Assert.Equal(hex, RCToHex(row, col));
        Assert.Equal(index, HexToRCIndex(hex));
        Assert.Equal(world, RCToWorld(row, col));
        Assert.Equal(world, RCIndexToWorld(index));
        Assert.Equal(world, GetRCCenterAtPos(worldX + 1.9f, worldZ - 2));
        Assert.Equal(new Vector2i(row, col), WorldToRC(worldX, worldZ));
        Assert.Equal(new GridRCInfo(row, col), new GridRCInfo(index));
    }

    [Fact]
    public void CoordinatesOutsideMap_AreRoundedTowardZero()
    {
        GridSceneDefine.GetRC(-1, out var row, out var col);
        Assert.Equal((0, -1), (row, col));
        Assert.Equal(new Vector2i(8, 7), HexToRC(new Vector3i(7, -11, 99)));
        Assert.Equal(3 * 4 + 6, RCToWorld(3, -1).Z);
    }

    [Theory]
    [InlineData(4.625f, 4, 1, 1)]
    [InlineData(0.6f, 2, 0, 0)]
    [InlineData(-3, 2, 0, 0)]
    [InlineData(float.PositiveInfinity, 2, 0, int.MinValue)]
    public void WorldToRC_TreatsCellsAsRectangles(float x, float z, int row, int col) =>
        Assert.Equal(new Vector2i(row, col), WorldToRC(x, z));

    [Fact]
    public void HexAddAndSub_RespectColumnParity()
    {
        Assert.Equal(new Vector2i(4, 8), HexAdd(new(5, 7), new(0, 1)));
        Assert.Equal(new Vector2i(5, 9), HexAdd(new(5, 8), new(0, 1)));
        Assert.Equal(new Vector2i(1, 1), HexSub(new(5, 8), new(5, 7)));
        Assert.Equal(new Vector3i(2, -3, 1), HexNew(1, 2));
    }

    [Theory]
    [InlineData(0, 0, 5, 7, 8)]
    [InlineData(5, 7, 5, 8, 1)]
    [InlineData(5, 7, 4, 6, 1)]
    [InlineData(5, 7, 5, 9, 2)]
    [InlineData(1999, 0, 0, 1999, 2999)]
    public void DistanceMethods_Agree(int r1, int c1, int r2, int c2, int distance)
    {
        Assert.Equal(distance, HexDistance(r1, c1, r2, c2));
        Assert.Equal(distance, HexTotalDistance(r2, c2, r1, c1));
        Assert.Equal(distance, HexDistanceByRCIndex(r1 * 3000 + c1, r2 * 3000 + c2));
        Assert.Equal(distance, HexTotalDistanceByRCIndex(r1 * 3000 + c1, r2 * 3000 + c2));
    }

    [Fact]
    public void WorldDistance_IsRoundedToSingle()
    {
        Assert.Equal(0, WorldDistance(3, 3, 3, 3));
        Assert.Equal(4, WorldDistance(3, 3, 4, 3));
        Assert.Equal((double)MathF.Sqrt(20), WorldDistance(0, 0, 0, 1));
    }

    [Fact]
    public void HexCenterPos_OffsetsOnlyHexGrid()
    {
        hex_center_pos = new Vector3(100, 7, 40);

        Assert.Equal(new Vector3(102.625f, 7, 44), RCToWorld(0, 0));
        Assert.Equal(new Vector2i(5, 7), WorldToRC(130.625f, 62));
        Assert.Equal(new Vector3(8, 0, 12), RenderRCToWorld(3, 2));
        Assert.Equal(new Vector2i(3, 2), WorldToRenderRC(new Vector3(9.9f, 0, 13)));
        Assert.Equal(new Vector3(12.625f, 0, 7), EditorRCToWorld(3, 5));
        Assert.Equal(new Vector2i(1, 1), WorldToEditorRC(EditorRCToWorld(0, 0)));
    }

    [Fact]
    public void RenderRCToHexRC_ReturnsOverlappedCells_RowByRow()
    {
        Assert.Equal([new(2, 1), new(2, 2), new(3, 1), new(3, 2), new(4, 1), new(4, 2)], RenderRCToHexRC(3, 2, 0, 0));
        Assert.Equal([new(3, 2)], RenderRCToHexRC(3, 2, 1.9f, 1.5f));
        Assert.Empty(RenderRCToHexRC(3, 2, 30, 0));
    }

    [Fact]
    public void Vectors_CompareByValue()
    {
        Assert.Equal(3 * 49157 + 4 * 98317, new Vector2i(3, 4).GetHashCode());
        Assert.Equal(7 ^ -32 ^ 0, new Vector3i(7, -8, 1).GetHashCode());
        Assert.True(new Vector3i(1, 2, 3) * 2 - new Vector3i(1, 2, 3) == new Vector3i(1, 2, 3));
        Assert.Equal(27, Vector3i.DistanceSquared(new(1, 2, 3), new(4, -1, 0)));
    }
}
