using System.Xml;
using GameEngine.Utils;

namespace GameEngine.SceneNS;

// The editor's XML format. It doesn't contain the gates of cities with a template, because they come from the template.
public sealed partial class GridNpcCityData
{
    private const int Gates = 4;

    private static readonly Vector3i[] s_firstLand =
        [new(0, 0, 0), new(0, -1, 1), new(1, -1, 0), new(1, 0, -1), new(0, 1, -1), new(-1, 1, 0), new(-1, 0, 1)];

    /// <summary>
    /// Returns a city's initial territory: its center and the neighboring cells. Also used if a file contains no territory.
    /// </summary>
    internal static List<int> FirstLandOf(int center) =>
        [.. s_firstLand.Select(step => HexCoordinates.HexToRCIndex(HexCoordinates.IndexToHex(center) + step))];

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
        read.prefab_id2 = SecondModel(XMLUtils.getNodeAttributeByte(element, "prefab_id2", 1));
        read.prefab_rc1 = XMLUtils.getNodeAttributeInt(element, "prefab_rc1", 0);
        read.prefab_rc2 = XMLUtils.getNodeAttributeInt(element, "prefab_rc2", 0);
        read.ReadGates(element);
        return read;
    }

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
        XMLUtils.setNodeAttributeByte(element, "prefab_id2", SecondModel(prefab_id2));
        XMLUtils.setNodeAttributeInt(element, "prefab_rc1", prefab_rc1);
        XMLUtils.setNodeAttributeInt(element, "prefab_rc2", prefab_rc2);
        XMLUtils.setNodeAttributeInt(element, "split_cnt", split_owns_array?.Length ?? 0);
        for (var i = 0; i < split_owns_array?.Length; i++)
            XMLUtils.setNodeAttributeIntList(element, $"manor_array_{i}", [.. split_owns_array[i]]);
    }

    /// <summary>Files without gates contain at most one list of cells, which is assigned to the first gate.</summary>
    private void ReadGates(XmlElement element)
    {
        var count = XMLUtils.getNodeAttributeInt(element, "split_cnt", 0);
        split_owns_array = [.. Enumerable.Range(0, Math.Max(count, Gates)).Select(i => i < count ? ReadCells(element, $"manor_array_{i}") : [])];
        if (count == 0)
            split_owns_array[0] = ReadCells(element, "manor_array") is { Count: > 0 } cells ? cells : FirstLandOf(rc_index);
        split_centers = [.. split_owns_array.Select(static cells => cells.FirstOrDefault())];
    }

    /// <summary>New cities have 0 as their second model, but files contain 1 instead.</summary>
    private static byte SecondModel(byte prefab) => Math.Max(prefab, (byte)1);

    private static List<int> ReadCells(XmlElement element, string name) => [.. XMLUtils.getNodeAttributeIntList(element, name) ?? []];
}
