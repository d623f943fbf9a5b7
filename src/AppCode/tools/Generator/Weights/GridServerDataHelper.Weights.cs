namespace GameEngine.SceneNS;

// How cells become heavier.
public sealed partial class GridServerDataHelper
{
    /// <summary>Raises the weights around a cell within one state.</summary>
    /// <param name="filter_add">Whether of several such raises only the largest counts.</param>
    internal static void ChangeRangeWeight(
        StateGenerateInfo sgi, int r, int c, int min_range, int max_range, int fix_weight, bool filter_add)
    {
        var cells = sgi.weight_info_dic;
        foreach (var step in RangeSteps.From(c, min_range, max_range))
        {
            var place = cells.PlaceOf(r + step.x, c + step.y);
            if (place >= 0)
                cells.Raise(place, fix_weight, filter_add);
        }
    }

    /// <summary>The same in all states that the range touches.</summary>
    internal void ChangeRangeWeightEx(int r, int c, int min_range, int max_range, int fix_weight, bool filter_add)
    {
        foreach (var step in RangeSteps.From(c, min_range, max_range))
        {
            if (FindState(r + step.x, c + step.y)?.weight_info_dic is not { } cells)
                continue;

            var place = cells.PlaceOf(r + step.x, c + step.y);
            if (place >= 0)
                cells.Raise(place, fix_weight, filter_add);
        }
    }

    private void ChangeRangeWeightEx(int rc_index, int min_range, int max_range, int fix_weight, bool filter_add)
    {
        GridSceneDefine.GetRC(rc_index, out var row, out var col);
        ChangeRangeWeightEx(row, col, min_range, max_range, fix_weight, filter_add);
    }

    /// <summary>Whether a cell lies at the edge of its state or of the map.</summary>
    internal bool IsFilterRC(int r, int c, int comp_state)
    {
        foreach (var near in HexNeighbors.GetDistRC(r, c, 1))
        {
            // It is 0 outside the map, too.
            Map.GetSubStateByRC(near.x, near.y, out var state, out _);
            if (state != comp_state)
                return true;
        }

        return false;
    }

    /// <summary>The working data of the state in which a cell lies; none for state 0.</summary>
    private StateGenerateInfo? FindState(int row, int col)
    {
        Map.GetSubStateByRC(row, col, out var state, out _);
        return state == 0 ? null : _states.GetValueOrDefault(state);
    }
}
