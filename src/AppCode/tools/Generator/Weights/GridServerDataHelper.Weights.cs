namespace GameEngine.SceneNS;

// Raises the weights of cells.
public sealed partial class GridServerDataHelper
{
    /// <summary>Raises the weights around a cell within a single state.</summary>
    /// <param name="filter_add">Whether only the largest weight counts where such ranges overlap. Otherwise, the weights add up.</param>
    internal static void ChangeRangeWeight(
        StateGenerateInfo sgi, int r, int c, int min_range, int max_range, int fix_weight, bool filter_add)
    {
        var cells = sgi.weight_info_dic;
        foreach (var offset in RangeSteps.From(c, min_range, max_range))
        {
            var index = cells.PlaceOf(r + offset.x, c + offset.y);
            if (index >= 0)
                cells.Raise(index, fix_weight, filter_add);
        }
    }

    /// <summary>Raises the weights around a cell in all states.</summary>
    internal void ChangeRangeWeightEx(int r, int c, int min_range, int max_range, int fix_weight, bool filter_add)
    {
        foreach (var offset in RangeSteps.From(c, min_range, max_range))
        {
            if (FindState(r + offset.x, c + offset.y)?.weight_info_dic is not { } cells)
                continue;

            var index = cells.PlaceOf(r + offset.x, c + offset.y);
            if (index >= 0)
                cells.Raise(index, fix_weight, filter_add);
        }
    }

    private void ChangeRangeWeightEx(int rc_index, int min_range, int max_range, int fix_weight, bool filter_add)
    {
        GridSceneDefine.GetRC(rc_index, out var row, out var col);
        ChangeRangeWeightEx(row, col, min_range, max_range, fix_weight, filter_add);
    }

    /// <summary>Whether a cell is at the edge of its state or of the map.</summary>
    internal bool IsFilterRC(int r, int c, int comp_state)
    {
        foreach (var near in HexNeighbors.GetDistRC(r, c, 1))
        {
            // Cells outside the map have state 0, which also counts as another state.
            Map.GetSubStateByRC(near.x, near.y, out var state, out _);
            if (state != comp_state)
                return true;
        }

        return false;
    }

    /// <summary>Returns the generated data of a cell's state; null for state 0.</summary>
    private StateGenerateInfo? FindState(int row, int col)
    {
        Map.GetSubStateByRC(row, col, out var state, out _);
        return state == 0 ? null : _states.GetValueOrDefault(state);
    }
}
