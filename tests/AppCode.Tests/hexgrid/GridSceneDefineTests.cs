using GameEngine.SceneNS;
using static GameEngine.SceneNS.GridSceneDefine;

namespace AppCode.Tests.hexgrid;

public class GridSceneDefineTests
{
    [Theory]
    [InlineData(0, 0, 15)]
    [InlineData(2, 0, 64)]
    [InlineData(2, 3, 67)]
    [InlineData(0, 7, 7)]
    public void GetTexIndex_CombinesTypeAndValue(byte type, byte value, byte index) => Assert.Equal(index, GetTexIndex(type, value));

    [Theory]
    [InlineData(0, 0, 0, 0.0625f)]
    [InlineData(15, 0.5f, 0.5f, 0.25f)]
    [InlineData(33, 0.5625f, 0.1875f, 0.0625f)]
    [InlineData(111, 0, 0, 0)]
    [InlineData(175, 0.6875f, 0.5f, 0.0625f)]
    [InlineData(200, 0, 0.8125f, 0.0625f)]
    public void Atlas_ReturnsOffsetAndSizeOfIndex(int index, float x, float y, float size)
    {
        InitTexUVVec();

        Assert.Equal(new Vector2(x, y), GetUVByTexIndex(index));
        Assert.Equal(size, GetTexUVSize(index));
    }

    [Fact]
    public void GetObjRC_ClampsToMap()
    {
        Assert.Equal(new Vector2i(0, 199), GetObjRC(-5, 2005));
        Assert.Equal(0, CalcObjRC(15007));
        Assert.Equal(12045, CalcObjRC(123456));
    }
}
