/*
 * Checks that objects and details are filed under the block they stand in, whose key is block row
 * × 3000 + block column, and that edits keep this index current.
 */
using GameEngine.SceneNS;

namespace AppCode.Tests.mapdata.Editing;

public class ObjectEditingTests
{
    private readonly GridSceneData _map = new();

    [Fact]
    public void Objects_AreIndexedByBlock()
    {
        Assert.Equal((0, 1), (_map.AddGridObj(new Vector3(85, 0, 41), 1, 6), _map.AddGridObj(new Vector3(86, 0, 41), 2, 1)));
        Assert.Equal(2, _map.grid_rcobj_dic[3002].Count);

        var item = new GridObjData { path_type = 2, sub_type = 7, pos = new Vector3(86, 0, 41) };
        // The block stays the same, so the object keeps its place in the list. With a zero
        // position it moves to block 0.
        _map.ResetGridObj(1, item);
        Assert.Equal([6, 7], _map.grid_rcobj_dic[3002].Select(static item => (int)item.sub_type));
        _map.ResetGridObj(1, item with { pos = Vector3.Zero });
        Assert.Equal((1, 7), (_map.grid_rcobj_dic[3002].Count, _map.grid_rcobj_dic[0][0].sub_type));

        _map.DelGridObj(1);
        Assert.Null(_map.GetGridObj(1));
        Assert.Empty(_map.grid_rcobj_dic[0]);
        // The number of the deleted object, 1, isn't used again.
        Assert.Equal(2, _map.AddGridObj(Vector3.Zero, 1, 1));
    }

    [Fact]
    public void Details_AreIndexedByBlockOfTheirCell()
    {
        // Row 15 and column 25 are in block (1, 2), so the key is 1 × 3000 + 2 = 3002.
        _map.AddDetailObj(15 * 3000 + 25, 4, 90, -30, 150, -50);
        var detail = Assert.Single(_map.grid_rcdetail_dic[3002]);
        Assert.Equal((4, 90, -30, 150, -50), (detail.detail_type, detail.scale_fix, detail.rot_fix, detail.x_delta, detail.y_delta));
    }
}
