using System.Xml;
using GameEngine.GameData;
using GameEngine.Utils;

namespace GameEngine.SceneNS;

// The editor's files of a map, in the same parts as the game's. Cells with equal content share an element that lists them.
// Reading fills the tables by single cells, too.
public sealed partial class GridSceneData
{
    private const string EntryName = "DataInfo";
    private const string CellsName = "编号段";

    /// <param name="data_node">The file's root.</param>
    /// <param name="data_type">0 for the part that is seen, 1 for the states and cities, 2 for resource points and buildings.</param>
    public void readFromXML(XmlElement data_node, int data_type)
    {
        switch (data_type)
        {
            case 0:
                ReadRenderXml(data_node);
                break;
            case 1:
                ReadLogicXml(data_node);
                break;
            case 2:
                ReadResourcesXml(data_node);
                break;
        }
    }

    /// <summary>Gives each square and cell its own value first, and their blocks new defaults.</summary>
    /// <param name="new_ver_time">Whether the resource points get the present time as their version.</param>
    public void writeToXML(XmlElement data_node, int data_type, bool new_ver_time)
    {
        switch (data_type)
        {
            case 0:
                WriteRenderXml(data_node);
                break;
            case 1:
                WriteLogicXml(data_node);
                break;
            case 2:
                WriteResourcesXml(data_node, new_ver_time);
                break;
        }
    }

    private static byte[] ReadDefaults(XmlElement data_node, string name, int blocks) =>
        XMLUtils.getNodeAttributeByteList(data_node, name, blocks * blocks) ?? new byte[blocks * blocks];

    private static int[] ReadCells(XmlElement entry) => XMLUtils.getNodeAttributeIntList(entry, CellsName) ?? [];

    /// <summary>Writes an entry for each thing that cells share, in the order in which it was first met.</summary>
    private static void WriteGroups<T>(
        XmlElement section, Dictionary<T, List<int>> groups, Action<XmlElement, T> writeShared, string name = EntryName)
        where T : notnull
    {
        foreach (var (shared, cells) in groups)
        {
            var entry = section.AddChild(name);
            writeShared(entry, shared);
            XMLUtils.setNodeAttributeIntList(entry, CellsName, [.. cells]);
        }
    }
}
