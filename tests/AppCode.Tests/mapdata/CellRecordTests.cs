using GameEngine.GameData;
using GameEngine.SceneNS;

namespace AppCode.Tests.mapdata;

public class CellRecordTests
{
    public CellRecordTests() => GridSceneData.editor_use = false;

    [Fact]
    public void LayerRecords_AreShared_WhenIndicesAreEqual()
    {
        var marked = GridLayerData.CreateByFile(new DataReader([1, 33, 0, 0, 0]));
        Assert.Same(marked, GridLayerData.CreateByFile(new DataReader([0, 33, 0, 0, 0])));
        Assert.Equal(33u, marked.genUZipCode());
        Assert.Equal([79, 0, 0, 0], GridLayerData.CreateByDefault(2).tex_indexs);
        Assert.Same(GridLayerData.CreateByDefault(2), GridLayerData.CreateByUZipCode(79));

        GridSceneData.editor_use = true;
        Assert.Equal([0, 0, 0, 0], GridLayerData.CreateByDefault(2).tex_indexs);
        GridSceneData.editor_use = false;
    }

    [Theory]
    [InlineData(33, 70, 0, 2, false)]
    [InlineData(100, 0, 0, 3, false)]
    [InlineData(1, 0, 130, 0, false)]
    [InlineData(1, 140, 0, 0, true)]
    public void Layer_DerivesTypeAndSnow_FromTextureIndices(byte first, byte second, byte third, int type, bool isSnow)
    {
        var layer = GridLayerData.CreateByUZipCode((uint)(first | second << 8 | third << 16));
        Assert.Equal(type, layer.GetLayerType());
        Assert.Equal(isSnow, layer.IsSnowLayer());
    }

    [Theory]
    [InlineData("3_5", 3, 5, 0, false)]
    [InlineData("1_2_3_5", 3, 5, 2, true)]
    [InlineData("0_2_3_5", 3, 5, 2, false)]
    public void ZipCode_RoundTrips(string code, int variant, int shape, int link, bool isMain)
    {
        var road = new GridRoadData();
        road.SetByZipCode(code);
        Assert.Equal((variant, shape, link, isMain), (road.rand_id, road.sub_type, road.link_type, road.link_main));
        Assert.Equal(code, road.GenZipCode());
        Assert.Same(GridSceneData.GetRoadByZipCode(code), GridSceneData.GetRoadByZipCode(code));

        var river = new GridRiverData();
        river.SetByZipCode(code);
        Assert.Equal((variant, shape, link, isMain), (river.level_type, river.sub_type, river.link_type, river.link_main));
        Assert.Equal(code, river.GenZipCode());
    }

    [Fact]
    public void SetByZipCode_LogsError_WhenCodeHasThreeParts()
    {
        using var game = new TestGame();
        var road = new GridRoadData { sub_type = 7 };
        road.SetByZipCode("1_2_3");
        Assert.Equal(7, road.sub_type);
        Assert.Contains("road zip code err:1_2_3", game.Messages.Single().Text);
    }

    [Fact]
    public void CalcObjRC_DependsOnPosition()
    {
        Assert.Equal(3002, new GridObjData { pos = new Vector3(85, 0, 41) }.CalcObjRC());
        Assert.Equal("2_3_85.00_41.50", new GridObjData { path_type = 2, sub_type = 3, pos = new Vector3(85, 0, 41.5f) }.GenUniStr());
        Assert.Equal(3002, new GridDetailData { rc_index = 15 * 3000 + 29 }.CalcObjRC());
    }
}
