using GameEngine.SceneNS;

namespace AppCode.Tests.mapdata;

public class GridNpcCityDataTests : IDisposable
{
    private const int TemplateId = 301;

    public void Dispose() => GridTemplateDataMgr.instance.RemoveData(TemplateId);

    [Fact]
    public void DoSort_PutsCenterFirst()
    {
        var city = MakeCity([12, 3001, 3005], [9, 4]);
        city.split_centers![0] = 3005;
        city.DoSort();
        Assert.Equal([3005, 12, 3001], city.split_owns_array![0]);
        Assert.Equal([4, 9], city.split_owns_array[1]);
        Assert.Equal([3005, 4, 0, 0], city.split_centers);
        Assert.Equal("{{3005,12,3001},{4,9},{},{}}", city.GetOwnsString());
    }

    [Fact]
    public void ChangeRCIndex_KeepsShapeOfCity()
    {
        var city = MakeCity([Cell(10, 10), Cell(11, 11)]);
        city.rc_index = Cell(10, 10);
        city.split_centers![0] = Cell(11, 11);
        city.ChangeRCIndex(Cell(20, 11));

        // In the next column, cells are shifted by half a cell.
        Assert.Equal([Cell(20, 12), Cell(20, 11)], city.split_owns_array![0]);
        Assert.Equal([Cell(20, 12), 0, 0, 0], city.split_centers);
        Assert.Equal(Cell(20, 11), city.rc_index);
    }

    [Fact]
    public void TemplateCity_UsesGatesAndRangeOfTemplate()
    {
        var city = new GridNpcCityData { use_template = true, template_id = 1, rc_index = Cell(100, 205) };
        Assert.Null(city.CalcRangeObjRC());
        Assert.Equal("", city.GetOwnsString());

        var logic = GridTemplateDataMgr.instance.AddData(TemplateId).logic_data;
        logic.editor_range = 15;
        logic.door_cnt = 1;
        logic.DoorCntChange();
        logic.door_sub_list[0].bound_set = [new(0, 0), new(1, 0)];
        logic.door_sub_list[0].centre_show_offset = new Vector3(0, 0, 4);

        Assert.Equal($"{{{{{Cell(101, 205)},{Cell(100, 205)}}}}}", city.GetOwnsString());
        var blocks = city.CalcRangeObjRC()!;
        Assert.Equal((16, Cell(8, 19), Cell(11, 22)), (blocks.Length, blocks[0], blocks[^1]));
    }

    [Fact]
    public void SplitMap_CoversCellsAroundCity()
    {
        GridSceneData.InitSplitMap();
        GridSceneData.InitSplitMap();
        Assert.Equal(HexNeighbors.GetRange(Vector3i.zero, 3).ToHashSet(), GridSceneData.split_map.Keys.ToHashSet());
        Assert.Equal(8, GridSceneData.split_center_map.Count);
    }

    private static int Cell(int row, int col) => GridSceneDefine.GetDataIDByRC(row, col);

    private static GridNpcCityData MakeCity(params List<int>[] gates) => new()
    {
        split_owns_array = [.. gates, .. Enumerable.Range(gates.Length, 4 - gates.Length).Select(static _ => new List<int>())],
        split_centers = new int[4],
    };
}
