using System.Text;
using GameEngine.Utils;

namespace GameEngine.GameData;

/// <summary>
/// The frame of every binary data file: a head that names its kind, a version, and the body of that kind.
/// </summary>
public static class DataFile
{
    private const int LoggedHeadLength = 40;

    /// <summary>Reads the body. False, after one error line, when the file is damaged or of another kind.</summary>
    /// <param name="path">For the error line.</param>
    /// <param name="readBody">Gets the file's version, unchecked.</param>
    public static bool Read(string path, byte[] content, string head, Action<DataReader, int> readBody)
    {
        var found = "";
        try
        {
            var reader = new DataReader(content);
            found = reader.ReadString();
            if (found != head)
            {
                Report(path, found, "another head than " + head);
                return false;
            }

            readBody(reader, reader.ReadInt32());
            if (reader.Left > 0)
                Report(path, found, $"{reader.Left} bytes are left over");
            return true;
        }
        catch (InvalidDataException error)
        {
            Report(path, found, error.Message);
            return false;
        }
    }

    public static byte[] Write(string head, int version, Action<BinaryWriter> writeBody)
    {
        using var stream = new MemoryStream();
        using var writer = new BinaryWriter(stream, new UTF8Encoding(false));
        writer.Write(head);
        writer.Write(version);
        writeBody(writer);
        return stream.ToArray();
    }

    private static void Report(string path, string head, string reason)
    {
        // A damaged head can be any bytes.
        var shown = new string([.. head.Take(LoggedHeadLength).Select(static letter => char.IsControl(letter) ? '?' : letter)]);
        GameLogger.Error("读取出错啦: {0}, head \"{1}\", {2}", path, shown, reason);
    }
}
