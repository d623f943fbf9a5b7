namespace GameEngine.SceneNS;

// The border of the map, which players can't enter.
public sealed partial class GridSceneData
{
    /// <summary>Makes the outermost blocks inaccessible and covers them with clouds.</summary>
    public void CloseBorder()
    {
        var blocks = scene_size / GridSceneDefine.obj_update_rc;
        r_limit_arr = [.. Enumerable.Repeat(new Vector2i(0, blocks - 1), blocks)];
        c_limit_arr = [.. r_limit_arr];
        for (var i = 0; i < blocks; i++)
        {
            foreach (var (row, column) in (ReadOnlySpan<(int, int)>)[(0, i), (blocks - 1, i), (i, 0), (i, blocks - 1)])
                grid_rcedge_dic.Add(GridSceneDefine.GetDataIDByRC(row, column));
        }
    }
}
