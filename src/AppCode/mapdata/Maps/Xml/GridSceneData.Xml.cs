using System.Xml;
using GameEngine.GameData;
using GameEngine.Utils;

namespace GameEngine.SceneNS;

// The editor's XML map files, which have the same parts as the game's files. Cells with the same content share an element that lists their
// RC indices. Reading also fills the editor's tables by cell.
public sealed partial class GridSceneData
{
    private const string EntryName = "DataInfo";
    private const string CellsName = "编号段";

    /// <param name="data_node">The root element of the file.</param>
    /// <param name="data_type">0 for the visible part, 1 for states and cities, 2 for resource points and buildings.</param>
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

    /// <summary>Before writing, each square and cell gets its own value, and the defaults of all blocks are recalculated.</summary>
    /// <param name="new_ver_time">Whether to set the version of the resource points to the current time.</param>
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

    /// <summary>Writes an element for each group of cells with the same content, in the order of the dictionary.</summary>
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
