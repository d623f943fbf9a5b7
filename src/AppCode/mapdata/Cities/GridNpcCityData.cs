using System.Runtime.InteropServices;

namespace GameEngine.SceneNS;

/// <summary>
/// A city of the map with its territory, which is divided among gates. Its shape comes from a template or is its own. Cells are
/// RC indices.
/// </summary>
public sealed class GridNpcCityData
{
    public int cfg_id;

    /// <summary>The centre.</summary>
    public int rc_index;

    public bool use_template;

    /// <summary>The template's id less 300.</summary>
    public int template_id = 1;

    /// <summary>The two models of a city without template, and their cells.</summary>
    public byte prefab_id1;
    public byte prefab_id2;
    public int prefab_rc1;
    public int prefab_rc2;

    /// <summary>The cells of each gate.</summary>
    public List<int>[]? split_owns_array;

    /// <summary>The centre of each gate; 0 for none.</summary>
    public int[]? split_centers;

    public int link_water_area;

    private const int TemplateIds = 300;

    private int city_type;

    public int g_city_type
    {
        get => city_type;
        set => city_type = value;
    }

    private GridTemplateData? Template => GridTemplateDataMgr.instance.GetData(template_id + TemplateIds);

    /// <summary>Takes the gates from the template; nothing happens when there is none or it has no gates.</summary>
    public void RegenSplit()
    {
        if (!use_template || Template?.logic_data is not { door_cnt: > 0 } logic)
            return;

        GridSceneDefine.GetRC(rc_index, out var row, out var col);
        var centre = HexCoordinates.RCToWorld(row, col);
        split_centers = new int[logic.door_cnt];
        split_owns_array = new List<int>[logic.door_cnt];
        for (var i = 0; i < logic.door_cnt; i++)
        {
            var gate = logic.door_sub_list[i];
            var shown = HexCoordinates.WorldToRC(centre.X + gate.centre_show_offset.X, centre.Z + gate.centre_show_offset.Z);
            split_centers[i] = GridSceneDefine.GetDataIDByRC(shown.x, shown.y);
            split_owns_array[i] = [.. gate.bound_set.Select(offset => HexCoordinates.HexAdd(new Vector2i(row, col), offset))
                .Select(static cell => GridSceneDefine.GetDataIDByRC(cell.x, cell.y))];
        }

        DoSort();
    }

    /// <summary>Puts each gate's centre first and the rest in order. A gate without centre gets its first cell.</summary>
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

    /// <summary>Compares two cells; the centres of gates come before all others.</summary>
    public int SortFunc(int rc_index_a, int rc_index_b) => OrderOf(rc_index_a).CompareTo(OrderOf(rc_index_b));

    /// <summary>Moves the city with its gates and territory.</summary>
    public void ChangeRCIndex(int change_rc)
    {
        var step = HexCoordinates.IndexToHex(change_rc) - HexCoordinates.IndexToHex(rc_index);
        for (var i = 0; i < split_centers?.Length; i++)
        {
            if (split_centers[i] != 0)
                split_centers[i] = Move(split_centers[i], step);
        }

        foreach (var cells in split_owns_array ?? [])
        {
            foreach (ref var cell in CollectionsMarshal.AsSpan(cells))
                cell = Move(cell, step);
        }

        DoSort();
        rc_index = change_rc;
    }

    /// <summary>The keys of the object blocks that the template's range touches; none without template.</summary>
    public int[]? CalcRangeObjRC()
    {
        if (template_id == 0 || Template is not { } template)
            return null;

        GridSceneDefine.GetRC(rc_index, out var row, out var col);
        var range = template.logic_data.editor_range;
        var keys = new List<int>();
        for (var r = (row - range) / GridSceneDefine.obj_update_rc; r <= (row + range) / GridSceneDefine.obj_update_rc; r++)
        {
            for (var c = (col - range) / GridSceneDefine.obj_update_rc; c <= (col + range) / GridSceneDefine.obj_update_rc; c++)
                keys.Add(GridSceneDefine.GetDataIDByRC(r, c));
        }

        return [.. keys];
    }

    /// <summary>The cells of the gates as the text of a script's table; empty when there are no gates.</summary>
    public string GetOwnsString()
    {
        if (use_template)
        {
            if (Template?.logic_data.door_cnt is not > 0)
                return "";
            RegenSplit();
        }

        return split_owns_array == null ? "" : $"{{{string.Join(',', split_owns_array.Select(static cells => $"{{{string.Join(',', cells)}}}"))}}}";
    }

    private static int Move(int cell, Vector3i step) => HexCoordinates.HexToRCIndex(HexCoordinates.IndexToHex(cell) + step);

    private int OrderOf(int cell) => split_centers != null && split_centers.Contains(cell) ? cell - 10_000_000 : cell;
}
