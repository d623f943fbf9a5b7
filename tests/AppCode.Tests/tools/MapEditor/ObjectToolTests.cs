using System.Buffers.Binary;
using GameEngine.SceneNS;

namespace AppCode.Tests.tools.MapEditor;

public sealed class ObjectToolTests : IDisposable
{
    private readonly TestGame _game = new();

    public void Dispose() => _game.Dispose();

    [Fact]
    public void ObjectInfo_IsFoundByTypeAndIndex()
    {
        Assert.Equal([7, -1, -1], [GridObjToolHelper.GetSubTypeOrder(2, 9), GridObjToolHelper.GetSubTypeOrder(2, 7), GridObjToolHelper.GetSubTypeOrder(5, 1)]);
        Assert.Equal(new(54, "战场拒马", 1, 1), GridObjToolHelper.GetSubObjInfo(4, 35));
        Assert.Equal(new(2, "农田主体", 1, 1), GridObjToolHelper.GetSubObjInfo(96, 1));
        Assert.Null(GridObjToolHelper.GetSubObjInfo(7, 0));
        Assert.Throws<ArgumentOutOfRangeException>(static () => GridObjToolHelper.GetSubObjInfo(3, 7));

        var names = GridObjToolHelper.GetSubTypeNameArr(3)!;
        Assert.Equal((7, "首都"), (names.Length, names[0]));
        Assert.Same(names, GridObjToolHelper.GetSubTypeNameArr(3));
        Assert.Null(GridObjToolHelper.GetSubTypeNameArr(7));
    }

    [Fact]
    public void ScanMapTriangulation_WritesTruncatedIntegers()
    {
        Assert.Equal(new byte[8], PathFinderEditor.ScanMapTriangulation(default, default, default));

        _game.Engine.NavMeshes.Add(new NavMesh([new(12.9f, -0.5f, -7.99f), new(12, 0, 5), new(20, 0, 5)], [0, 1, 2]));
        var blob = PathFinderEditor.ScanMapTriangulation(default, default, default);
        var numbers = blob.Chunk(4).Select(static part => BinaryPrimitives.ReadInt32LittleEndian(part)).ToArray();
        Assert.Equal([3, 12, 0, -7, 12, 0, 5, 20, 0, 5, 3, 0, 1, 2], numbers);
    }

    [Theory]
    [InlineData(0.99f, 50, -0.99f, true)]
    [InlineData(1, 0, 0, false)]
    [InlineData(0, 0, 1, false)]
    public void CheckPointNear_IgnoresHeight(float x, float y, float z, bool isNear) =>
        Assert.Equal(isNear, PathFinderEditor.CheckPointNear(default, new Vector3(x, y, z), 1));
}
