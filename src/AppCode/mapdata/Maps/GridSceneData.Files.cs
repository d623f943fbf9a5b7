using System.Collections;
using GameEngine.GameData;

namespace GameEngine.SceneNS;

// The game's files of a map, which come in three parts. Each reader replaces the tables of its part.
public sealed partial class GridSceneData
{
    private const string FileHead = "GRIDSCENE_DATA";
    private const int FileVersion = 3;

    private const int WrittenSectionSize = 8;
    private const int WrittenIndexSize = 4;

    /// <summary>Reads a whole file. False, after one error line, when it is damaged or no map.</summary>
    /// <param name="data_type">0 for the part that is seen, 1 for the states and cities, 2 for the resource points.</param>
    /// <param name="path">For the error line.</param>
    public bool ReadFullData(int data_type, string path, byte[] content) =>
        DataFile.Read(path, content, FileHead, (reader, version) => readFile(data_type, reader, version));

    /// <summary>The content of a file.</summary>
    public byte[] WriteFullData(int data_type) => DataFile.Write(FileHead, FileVersion, writer => writeFile(data_type, writer));

    public void readFile(int data_type, DataReader reader, int version)
    {
        switch (data_type)
        {
            case 0:
                ReadRender(reader, version);
                break;
            case 1:
                ReadLogic(reader);
                break;
            case 2:
                ReadResources(reader, version);
                break;
        }
    }

    public void writeFile(int data_type, BinaryWriter writer)
    {
        switch (data_type)
        {
            case 0:
                WriteRender(writer);
                break;
            case 1:
                WriteLogic(writer);
                break;
            case 2:
                WriteResources(writer);
                break;
        }
    }

    /// <summary>Reads the default of each block; those that a short list leaves out are 0.</summary>
    private static byte[] ReadDefaults(DataReader reader, int blocks)
    {
        var read = reader.ReadBytes(reader.ReadCount(1));
        var defaults = new byte[blocks * blocks];
        read[..Math.Min(read.Length, defaults.Length)].CopyTo(defaults);
        return defaults;
    }

    private static void WriteDefaults(BinaryWriter writer, byte[] defaults)
    {
        writer.Write(defaults.Length);
        writer.Write(defaults);
    }

    /// <summary>Reads values of cells, grouped by object block.</summary>
    /// <param name="itemSize">Bytes that a value takes.</param>
    private static Dictionary<int, Dictionary<int, T>> ReadCells<T>(DataReader reader, int itemSize, Func<DataReader, T> readItem)
    {
        var blocks = new Dictionary<int, Dictionary<int, T>>();
        for (var left = reader.ReadCount(WrittenSectionSize); left > 0; left--)
        {
            var key = reader.ReadInt32();
            var count = reader.ReadCount(WrittenIndexSize + itemSize);
            var cells = new Dictionary<int, T>(count);
            for (var i = 0; i < count; i++)
            {
                var index = reader.ReadInt32();
                cells[index] = readItem(reader);
            }

            blocks[key] = cells;
        }

        return blocks;
    }

    private static void WriteCells<T>(BinaryWriter writer, Dictionary<int, Dictionary<int, T>> blocks, Action<BinaryWriter, T> writeItem) =>
        writer.WriteList(BlocksOf(blocks), (to, block) =>
        {
            to.Write(block.Key);
            to.WriteList(InOrder(block.Value), (_, cell) =>
            {
                to.Write(cell.Key);
                writeItem(to, cell.Value);
            });
        });

    /// <summary>Reads lists, each of one object block.</summary>
    /// <param name="itemSize">Bytes that an item takes.</param>
    private static Dictionary<int, List<T>> ReadLists<T>(DataReader reader, int itemSize, Func<DataReader, T> readItem)
    {
        var blocks = new Dictionary<int, List<T>>();
        for (var left = reader.ReadCount(WrittenSectionSize); left > 0; left--)
        {
            var key = reader.ReadInt32();
            blocks[key] = reader.ReadList(itemSize, readItem);
        }

        return blocks;
    }

    private static void WriteLists<T>(BinaryWriter writer, Dictionary<int, List<T>> blocks, Action<BinaryWriter, T> writeItem) =>
        writer.WriteList(BlocksOf(blocks), (to, block) =>
        {
            to.Write(block.Key);
            to.WriteList(block.Value, writeItem);
        });

    /// <summary>
    /// Blocks with content, in order: a map that was read from the editor's file must not differ from the one that was edited.
    /// </summary>
    private static KeyValuePair<int, T>[] BlocksOf<T>(Dictionary<int, T> table) where T : ICollection =>
        InOrder(table.Where(static block => block.Value.Count > 0));

    private static KeyValuePair<int, T>[] InOrder<T>(IEnumerable<KeyValuePair<int, T>> entries) =>
        [.. entries.OrderBy(static entry => entry.Key)];
}
