using GameEngine.SceneNS;

namespace AppCode.Tests.mapdata.Editing;

/// <summary>Rows 0 to 19 belong to state 2, rows 20 to 99 to state 3, and all others to none.</summary>
public sealed class BuildEditingTests : EditingNotificationTest
{
    public BuildEditingTests()
    {
        for (var row = 0; row < 100; row++)
            _map.grid_fullstate_dic[Cell(row, 5)] = (byte)(row < 20 ? 0x20 : 0x30);
    }

    [Fact]
    public void AddGridBuild_RejectsOccupiedCell_UnlessIgnored()
    {
        Assert.True(Add(1, 2));
        Assert.False(Add(1, 4));
        Assert.True(HasLogged("重复添加Res 1 5"));
        Assert.True(Add(1, 4, ignoreRepeat: true));
        Assert.Equal((1, 1), (_map.grid_res_dic[2].Count, _map.grid_build_dic.Count));

        // The building hides the resource point under it.
        Assert.Equal($"({Cell(1, 5)}, 4, 1, 3, 9, Mill, 0, 6)", Assert.Single(_map.GetEditorItemList()).ToString());
    }

    [Fact]
    public void MovedPoint_JoinsStateOfNewCell_AndBecomesCustom()
    {
        Add(1, 2);
        Add(2, 4);
        Assert.False(_map.ChangeGridBuildPos(Cell(1, 5), Cell(2, 5)));
        Assert.False(_map.ChangeGridBuildPos(Cell(3, 5), Cell(4, 5)));
        Assert.True(_map.ChangeGridBuildPos(Cell(1, 5), Cell(50, 5)));
        Assert.Equal($"-{Cell(1, 5)}", Notifications);
        Assert.Empty(_map.grid_res_dic[2]);
        Assert.Equal(new GridResInfo(1, 3), _map.grid_res_dic[3][Cell(50, 5)]);
        Assert.Equal(_map.grid_res_dic[3], _map.custom_grid_res_dic[3]);

        Assert.True(_map.ChangeGridBuildPos(Cell(2, 5), Cell(1, 5)));
        Assert.Equal("Mill", _map.grid_build_dic[Cell(1, 5)].custom_name);
        Assert.Equal(_map.grid_build_dic, _map.custom_grid_build_dic);

        // Points outside all states can be neither moved nor deleted.
        Add(100, 2);
        Assert.False(_map.ChangeGridBuildPos(Cell(100, 5), Cell(4, 5)));
        Assert.False(_map.DelectGridBuildByRC(100, 5, true));
    }

    [Fact]
    public void DelectGridBuildByRC_KeepsCustomTables_UnlessRequested()
    {
        Add(1, 2, isCustom: true);
        Add(2, 4, isCustom: true);
        Assert.True(_map.DelectGridBuildByRC(1, 5, false));
        Assert.Equal($"-{Cell(1, 5)}", Notifications);
        Assert.True(_map.DelectGridBuildByRC(2, 5, true));
        Assert.Equal((1, 0), (_map.custom_grid_res_dic[2].Count, _map.custom_grid_build_dic.Count));
        Assert.Empty(_map.GetEditorItemDic());
        Assert.False(_map.DelectGridBuildByRC(2, 5, true));
        Assert.True(HasLogged($"no res {Cell(2, 5)}"));
    }

    [Fact]
    public void ChangeGridBuildName_UpdatesAllTables()
    {
        Add(1, 2);
        Add(2, 4, isCustom: true);
        Assert.Equal(2, _map.GetEditorItemList().Count);
        Assert.False(_map.ChangeGridBuildName(Cell(1, 5), "Farm"));
        Assert.True(_map.ChangeGridBuildName(Cell(2, 5), "Farm"));
        Assert.Equal("Farm", _map.custom_grid_build_dic[Cell(2, 5)].custom_name);
        Assert.Equal("Farm", _map.GetEditorItemDic()[Cell(2, 5)].custom_name);
    }

    [Fact]
    public void SetResPointList_UpdatesLookupsImmediately()
    {
        Add(1, 2);
        Assert.True(_map.GetResInfoByRC(1, 5, out _));
        _map.SetResPointList(2, [new(Cell(2, 5), 0, 1), new(Cell(2, 5), 3, 4)], false);
        Assert.Equal(2, _map.GetEditorItemDic().Count);
        Assert.False(Add(2, 2));

        _map.SetResPointList(2, [new(Cell(3, 5), 3, 4)], true);
        Assert.False(_map.GetResInfoByRC(1, 5, out _));
        Assert.True(_map.GetResInfoByRC(3, 5, out var info));
        Assert.Equal(new Vector3(Cell(3, 5), 4, 4), info);
    }

    /// <summary>Adds a resource point or a building of type 1 in column 5.</summary>
    private bool Add(int row, byte mainType, bool isCustom = false, bool ignoreRepeat = false) =>
        _map.AddGridBuild(row, 5, mainType, 1, 3, 9, "Mill", isCustom, ignoreRepeat, 0, 6);
}
