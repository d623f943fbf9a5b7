/*
 * Checks how a city on an empty map gets its cells and divides them among up to four gates. The
 * tests place city 12 with SetNpcCityPos, give it a range where they need more than the first
 * seven cells, and then edit single cells. Two views of the same state have to agree after an
 * edit: the city's own lists per gate (split_owns_array and split_centers) and the map's
 * npccity_owns_dic, which leads from a cell to its owner.
 */
using GameEngine.SceneNS;

namespace AppCode.Tests.mapdata.Editing;

public sealed class CityEditingTests : EditingNotificationTest
{
    private const int Id = 12;
    private const int TemplateId = 301;

    private static readonly int s_center = Cell(50, 50);

    private GridNpcCityData City => _map.GetNpcCityData(Id)!;

    [Fact]
    public void NewCity_OwnsNeighborCells_AndMovesWithThem()
    {
        // The cell next to the center already has another owner's value, which the new city
        // overwrites.
        _map.npccity_owns_dic[s_center + 1] = 990;
        _map.SetNpcCityPos(Id, s_center);
        Assert.Equal($"+12@{s_center}", Notifications);
        Assert.Equal([7, 0, 0, 0], Sizes());
        Assert.Equal([s_center, 0, 0, 0], City.split_centers!);
        // An owner value is city × 100 + gate × 10, plus 1 for the gate's center: 1201 is the
        // center of gate 0 of city 12, and 1221 would be that of gate 2.
        Assert.Equal(1201, _map.npccity_owns_dic[s_center]);
        Assert.Equal(1200, _map.npccity_owns_dic[s_center + 1]);

        var moved = Cell(70, 51);
        _map.SetNpcCityPos(Id, moved);
        Assert.Equal($"-12@{s_center} +12@{moved}", Notifications);
        // There are still seven entries, so the cells at the old position were freed.
        Assert.Equal((7, 1201), (_map.npccity_owns_dic.Count, _map.npccity_owns_dic[moved]));
        // Blocks have 10 × 10 cells, so row 70 and column 51 are in block (7, 5). The old block
        // (5, 5) must be gone.
        Assert.Equal(Cell(7, 5), Assert.Single(_map.grid_rc_npccity_dic).Key);
    }

    /// <summary>
    /// Ranges 2, 3 and 4 cover full hexagons of 19, 37 and 61 cells, which is 1 + 3r(r + 1). Range
    /// 1 has 18 cells, and range 0 only the center, which goes to gate 1.
    /// </summary>
    [Theory]
    [InlineData(0, new[] { 0, 1, 0, 0 })]
    [InlineData(1, new[] { 5, 5, 5, 3 })]
    [InlineData(2, new[] { 5, 5, 5, 4 })]
    [InlineData(3, new[] { 9, 10, 9, 9 })]
    [InlineData(4, new[] { 33, 10, 9, 9 })]
    public void CityRange_IsDividedAmongFourGates(int range, int[] sizes)
    {
        _map.SetNpcCityPos(Id, s_center);
        _map.SetNpcCityOwnRcByRange(Id, range);
        Assert.Equal(sizes, Sizes());
        Assert.Equal(sizes.Sum(), _map.npccity_owns_dic.Count);

        Vector3i[] fittest = [new(2, -1, -1), new(0, 2, -2), new(-2, 1, 1), range == 1 ? new(0, -1, 1) : new(0, -2, 2)];
        int[] centers = range == 0 ? [0, s_center, 0, 0] : [.. fittest.Select(At)];
        Assert.Equal(centers, City.split_centers);
        // A gate's center is the first cell of its list. A gate without cells has center 0, which
        // is also what FirstOrDefault returns for an empty list.
        Assert.All(City.split_owns_array!.Zip(centers), static gate => Assert.Equal(gate.Second, gate.First.FirstOrDefault()));
    }

    [Fact]
    public void SetNpcCityOwnRcSplit_DividesCells_IntoFourOrTwoGates()
    {
        _map.SetNpcCityPos(Id, s_center);
        _map.SetNpcCityOwnRcByRange(Id, 3);
        // Moves a cell from gate 3 to gate 0, so that the next split has something to restore.
        _map.AddNpcCityOwnRc(Id, At(new(0, -1, 1)), 0);
        Assert.Equal([10, 10, 9, 8], Sizes());

        _map.SetNpcCityOwnRcSplit(Id, 4);
        Assert.Equal([9, 10, 9, 9], Sizes());
        // Split type 5 uses two gates: the 37 cells become 19 and 18, and the unused gates get
        // center 0.
        _map.SetNpcCityOwnRcSplit(Id, 5);
        Assert.Equal([19, 18, 0, 0], Sizes());
        Assert.Equal([0, 0], City.split_centers![2..]);
    }

