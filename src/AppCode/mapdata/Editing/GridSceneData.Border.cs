namespace GameEngine.SceneNS;

// Where the map ends for players.
public sealed partial class GridSceneData
{
    /// <summary>Closes the outermost blocks and hides them in clouds.</summary>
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
