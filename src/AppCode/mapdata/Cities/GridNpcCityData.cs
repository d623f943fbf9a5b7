using System.Runtime.InteropServices;

namespace GameEngine.SceneNS;

/// <summary>A city on the map and its territory. Its layout comes from a template or is defined here.</summary>
public sealed partial class GridNpcCityData : GatedPlace
{
    public int cfg_id;

    public bool use_template;

    /// <summary>The template's ID minus 300.</summary>
    public int template_id = 1;

    /// <summary>The two models of a city without a template, and the cells that they are on.</summary>
    public byte prefab_id1;
    public byte prefab_id2;
    public int prefab_rc1;
    public int prefab_rc2;

    public int link_water_area;

    private const int TemplateIdOffset = 300;

    public int g_city_type { get; set; }

    internal GridTemplateData? Template => GridTemplateDataMgr.instance.GetData(template_id + TemplateIdOffset);

    /// <summary>Copies the gates from the template, if it has any.</summary>
    public void RegenSplit()
    {
        if (use_template)
            TakeGates(Template);
    }

    /// <summary>Moves the city, including its gates and territory.</summary>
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

    /// <summary>
    /// Adds an offset to all RC indices of the city. Models on cell 0 aren't moved, because 0 means that there is no model. A gate without
    /// a center gets its first cell as the center.
    /// </summary>
    internal void Shift(int step)
    {
        rc_index += step;
        prefab_rc1 = prefab_rc1 == 0 ? 0 : prefab_rc1 + step;
        prefab_rc2 = prefab_rc2 == 0 ? 0 : prefab_rc2 + step;
        for (var gate = 0; gate < split_owns_array?.Length; gate++)
        {
            foreach (ref var cell in CollectionsMarshal.AsSpan(split_owns_array[gate]))
                cell += step;
            ref var center = ref split_centers![gate];
            center = center == 0 ? split_owns_array[gate].FirstOrDefault() : center + step;
        }
    }

    /// <summary>Returns the keys of all object blocks within the template's range; null if there is no template.</summary>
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

    /// <summary>Returns the cells of all gates as Lua code that creates a table; an empty string if there are no gates.</summary>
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
}