    [Fact]
    public void AddNpcCityOwnRc_MovesCellToNewGate()
    {
        _map.SetNpcCityPos(Id, s_center);
        _map.SetNpcCityOwnRcByRange(Id, 3);
        // This cell is the center of gate 3, so that gate has to take its first remaining cell as
        // center when the cell becomes the center of gate 2.
        var cell = City.split_centers![3];
        _map.AddNpcCityOwnRc(Id, cell, 2);
        Assert.Equal((cell, City.split_owns_array![3][0]), (City.split_centers[2], City.split_centers[3]));
        Assert.Equal(1221, _map.npccity_owns_dic[cell]);
        Assert.DoesNotContain(cell, City.split_owns_array[3]);

        // Six steps from the center are still allowed, and the cell had no owner, so only gate 1
        // grows. Seven steps or a gate index above 3 change nothing.
        _map.AddNpcCityOwnRc(Id, At(new(6, -6, 0)), 1);
        Assert.Equal([9, 11, 10, 8], Sizes());
        _map.AddNpcCityOwnRc(Id, At(new(7, -7, 0)), 1);
        Assert.True(HasLogged("占地距离不能大于中心6格"));
        _map.AddNpcCityOwnRc(Id, s_center, 4);
        Assert.True(HasLogged("不存在对应的城门"));
        Assert.Equal([9, 11, 10, 8], Sizes());
    }

    [Fact]
    public void RemoveNpcCityOwnRC_FreesCell_ExceptCenter()
    {
        _map.SetNpcCityPos(Id, s_center);
        _map.RemoveNpcCityOwnRC(Id, s_center + 1);
        Assert.Equal((6, false), (_map.npccity_owns_dic.Count, _map.npccity_owns_dic.ContainsKey(s_center + 1)));

        // Cells of other cities can't be removed.
        _map.npccity_owns_dic[s_center + 1] = 990;
        _map.RemoveNpcCityOwnRC(Id, s_center + 1);
        Assert.Equal(7, _map.npccity_owns_dic.Count);

        _map.RemoveNpcCityOwnRC(Id, s_center);
        Assert.True(HasLogged("中心地块不可被移除"));
        _map.RemoveNpcCityOwnRC(99, s_center);
        Assert.True(HasLogged("no data"));
        Assert.Equal([6, 0, 0, 0], Sizes());
    }

    [Fact]
    public void SetNpcCityObjRC_AcceptsOnlyOwnCells_OfCityTypeSeven()
    {
        _map.SetNpcCityPos(Id, s_center);
        // The cell belongs to the city, so it is the city type that makes this call fail.
        Assert.False(_map.SetNpcCityObjRC(Id, 1, s_center));
        City.g_city_type = 7;
        Assert.False(_map.SetNpcCityObjRC(Id, 1, s_center + 5));
        Assert.True(_map.SetNpcCityObjRC(Id, 1, s_center));
        Assert.True(_map.SetNpcCityObjRC(Id, 2, s_center + 1));
        Assert.Equal((s_center, s_center + 1), (City.prefab_rc1, City.prefab_rc2));
    }

    [Fact]
    public void TemplateCity_IsListedInSurroundingBlocks()
    {
        GridTemplateDataMgr.instance.AddData(TemplateId);
        try
        {
            _map.grid_npccity_dic[Id] = new GridNpcCityData { cfg_id = Id, use_template = true, rc_index = s_center };
            _map.SetNpcCityPos(Id, Cell(105, 105));
            // The second move has to drop the blocks of the first: the surroundings of blocks (10,
            // 10) and (12, 10) would be 15 blocks together, but 9 remain.
            _map.SetNpcCityPos(Id, Cell(125, 105));
            Assert.Equal(9, _map.editor_grid_rc_npccity_dic.Count);
            Assert.Same(City, Assert.Single(_map.editor_grid_rc_npccity_dic[Cell(13, 11)]));

            _map.RefrashNpcCityUseTemplate(Id);
            Assert.Equal(9, _map.editor_grid_rc_npccity_dic.Count);
            City.use_template = false;
            _map.RefrashNpcCityUseTemplate(Id);
            Assert.Empty(_map.editor_grid_rc_npccity_dic);
        }
        finally
        {
            // The template manager outlives the test, so the template is removed even if an
            // assertion fails.
            GridTemplateDataMgr.instance.RemoveData(TemplateId);
        }
    }

    /// <summary>Returns the cell at an offset from the city's center.</summary>
    private static int At(Vector3i offset) => HexCoordinates.HexToRCIndex(HexCoordinates.RCToHex(50, 50) + offset);

    private int[] Sizes() => [.. City.split_owns_array!.Select(static gate => gate.Count)];
}
