using System.Buffers.Binary;
using System.Runtime.CompilerServices;
using System.Text;

namespace GameEngine.GameData;

/// <summary>
/// Reads a little-endian binary data file. Throws an <see cref="InvalidDataException"/> if the file ends too early, and checks item counts
/// against its length so that damaged files can't cause huge allocations.
/// </summary>
public sealed class DataReader(byte[] bytes)
{
    private readonly byte[] _bytes = bytes;
    private int _position;

    public int Remaining => _bytes.Length - _position;

    public byte ReadByte() => Take(1)[0];

    public bool ReadBoolean() => ReadByte() != 0;

    public short ReadInt16() => BinaryPrimitives.ReadInt16LittleEndian(Take(2));

    public int ReadInt32() => BinaryPrimitives.ReadInt32LittleEndian(Take(4));

    public float ReadSingle() => BinaryPrimitives.ReadSingleLittleEndian(Take(4));

    public Vector3 ReadVector3() => new(ReadSingle(), ReadSingle(), ReadSingle());

    public Vector4 ReadVector4() => new(ReadSingle(), ReadSingle(), ReadSingle(), ReadSingle());

    /// <summary>Reads a UTF-8 string. Its length in bytes comes first, encoded with 7 bits per byte.</summary>
    public string ReadString()
    {
        var length = 0u;
        for (var shift = 0; ; shift += 7)
        {
            var next = ReadByte();
            length |= (uint)(next & 0x7F) << shift;
            if (next < 0x80)
                break;
            if (shift == 28)
                throw new InvalidDataException("the length of a string is invalid");
        }

        return Encoding.UTF8.GetString(ReadBytes((int)length));
    }

    /// <summary>Returns the next bytes without copying them.</summary>
    public ReadOnlySpan<byte> ReadBytes(int count) => Take(count);

    /// <summary>Reads the number of items that follow. Throws if the file is too short for them.</summary>
    /// <param name="minItemSize">The minimum size of an item in bytes.</param>
    public int ReadCount(int minItemSize)
    {
        var count = ReadInt32();
        if (count < 0 || count > Remaining / minItemSize)
            throw new InvalidDataException($"the number of items is invalid: {count}");
        return count;
    }

    /// <summary>Reads a list that starts with the number of its items.</summary>
    /// <param name="minItemSize">The minimum size of an item in bytes.</param>
    public List<T> ReadList<T>(int minItemSize, Func<DataReader, T> readItem)
    {
        var count = ReadCount(minItemSize);
        var items = new List<T>(count);
        for (var i = 0; i < count; i++)
            items.Add(readItem(this));
        return items;
    }

    [MethodImpl(MethodImplOptions.AggressiveInlining)]
    private ReadOnlySpan<byte> Take(int count)
    {
        var start = _position;
        if ((uint)count > (uint)(_bytes.Length - start))
            ThrowEndOfData(count);
        _position = start + count;
        return _bytes.AsSpan(start, count);
    }

    private void ThrowEndOfData(int count) =>
        throw new InvalidDataException($"can't read {count} bytes at offset {_position}, because the file has only {_bytes.Length} bytes");
}
