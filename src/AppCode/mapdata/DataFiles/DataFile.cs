using System.Text;
using GameEngine.Utils;
using Plugins.Utils;

namespace GameEngine.GameData;

/// <summary>The common format of binary data files: a header that identifies the type of data, a version, and the data itself.</summary>
public static class DataFile
{
    private const int MaxLoggedHeaderLength = 40;

    /// <summary>Reads a file. Logs an error and returns false if it is damaged or has a different header.</summary>
    /// <param name="path">Only used in the error message.</param>
    /// <param name="readBody">Reads the data. Receives the file's version, which isn't checked.</param>
    public static bool TryRead(string path, byte[] content, string expectedHeader, Action<DataReader, int> readBody)
    {
        var found = "";
        try
        {
            var reader = new DataReader(content);
            found = reader.ReadString();
            if (found != expectedHeader)
            {
                LogReadError(path, found, "the expected header is " + expectedHeader);
                return false;
            }

            readBody(reader, reader.ReadInt32());
            if (reader.Remaining > 0)
                LogReadError(path, found, $"{reader.Remaining} bytes at the end weren't read");
            return true;
        }
        catch (InvalidDataException error)
        {
            LogReadError(path, found, error.Message);
            return false;
        }
    }

    public static byte[] Write(string header, int version, Action<BinaryWriter> writeBody)
    {
        using var stream = new MemoryStream();
        using var writer = new BinaryWriter(stream, new UTF8Encoding(false));
        writer.Write(header);
        writer.Write(version);
        writeBody(writer);
        return stream.ToArray();
    }

    /// <summary>
    /// Writes a file and creates its folder if necessary. On failure, this logs an error, returns false and leaves the old file unchanged.
    /// Not even a power failure damages the file.
    /// </summary>
    internal static bool Save(string path, byte[] content) => FileUtils.CreateBinFile(path, content, flushToDisk: true);

    private static void LogReadError(string path, string header, string reason)
    {
        // The header of a damaged file can contain any characters.
        var printable = new string(
            [.. header.Take(MaxLoggedHeaderLength).Select(static character => char.IsControl(character) ? '?' : character)]);
        GameLogger.Error("读取出错啦: {0}, head \"{1}\", {2}", path, printable, reason);
    }
}
