using GameEngine.GameData;

namespace GameEngine.SceneNS;

// Reads and writes the part of a binary map file with the states of cells and the positions of cities.
public sealed partial class GridSceneData
{
    private void ReadLogic(DataReader reader)
    {
        rc_fullstate_default_arr = ReadDefaults(reader, LogicBlocks);
        fullstate_order_dic = [];
        for (var left = reader.ReadCount(2); left > 0; left--)
        {
            var state = reader.ReadByte();
            fullstate_order_dic[state] = reader.ReadByte();
        }

        reader.ReadInt32();     // total number of cells
        grid_fullstate_dic = new CellTable<byte>();
        for (var left = reader.ReadCount(5); left > 0; left--)
        {
            var state = reader.ReadByte();
            for (var cells = reader.ReadCount(WrittenIndexSize); cells > 0; cells--)
                grid_fullstate_dic[reader.ReadInt32()] = state;
        }

        ReadCities(reader);
    }

    private void WriteLogic(BinaryWriter writer)
    {
        WriteDefaults(writer, rc_fullstate_default_arr);
        writer.WriteList(fullstate_order_dic, static (to, order) =>
        {
            to.Write(order.Key);
            to.Write(order.Value);
        });

        var groups = GroupStates();
        writer.Write(groups.Values.Sum(static cells => cells.Count));
        writer.WriteList(groups, static (to, group) =>
        {
            to.Write(group.Key);
            WriteIndices(to, group.Value);
        });
        WriteCities(writer);
    }

    /// <summary>Groups the cells whose state differs from their block's default, by state.</summary>
    private Dictionary<byte, List<int>> GroupStates()
    {
        var groups = new Dictionary<byte, List<int>>();
        for (var row = 0; row < scene_size; row++)
        {
            for (var col = 0; col < scene_size; col++)
            {
                var state = GetFullStateByRC(row, col);
                if (state != GetDefaultFullState(row, col))
                    groups.GetOrMake(state).Add(GridSceneDefine.GetDataIDByRC(row, col));
            }
        }

        return groups;
    }

    private static void WriteIndices(BinaryWriter writer, List<int> indices) =>
        writer.WriteList(indices, static (to, index) => to.Write(index));

    /// <summary>Unlike in other lists, the city's ID comes before its cell.</summary>
    private void ReadCities(DataReader reader)
    {
        var cities = ReadLists(reader, 8, static from => (Id: from.ReadInt32(), Cell: from.ReadInt32()));
        grid_rc_npccity_dic = [];
        foreach (var (key, block) in cities)
        {
            var cells = new Dictionary<int, int>(block.Count);
            foreach (var (id, cell) in block)
                cells[cell] = id;
            grid_rc_npccity_dic.Add(key, cells);
        }
    }

    private void WriteCities(BinaryWriter writer) => writer.WriteList(BlocksOf(grid_rc_npccity_dic), static (to, block) =>
    {
        to.Write(block.Key);
        to.WriteList(InOrder(block.Value), static (to, city) =>
        {
            to.Write(city.Value);
            to.Write(city.Key);
        });
    });
}
