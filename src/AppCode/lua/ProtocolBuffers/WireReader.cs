using System.Buffers.Binary;

namespace LuaInterface.ProtocolBuffers;

/// <summary>Reads the values of a message from its bytes. Bytes that end too early throw.</summary>
internal ref struct WireReader(ReadOnlySpan<byte> bytes)
{
    private const int LongestVarint = 10;

    private readonly ReadOnlySpan<byte> _bytes = bytes;
    private int _place;

    public readonly bool IsAtEnd => _place >= _bytes.Length;

    public (int Number, WireType Wire) Tag()
    {
        var tag = Varint();
        if (tag >> 3 is 0 or > int.MaxValue)
            throw new SchemaException($"byte {_place}: no valid field number");
        return ((int)(tag >> 3), (WireType)(tag & 7));
    }

    public ulong Varint()
    {
        ulong value = 0;
        for (var i = 0; i < LongestVarint; i++)
        {
            var next = Take(1)[0];
            value |= (ulong)(next & 0x7F) << (7 * i);
            if (next < 0x80)
                return value;
        }

        throw new SchemaException($"byte {_place}: a number is longer than ten bytes");
    }

    public uint FourBytes() => BinaryPrimitives.ReadUInt32LittleEndian(Take(4));

    public ulong EightBytes() => BinaryPrimitives.ReadUInt64LittleEndian(Take(8));

    public ReadOnlySpan<byte> Part()
    {
        var length = Varint();
        return Take(length <= int.MaxValue ? (int)length : int.MaxValue);
    }

    /// <summary>Passes over the value of an unknown field.</summary>
    public void Skip(int number, WireType wire)
    {
        switch (wire)
        {
            case WireType.Varint:
                Varint();
                break;
            case WireType.EightBytes:
                Take(8);
                break;
            case WireType.Length:
                Part();
                break;
            case WireType.FourBytes:
                Take(4);
                break;
            case WireType.StartGroup:
                SkipGroup(number);
                break;
            default:
                throw new SchemaException($"byte {_place}: field {number} has no valid kind of value");
        }
    }

    private void SkipGroup(int number)
    {
        // Only the end of the same group ends it; counting the open ones needs no deep calls.
        var open = new Stack<int>([number]);
        while (open.Count > 0)
        {
            var (inner, wire) = Tag();
            if (wire == WireType.StartGroup)
                open.Push(inner);
            else if (wire != WireType.EndGroup)
                Skip(inner, wire);
            else if (open.Pop() != inner)
                throw new SchemaException($"byte {_place}: a group ends with another one's number");
        }
    }

    private ReadOnlySpan<byte> Take(int length)
    {
        if (length > _bytes.Length - _place)
            throw new SchemaException($"the message ends inside a value at byte {_place} of {_bytes.Length}");

        var part = _bytes.Slice(_place, length);
        _place += length;
        return part;
    }
}
