using System.Text;

/// <summary>
/// Lets scripts write records, little-endian and one after another: 4-byte numbers, texts and buffers with their length
/// in front. Errors reach the script.
/// </summary>
[LuaVisible]
public sealed class FileWriter(string filepath)
{
    private readonly BinaryWriter bw = new(new FileStream(filepath, FileMode.Create, FileAccess.Write), new UTF8Encoding(false));

    public static void SaveFile(string filepath, LuaByteBuffer buffer) => File.WriteAllBytes(filepath, buffer.Span);

    public void WriteInt(int value) => bw.Write(value);

    public void WriteString(string value) => bw.Write(value);

    public void WriteBuffer(LuaByteBuffer buffer)
    {
        bw.Write(buffer.length);
        bw.Write(buffer.Span);
    }

    public void Close() => bw.Dispose();
}
