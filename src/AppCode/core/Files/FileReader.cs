using System.Text;

/// <summary>Lets scripts read files that <see cref="FileWriter"/> has written. Exceptions are passed on to the script.</summary>
[LuaVisible]
public sealed class FileReader(TextAsset file)
{
    private readonly BinaryReader _reader = new(new MemoryStream(file.Bytes, writable: false), Encoding.UTF8);

    public static LuaByteBuffer ReadFile(string filepath) => new(File.ReadAllBytes(filepath));

    public string ReadString() => _reader.ReadString();

    public int ReadInt() => _reader.ReadInt32();

    public LuaByteBuffer ReadBuffer()
    {
        var length = _reader.ReadInt32();
        if (length < 0 || length > _reader.BaseStream.Length - _reader.BaseStream.Position)
            throw new EndOfStreamException($"The file is too short for a buffer of {length} bytes.");
        return new LuaByteBuffer(_reader.ReadBytes(length));
    }

    public void Close() => _reader.Dispose();
}
