using System.Text;

/// <summary>
/// Lets scripts write binary files: little-endian 32-bit integers, and strings and buffers with length prefixes. Exceptions are passed on
/// to the script.
/// </summary>
[LuaVisible]
public sealed class FileWriter(string filepath)
{
    private readonly BinaryWriter _writer = new(new FileStream(filepath, FileMode.Create, FileAccess.Write), new UTF8Encoding(false));

    public static void SaveFile(string filepath, LuaByteBuffer buffer) => File.WriteAllBytes(filepath, buffer.Span);

    public void WriteInt(int value) => _writer.Write(value);

    public void WriteString(string value) => _writer.Write(value);

    public void WriteBuffer(LuaByteBuffer buffer)
    {
        _writer.Write(buffer.length);
        _writer.Write(buffer.Span);
    }

    public void Close() => _writer.Dispose();
}
