/*
 * Reads protobuf wire data from front to back, directly from the given span. A caller reads a tag,
 * then calls the method that fits its wire type, or SkipValue for an unknown field, until IsAtEnd.
 * Every read goes through ReadBytes, which alone checks the remaining length and moves the
 * position. As this is a struct, a copy advances separately from the one it was copied from.
 */
using System.Buffers.Binary;

namespace LuaInterface.ProtocolBuffers;

/// <summary>Decodes the values of a message. Throws if the data ends too early.</summary>
internal ref struct WireReader(ReadOnlySpan<byte> bytes)
{
    private const int MaxVarintSize = 10;

    private readonly ReadOnlySpan<byte> _bytes = bytes;
    private int _position;

    public readonly bool IsAtEnd => _position >= _bytes.Length;

    /// <summary>
    /// The low three bits hold the wire type and the rest the field number: 26 is 3 * 8 + 2, so
    /// field 3, length-delimited. Wire types 6 and 7 pass here and are rejected in SkipValue.
    /// </summary>
    public (int Number, WireType Wire) ReadTag()
    {
        var tag = ReadVarint();
        if (tag >> 3 is 0 or > int.MaxValue)
            throw new ProtocolBuffersException($"byte {_position}: invalid field number");
        return ((int)(tag >> 3), (WireType)(tag & 7));
    }

    /// <summary>
    /// Each byte adds seven bits, lowest first, and a set high bit announces another byte: AC 02
    /// gives 44 + (2 &lt;&lt; 7) = 300. The tenth byte is shifted by 63, so only its lowest bit
    /// counts.
    /// </summary>
    public ulong ReadVarint()
    {
        ulong value = 0;
        for (var i = 0; i < MaxVarintSize; i++)
        {
            var next = ReadBytes(1)[0];
            value |= (ulong)(next & 0x7F) << (7 * i);
            if (next < 0x80)
                return value;
        }

        throw new ProtocolBuffersException($"byte {_position}: a number is longer than ten bytes");
    }

    public uint ReadFixed32() => BinaryPrimitives.ReadUInt32LittleEndian(ReadBytes(4));

    public ulong ReadFixed64() => BinaryPrimitives.ReadUInt64LittleEndian(ReadBytes(8));

    public ReadOnlySpan<byte> ReadLengthDelimited()
    {
        var length = ReadVarint();
        // A length above the int range would turn into a wrong number in the cast. The largest int
        // is passed instead, which exceeds what is left and makes ReadBytes throw.
        return ReadBytes(length <= int.MaxValue ? (int)length : int.MaxValue);
    }

    /// <summary>Skips the value of an unknown field.</summary>
    public void SkipValue(int fieldNumber, WireType wireType)
    {
        switch (wireType)
        {
            case WireType.Varint:
                ReadVarint();
                break;
            case WireType.Fixed64:
                ReadBytes(8);
                break;
            case WireType.LengthDelimited:
                ReadLengthDelimited();
                break;
            case WireType.Fixed32:
                ReadBytes(4);
                break;
            case WireType.StartGroup:
                SkipGroup(fieldNumber);
                break;
            default:
                throw new ProtocolBuffersException($"byte {_position}: field {fieldNumber} has an invalid wire type");
        }
    }

    /// <summary>
    /// Expects the start tag to be read already. If 5 opens inside 3, the stack grows to 3, 5, and
    /// the end tags have to come as 5, then 3. If one is missing, ReadTag throws at the end of the
    /// data.
    /// </summary>
    private void SkipGroup(int fieldNumber)
    {
        // Groups can be nested. Track them in a stack instead of using recursion, which could overflow the call stack.
        var open = new Stack<int>([fieldNumber]);
        while (open.Count > 0)
        {
            var (inner, wire) = ReadTag();
            if (wire == WireType.StartGroup)
                open.Push(inner);
            else if (wire != WireType.EndGroup)
                SkipValue(inner, wire);
            else if (open.Pop() != inner)
                throw new ProtocolBuffersException($"byte {_position}: a group ends with another group's number");
        }
    }

    private ReadOnlySpan<byte> ReadBytes(int length)
    {
        // Comparing with the remaining length avoids the overflow that position + length could
        // cause. The position stays unchanged on failure.
        if (length > _bytes.Length - _position)
            throw new ProtocolBuffersException($"the message ends inside a value at byte {_position} of {_bytes.Length}");

        var part = _bytes.Slice(_position, length);
        _position += length;
        return part;
    }
}
