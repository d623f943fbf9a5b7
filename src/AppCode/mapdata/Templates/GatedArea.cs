namespace GameEngine.SceneNS;

/// <summary>An area of the map that is divided among gates. Cells are RC indices.</summary>
public abstract class GatedArea
{
    /// <summary>The center cell.</summary>
    public int rc_index;

    /// <summary>The cells of each gate.</summary>
    public List<int>[]? split_owns_array;

    /// <summary>The center of each gate; 0 if it has none.</summary>
    public int[]? split_centers;

    private protected Vector2i CenterCell => GridSceneDefine.GetRC(rc_index);

    /// <summary>
    /// Sorts the cells of each gate, starting with its center. A gate without a center gets its first cell as the center.
    /// </summary>
    public void DoSort()
    {
        if (split_owns_array == null || split_centers == null)
            return;

        for (var i = 0; i < split_owns_array.Length; i++)
        {
            split_owns_array[i].Sort(SortFunc);
            if (split_centers[i] == 0 && split_owns_array[i].Count > 0)
                split_centers[i] = split_owns_array[i][0];
        }
    }

    /// <summary>Compares two cells. Centers of gates come before all other cells.</summary>
    public int SortFunc(int rc_index_a, int rc_index_b) => GetSortKey(rc_index_a).CompareTo(GetSortKey(rc_index_b));

    /// <summary>Copies the gates from a template. Returns false if there is no template or it has no gates.</summary>
    private protected bool TryCopyGates(GridTemplateData? template)
    {
        if (template?.logic_data is not { door_cnt: > 0 } logic)
            return false;

        split_centers = [.. logic.Gates.Select(gate => IndexOf(gate.GetMapCenter(CenterCell)))];
        split_owns_array = [.. logic.Gates.Select(gate => gate.GetMapCells(CenterCell).Select(IndexOf).ToList())];
        DoSort();
        return true;
    }

    private static int IndexOf(Vector2i cell) => GridSceneDefine.GetDataIDByRC(cell.x, cell.y);

    private int GetSortKey(int cell) => split_centers != null && split_centers.Contains(cell) ? cell - 10_000_000 : cell;
}
