using System.Runtime.InteropServices;
using System.Xml;
using GameEngine.Utils;

namespace GameEngine.SceneNS;

/// <summary>A city on the map and its territory. Its layout comes from a template or is defined here.</summary>
public sealed class GridNpcCityData : GatedArea
{
    private const int TemplateIdOffset = 300;
    private const int GateCount = 4;

    private static readonly Vector3i[] s_initialTerritoryOffsets =
        [new(0, 0, 0), new(0, -1, 1), new(1, -1, 0), new(1, 0, -1), new(0, 1, -1), new(-1, 1, 0), new(-1, 0, 1)];

    public int cfg_id;

    public bool use_template;

    /// <summary>The template's ID minus 300.</summary>
    public int template_id = 1;

    /// <summary>The two models of a city without a template, and the cells that they are on.</summary>
    public byte prefab_id1;
    public byte prefab_id2;
    public int prefab_rc1;
    public int prefab_rc2;

    /// <summary>The body of water that a port is connected to; 0 for all other cities.</summary>
    public int link_water_area;

    public int g_city_type { get; set; }

    internal GridTemplateData? Template => GridTemplateDataMgr.instance.GetData(template_id + TemplateIdOffset);

    /// <summary>Copies the gates from the template, if it has any.</summary>
    public void RegenSplit()
    {
        if (use_template)
            TryCopyGates(Template);
    }

    /// <summary>Moves the city, including its gates and territory.</summary>
    public void ChangeRCIndex(int change_rc)
    {
        var offset = HexCoordinates.IndexToHex(change_rc) - HexCoordinates.IndexToHex(rc_index);
        for (var i = 0; i < split_centers?.Length; i++)
        {
            if (split_centers[i] != 0)
                split_centers[i] = OffsetCell(split_centers[i], offset);
        }

        foreach (var cells in split_owns_array ?? [])
        {
            foreach (ref var cell in CollectionsMarshal.AsSpan(cells))
                cell = OffsetCell(cell, offset);
        }

        DoSort();
        rc_index = change_rc;
    }

    /// <summary>
    /// Adds an offset to all RC indices of the city. Models on cell 0 aren't moved, because 0 means that there is no model. A gate without
    /// a center gets its first cell as the center.
    /// </summary>
    internal void ShiftRcIndices(int offset)
    {
        rc_index += offset;
        prefab_rc1 = prefab_rc1 == 0 ? 0 : prefab_rc1 + offset;
        prefab_rc2 = prefab_rc2 == 0 ? 0 : prefab_rc2 + offset;
        for (var gate = 0; gate < split_owns_array?.Length; gate++)
        {
            foreach (ref var cell in CollectionsMarshal.AsSpan(split_owns_array[gate]))
                cell += offset;
            ref var center = ref split_centers![gate];
            center = center == 0 ? split_owns_array[gate].FirstOrDefault() : center + offset;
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

    /// <summary>Doesn't write the gates of a city with a template, because they come from the template.</summary>
    public void writeToXML(XmlElement element)
    {
        XMLUtils.setNodeAttributeInt(element, "cfg_id", cfg_id);
        XMLUtils.setNodeAttributeInt(element, "rc_index", rc_index);
        XMLUtils.setNodeAttributeInt(element, "link_water_area", link_water_area);
        XMLUtils.setNodeAttributeBool(element, "use_template", use_template);
        if (use_template)
        {
            XMLUtils.setNodeAttributeInt(element, "template_id", template_id);
            return;
        }

        XMLUtils.setNodeAttributeByte(element, "prefab_id1", prefab_id1);
        XMLUtils.setNodeAttributeByte(element, "prefab_id2", ToStoredPrefabId(prefab_id2));
        XMLUtils.setNodeAttributeInt(element, "prefab_rc1", prefab_rc1);
        XMLUtils.setNodeAttributeInt(element, "prefab_rc2", prefab_rc2);
        XMLUtils.setNodeAttributeInt(element, "split_cnt", split_owns_array?.Length ?? 0);
        for (var i = 0; i < split_owns_array?.Length; i++)
            XMLUtils.setNodeAttributeIntList(element, $"manor_array_{i}", [.. split_owns_array[i]]);
    }

    /// <summary>
    /// Returns a city's initial territory: its center and the neighboring cells. Also used if a file contains no territory.
    /// </summary>
    internal static List<int> CreateInitialTerritory(int center) =>
        [.. s_initialTerritoryOffsets.Select(offset => OffsetCell(center, offset))];

    internal static GridNpcCityData CreateByXml(XmlElement element)
    {
        var read = new GridNpcCityData
        {
            cfg_id = XMLUtils.getNodeAttributeInt(element, "cfg_id", 0),
            rc_index = XMLUtils.getNodeAttributeInt(element, "rc_index", 0),
            link_water_area = XMLUtils.getNodeAttributeInt(element, "link_water_area", 0),
            use_template = XMLUtils.getNodeAttributeBool(element, "use_template", false),
        };
        if (read.use_template)
        {
            read.template_id = XMLUtils.getNodeAttributeInt(element, "template_id", 0);
            read.RegenSplit();
            return read;
        }

        read.prefab_id1 = XMLUtils.getNodeAttributeByte(element, "prefab_id1", 1);
        read.prefab_id2 = ToStoredPrefabId(XMLUtils.getNodeAttributeByte(element, "prefab_id2", 1));
        read.prefab_rc1 = XMLUtils.getNodeAttributeInt(element, "prefab_rc1", 0);
        read.prefab_rc2 = XMLUtils.getNodeAttributeInt(element, "prefab_rc2", 0);
        read.ReadGates(element);
        return read;
    }

    private static int OffsetCell(int cell, Vector3i offset) => HexCoordinates.HexToRCIndex(HexCoordinates.IndexToHex(cell) + offset);

    /// <summary>Files without gates contain at most one list of cells, which is assigned to the first gate.</summary>
    private void ReadGates(XmlElement element)
    {
        var count = XMLUtils.getNodeAttributeInt(element, "split_cnt", 0);
        split_owns_array = [.. Enumerable.Range(0, Math.Max(count, GateCount)).Select(i => i < count ? ReadCells(element, $"manor_array_{i}") : [])];
        if (count == 0)
            split_owns_array[0] = ReadCells(element, "manor_array") is { Count: > 0 } cells ? cells : CreateInitialTerritory(rc_index);
        split_centers = [.. split_owns_array.Select(static cells => cells.FirstOrDefault())];
    }

    /// <summary>New cities have 0 as their second model, but files contain 1 instead.</summary>
    private static byte ToStoredPrefabId(byte prefabId) => Math.Max(prefabId, (byte)1);

    private static List<int> ReadCells(XmlElement element, string attributeName) =>
        [.. XMLUtils.getNodeAttributeIntList(element, attributeName) ?? []];
}
