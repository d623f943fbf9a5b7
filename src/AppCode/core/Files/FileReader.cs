using System.Text;

/// <summary>Lets scripts read records that <see cref="FileWriter"/> has written. Errors reach the script.</summary>
[LuaVisible]
public sealed class FileReader(TextAsset file)
{
    private readonly BinaryReader br = new(new MemoryStream(file.Bytes, writable: false), Encoding.UTF8);

    public static LuaByteBuffer ReadFile(string filepath) => new(File.ReadAllBytes(filepath));

    public string ReadString() => br.ReadString();

    public int ReadInt() => br.ReadInt32();

    public LuaByteBuffer ReadBuffer()
    {
        var length = br.ReadInt32();
        if (length < 0 || length > br.BaseStream.Length - br.BaseStream.Position)
            throw new EndOfStreamException($"The file ends before a buffer of {length} bytes.");
        return new LuaByteBuffer(br.ReadBytes(length));
    }

    public void Close() => br.Dispose();
}
