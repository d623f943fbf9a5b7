/*
 * Checks foundations, whose areas come from a template, together with the overlay colors and the
 * building at the same cell. The constructor registers two templates and gives cell (20, 30) a
 * color beforehand, so that tests can see whether removing a foundation restores it. The map files
 * foundations by block in editor_grid_rc_dabadiji_dic and their colors in
 * editor_grid_dabadiji_hex_info_dict. Changes of template, event or position have to keep both
 * tables and the building in step.
 */
using GameEngine.SceneNS;

namespace AppCode.Tests.mapdata.Editing;

/// <summary>Template 150 has two areas: the cell itself with the next column, and the next row. Template 151 has one larger area.</summary>
public sealed class FoundationTests : EditingNotificationTest, IDisposable
{
    private const int Template = 150;
    private const int OtherTemplate = 151;

    private static readonly int s_cell = Cell(20, 30);

    public FoundationTests()
    {
        AddTemplate(Template, [[new(0, 0), new(0, 1)], [new(1, 0), new(2, 0)]]).holdpt_set = [new(3, 0)];
        AddTemplate(OtherTemplate, [[new(0, 0), new(0, 1), new(0, 2)]]);
        Overlays.PushOneHexInfo(20, 30, 2, 7, 8);
    }

    private static HexShowHelper Overlays => HexShowHelper.instance;

    /// <summary>
    /// The class names IDisposable again so that callers of the interface get this method instead
    /// of the base class's. The call of Dispose() at its end reaches the inherited public method,
    /// so it isn't recursive.
    /// </summary>
    void IDisposable.Dispose()
    {
        GridTemplateDataMgr.instance.RemoveData(Template);
        GridTemplateDataMgr.instance.RemoveData(OtherTemplate);
        Dispose();
    }

    [Fact]
    public void Foundation_ColorsItsAreas_UntilRemoved()
    {
        _map.AddDaBaDiJi(Template, s_cell, true);

        // The last cell of the second area is next to a hold point, so it has no color.
        Assert.Equal([new(1, 3, 0), new(1, 3, 0), new(1, 4, 0), default], Colors());
        // Only the three colored cells are recorded. The second number of a color is 3 for the
        // first area and 4 for the second.
        Assert.Equal(3, _map.editor_grid_dabadiji_hex_info_dict.Values.Sum(static block => block.Count));

        _map.RemoveDaBaDiJi(s_cell);
        Assert.Equal([new(2, 7, 8), default, default, default], Colors());
        Assert.Empty(_map.editor_grid_dabadiji_hex_info_dict);

        // Clearing all foundations at once doesn't restore the colors.
        _map.AddDaBaDiJi(Template, s_cell, true);
        _map.ClearDaBaDiJi();
        // After the clearing, this call has nothing left to restore, so the foundation's color
        // stays.
        _map.RemoveDaBaDiJi(s_cell);
        Assert.Equal(new HEX_RC_INFO(1, 3, 0), Overlays.GetHexInfo(s_cell));
    }

    [Fact]
    public void ChangeTemplate_ReplacesFoundation_ButKeepsEvent()
    {
        _map.AddGridBuild(20, 30, 8, 2, 1, 0, "", false, false, Template, 0);
        _map.AddDaBaDiJi(Template, s_cell, true);
        _map.DaBaDiJiBindEvent(s_cell, 5);
        _map.ChangeDaBaDiJiTemplateID(s_cell, OtherTemplate);

        var foundation = Assert.Single(_map.editor_grid_rc_dabadiji_dic[Cell(2, 3)]);
        Assert.Equal((OtherTemplate, 5), (foundation.template_id, foundation.GetBindEventID()));
        // The building was created with template 150 and event 0, so both new values have reached
        // it through edits of the foundation.
        Assert.Equal((OtherTemplate, 5), (_map.grid_build_dic[s_cell].template_id, _map.grid_build_dic[s_cell].event_id));
        // The new template has a single area, so the cells of the old second area have no color
        // any more.
        Assert.Equal([new(1, 3, 0), new(1, 3, 0), default, default], Colors());

        // Cells that only the larger template covered are free again, too.
        _map.RemoveDaBaDiJi(s_cell);
        Assert.Equal(default, Overlays.GetHexInfo(HexAt(new(0, 2))));
    }

