using System.Text;

/// <summary>
/// Lets scripts write records, little-endian and one after another: 4-byte numbers, texts and buffers with their length
/// in front. Errors reach the script.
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
