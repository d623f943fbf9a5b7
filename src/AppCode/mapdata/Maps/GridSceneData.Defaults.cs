namespace GameEngine.SceneNS;

// Changes the size of a map in the editor, and recalculates the default values of all blocks.
public sealed partial class GridSceneData
{
    public void DoubleRegenDefault(float factor) => Resize(Numbers.Truncate(scene_size * factor));

    /// <param name="delta">The number of cells to add on each side.</param>
    public void CloneRegenDefault(int delta) => Resize(scene_size + 2 * delta);

    /// <summary>Stores the terrain of each square separately and resets the default of all blocks to 0.</summary>
    public void GenRCRenderDefalutArr()
    {
        for (var row = 0; row < scene_size; row++)
        {
            for (var col = 0; col < scene_size; col++)
                grid_render_dic[GridSceneDefine.GetDataIDByRC(row, col)] = GetRenderData(row, col).Number;
        }

        rc_render_default_arr = new byte[RenderBlocks * RenderBlocks];
    }

    /// <summary>Stores the state of each cell separately and sets the default of each block to its most frequent state.</summary>
    public void GenRCSubStateDefalutArr()
    {
        var counts = new int[LogicBlocks * LogicBlocks, byte.MaxValue + 1];
        for (var row = 0; row < scene_size; row++)
        {
            for (var col = 0; col < scene_size; col++)
            {
                var state = GetFullStateByRC(row, col);
                grid_fullstate_dic[GridSceneDefine.GetDataIDByRC(row, col)] = state;
                counts[BlockOf(row, logic_r_cnt, LogicBlocks) * LogicBlocks + BlockOf(col, logic_c_cnt, LogicBlocks), state]++;
            }
        }

        rc_fullstate_default_arr = new byte[LogicBlocks * LogicBlocks];
        for (var block = 0; block < rc_fullstate_default_arr.Length; block++)
        {
            for (var state = 1; state <= byte.MaxValue; state++)
            {
                if (counts[block, state] > counts[block, rc_fullstate_default_arr[block]])
                    rc_fullstate_default_arr[block] = (byte)state;
            }
        }
    }

    private void Resize(int size)
    {
        SetSize(size);
        GenRCRenderDefalutArr();
        GenRCSubStateDefalutArr();
    }
}
