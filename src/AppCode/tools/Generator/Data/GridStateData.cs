using System.Xml;
using GameEngine.GameData;
using GameEngine.Utils;

namespace GameEngine.SceneNS;

/// <summary>The initial data of a server for one state. Cells are RC indices.</summary>
public sealed class GridStateData
{
    /// <summary>Width and height, in cells, of the square blocks in which files store a state's cells.</summary>
    public const int COMPRESS_RC_CNT = 50;

    private const int CellsPerBlock = COMPRESS_RC_CNT * COMPRESS_RC_CNT;

    public byte state_id;

    /// <summary>Null until the cells are set or loaded. Without cells, the state's content isn't saved.</summary>
    public int[]? rc_list;

    /// <summary>Resource points and buildings by RC index.</summary>
    public readonly Dictionary<int, GridBuildServerData> build_list = [];

    /// <summary>The players' starting positions by RC index.</summary>
    public readonly Dictionary<int, GridBuildServerData> player_list = [];

    /// <summary>Does nothing, like <see cref="readFile"/>, because states are only stored as XML.</summary>
    public void writeFile(BinaryWriter writer)
    {
    }

    public void readFile(DataReader reader, int version)
    {
    }

    public void readFromXML(XmlElement data_node)
    {
        state_id = XMLUtils.getNodeAttributeByte(data_node, "州编号", 0);
        rc_list = data_node["RC_INFO"] is { } blocks ? [.. blocks.Entries().SelectMany(ReadBlockCells)] : null;
        build_list.Clear();
        player_list.Clear();
        foreach (var group in data_node["BUILD_INFO"]?.Entries() ?? [])
            ReadRecordGroup(group);
    }

    /// <summary>
    /// Writes the cells in square blocks, and lists them individually only for incomplete blocks. Groups the other records by their common
    /// properties.
    /// </summary>
    /// <param name="xml">Unused.</param>
    public void writeToXML(XmlDocument? xml, XmlElement data_node)
    {
        XMLUtils.setNodeAttributeByte(data_node, "州编号", state_id);
        var blocks = data_node.AddChild("RC_INFO");
        if (rc_list == null)
        {
            GameConsole.Error($"州编号{state_id}没有格子!!!");
            return;
        }

        foreach (var block in rc_list.GroupBy(ToBlockPosition))
            WriteBlock(blocks.AddChild("DataInfo"), block.Key, [.. block]);

        var groups = data_node.AddChild("BUILD_INFO");
        var records = build_list.Concat(player_list).GroupBy(
            static record => (record.Value.build_type, record.Value.build_subtype, record.Value.build_level, record.Value.sub_state),
            static record => record.Key);
        foreach (var group in records)
            WriteRecordGroup(groups.AddChild("DataInfo"), group.Key, [.. group]);
    }

    private static (int Row, int Col) ToBlockPosition(int cell)
    {
        GridSceneDefine.GetRC(cell, out var row, out var col);
        return (row / COMPRESS_RC_CNT, col / COMPRESS_RC_CNT);
    }

    private static IEnumerable<int> ReadBlockCells(XmlElement block)
    {
        if (XMLUtils.getNodeAttributeInt(block, "full", 0) != 1)
            return XMLUtils.getNodeAttributeIntList(block, "rc_list") ?? [];

        var row = XMLUtils.getNodeAttributeInt(block, "r", 0) * COMPRESS_RC_CNT;
        var col = XMLUtils.getNodeAttributeInt(block, "c", 0) * COMPRESS_RC_CNT;
        return Enumerable.Range(0, CellsPerBlock)
            .Select(i => GridSceneDefine.GetDataIDByRC(row + i / COMPRESS_RC_CNT, col + i % COMPRESS_RC_CNT));
    }

    private static void WriteBlock(XmlElement node, (int Row, int Col) block, int[] cells)
    {
        var isFull = cells.Length == CellsPerBlock;
        XMLUtils.setNodeAttributeInt(node, "r", block.Row);
        XMLUtils.setNodeAttributeInt(node, "c", block.Col);
        XMLUtils.setNodeAttributeBool(node, "full", isFull);
        if (!isFull)
            XMLUtils.setNodeAttributeIntList(node, "rc_list", cells);
    }

    private void ReadRecordGroup(XmlElement group)
    {
        var record = new GridBuildServerData(
            0,
            state_id,
            (byte)XMLUtils.getNodeAttributeInt(group, "sub_state", 0),
            (byte)XMLUtils.getNodeAttributeInt(group, "b_type", 0),
            (byte)XMLUtils.getNodeAttributeInt(group, "b_stype", 0),
            (byte)XMLUtils.getNodeAttributeInt(group, "b_lv", 0));
        var records = record.build_type == GridBuildServerData.PlayerType ? player_list : build_list;
        foreach (var cell in XMLUtils.getNodeAttributeIntList(group, "rc_list") ?? [])
            records[cell] = record with { id = cell };
    }

    private static void WriteRecordGroup(
        XmlElement node, (byte Type, byte SubType, byte Level, byte SubState) sharedProperties, int[] cells)
    {
        XMLUtils.setNodeAttributeByte(node, "b_type", sharedProperties.Type);
        XMLUtils.setNodeAttributeByte(node, "b_stype", sharedProperties.SubType);
        XMLUtils.setNodeAttributeByte(node, "b_lv", sharedProperties.Level);
        XMLUtils.setNodeAttributeByte(node, "sub_state", sharedProperties.SubState);
        XMLUtils.setNodeAttributeInt(node, "rc_list_cnt", cells.Length);
        XMLUtils.setNodeAttributeIntList(node, "rc_list", cells);
    }
}
