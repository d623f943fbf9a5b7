using System.Collections;
using GameEngine.GameData;

namespace GameEngine.SceneNS;

// The game's binary map files. A map consists of three parts, each with its own file. Reading a part replaces the tables that it contains.
public sealed partial class GridSceneData
{
    private const string FileHeader = "GRIDSCENE_DATA";
    private const int FileVersion = 3;

    /// <summary>Each section starts with its key and the number of its items.</summary>
    private const int MinSectionByteCount = 8;

    private const int RcIndexByteCount = 4;

    /// <summary>Reads a part. Logs an error and returns false if the file is damaged or not a map.</summary>
    /// <param name="part">0 for the visible part, 1 for states and cities, 2 for resource points.</param>
    /// <param name="path">Only used in the error message.</param>
    public bool ReadFullData(int part, string path, byte[] content) =>
        DataFile.TryRead(path, content, FileHeader, (reader, version) => readFile(part, reader, version));

    /// <summary>Returns the content of a part's file.</summary>
    public byte[] WriteFullData(int part) => DataFile.Write(FileHeader, FileVersion, writer => writeFile(part, writer));

    public void readFile(int data_type, DataReader reader, int version)
    {
        switch (data_type)
        {
            case GridSceneDataMgr.RenderPart:
                ReadRenderPart(reader, version);
                break;
            case GridSceneDataMgr.LogicPart:
                ReadLogicPart(reader);
                break;
            case GridSceneDataMgr.ResourcePart:
                ReadResourcePart(reader, version);
                break;
        }
    }

    public void writeFile(int data_type, BinaryWriter writer)
    {
        switch (data_type)
        {
            case GridSceneDataMgr.RenderPart:
                WriteRenderPart(writer);
                break;
            case GridSceneDataMgr.LogicPart:
                WriteLogicPart(writer);
                break;
            case GridSceneDataMgr.ResourcePart:
                WriteResourcePart(writer);
                break;
        }
    }

    /// <summary>Reads the default value of each block. Values that are missing at the end are 0.</summary>
    private static byte[] ReadBlockDefaults(DataReader reader, int blocksPerSide)
    {
        var read = reader.ReadBytes(reader.ReadCount(1));
        var defaults = new byte[blocksPerSide * blocksPerSide];
        read[..Math.Min(read.Length, defaults.Length)].CopyTo(defaults);
        return defaults;
    }

    private static void WriteBlockDefaults(BinaryWriter writer, byte[] defaults)
    {
        writer.Write(defaults.Length);
        writer.Write(defaults);
    }

    /// <summary>Reads cell values that are grouped by object block.</summary>
    /// <param name="itemSize">The size of a value in bytes.</param>
    private static Dictionary<int, Dictionary<int, T>> ReadCells<T>(DataReader reader, int itemSize, Func<DataReader, T> readItem)
    {
        var blocks = new Dictionary<int, Dictionary<int, T>>();
        for (var left = reader.ReadCount(MinSectionByteCount); left > 0; left--)
        {
            var key = reader.ReadInt32();
            var count = reader.ReadCount(RcIndexByteCount + itemSize);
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
        writer.WriteList(GetNonEmptyBlocks(blocks), (to, block) =>
        {
            to.Write(block.Key);
            to.WriteList(SortByKey(block.Value), (_, cell) =>
            {
                to.Write(cell.Key);
                writeItem(to, cell.Value);
            });
        });

    /// <summary>Reads a list for each object block.</summary>
    /// <param name="itemSize">The size of an item in bytes.</param>
    private static Dictionary<int, List<T>> ReadBlockLists<T>(DataReader reader, int itemSize, Func<DataReader, T> readItem)
    {
        var blocks = new Dictionary<int, List<T>>();
        for (var left = reader.ReadCount(MinSectionByteCount); left > 0; left--)
        {
            var key = reader.ReadInt32();
            blocks[key] = reader.ReadList(itemSize, readItem);
        }

        return blocks;
    }

    private static void WriteBlockLists<T>(BinaryWriter writer, Dictionary<int, List<T>> blocks, Action<BinaryWriter, T> writeItem) =>
        writer.WriteList(GetNonEmptyBlocks(blocks), (to, block) =>
        {
            to.Write(block.Key);
            to.WriteList(block.Value, writeItem);
        });

    /// <summary>
    /// Returns all blocks with content, sorted by key. This way, an edited map results in the same binary file before and after it is
    /// reloaded from its XML file.
    /// </summary>
    private static KeyValuePair<int, T>[] GetNonEmptyBlocks<T>(Dictionary<int, T> blocks) where T : ICollection =>
        SortByKey(blocks.Where(static block => block.Value.Count > 0));

    private static KeyValuePair<int, T>[] SortByKey<T>(IEnumerable<KeyValuePair<int, T>> entries) =>
        [.. entries.OrderBy(static entry => entry.Key)];
}