    [Fact]
    public void MovedBuilding_MovesItsFoundation()
    {
        _map.AddGridBuild(20, 30, 8, 2, 1, 0, "", false, false, Template, 5);
        _map.AddDaBaDiJi(Template, s_cell, true);
        _map.DaBaDiJiBindEvent(s_cell, 5);
        var moved = Cell(90, 90);
        Assert.True(_map.ChangeGridBuildPos(s_cell, moved));

        // The outer check shows that the old block (2, 3) has lost its entry altogether. Deleting
        // the building, however, leaves its block with an empty list.
        var foundation = Assert.Single(Assert.Single(_map.editor_grid_rc_dabadiji_dic).Value);
        Assert.Equal((moved, Template, 5), (foundation.rc_index, foundation.template_id, foundation.bind_event_id));
        Assert.Equal(new HEX_RC_INFO(2, 7, 8), Overlays.GetHexInfo(s_cell));
        // At the new position the color is only recorded in the dictionary; the overlay isn't
        // painted by the move.
        Assert.Equal(default, Overlays.GetHexInfo(moved));
        Assert.Equal(new HEX_RC_INFO(1, 3, 0), _map.editor_grid_dabadiji_hex_info_dict[Cell(9, 9)][moved]);

        Assert.True(_map.DelectGridBuildByRC(90, 90, true));
        Assert.Empty(_map.editor_grid_rc_dabadiji_dic[Cell(9, 9)]);
    }

    [Fact]
    public void FoundationAreas_ComeFromTemplate()
    {
        var foundation = new GridSceneData.GridDaBaDiJiData(Template, s_cell);
        // An offset of 8 in z puts the area's center two rows after the foundation's row 20.
        GridTemplateDataMgr.instance.GetData(Template)!.logic_data.door_sub_list[1].centre_show_offset = new Vector3(0, 0, 8);
        foundation.GetAreaCenterRC(1, out var row, out var col);
        Assert.Equal((22, 30), (row, col));
        Assert.Equal([[s_cell, HexAt(new(0, 1))], [Cell(22, 30), Cell(21, 30)]], foundation.GetLogicAreaList()!);

        // Index 2 is past the last area, which gives (0, 0) and no exception. For an unknown
        // template, the list of areas is null.
        foundation.GetAreaCenterRC(2, out row, out col);
        Assert.Equal((0, 0), (row, col));
        Assert.Null(new GridSceneData.GridDaBaDiJiData(999, s_cell).GetAreaList());
    }

    /// <summary>
    /// Registers a template with one door_sub_list entry for each area and keeps door_cnt equal to
    /// their number. The logic data is returned so that the caller can add to it, such as hold
    /// points.
    /// </summary>
    private static GT_LogicData AddTemplate(int id, HashSet<Vector2i>[] areas)
    {
        var logic = GridTemplateDataMgr.instance.AddData(id).logic_data;
        logic.door_cnt = areas.Length;
        logic.door_sub_list = [.. areas.Select(static area => new GT_LogicData_Sub { bound_set = area })];
        return logic;
    }

    private static int HexAt(Vector2i step)
    {
        // In a hexagonal grid the same step can change row and column differently depending on
        // where it starts, so HexAdd is used instead of a plain sum.
        var cell = HexCoordinates.HexAdd(new Vector2i(20, 30), step);
        return Cell(cell.x, cell.y);
    }

    /// <summary>The overlay's colors for the cells of the first template.</summary>
    private static HEX_RC_INFO[] Colors() =>
        [.. new Vector2i[] { new(0, 0), new(0, 1), new(1, 0), new(2, 0) }.Select(static step => Overlays.GetHexInfo(HexAt(step)))];
}
