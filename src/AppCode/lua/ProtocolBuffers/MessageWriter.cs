/*
 * Walks the fields of the message type, not the keys of the table, so keys that the schema doesn't
 * know are ignored and fields are written in the order of the schema. Write fetches each value,
 * WriteField chooses between a single value, a list and a map, and WriteValueCore encodes it,
 * calling Write again for nested messages. All of them append to the same WireWriter. Stack
 * indexes are passed down and must be absolute, because values are pushed above them on the way.
 */
using LuaInterface.Binding;
using LuaInterface.Native;

namespace LuaInterface.ProtocolBuffers;

/// <summary>Encodes a Lua table as a message. Missing fields are omitted.</summary>
internal static class MessageWriter
{
    /// <summary>
    /// Also ends the recursion for a table that contains itself, which would otherwise never stop.
    /// </summary>
    private const int MaxNestingDepth = 100;

    public static void Write(nint L, int tableIndex, MessageType type, WireWriter writer, int depth = 0)
    {
        if (Lua.Type(L, tableIndex) != LuaValueType.Table)
            throw new ProtocolBuffersException($"{type.FullName}: a table expected, got {LuaRead.DescribeType(L, tableIndex)}");
        if (depth > MaxNestingDepth || Lua.CheckStack(L, 10) == 0)
            throw new ProtocolBuffersException($"{type.FullName} is nested too deeply");

        var top = Lua.GetTop(L);
        foreach (var field in type.Fields)
        {
            LuaPush.Text(L, field.Utf8Name);
            // A raw read doesn't see the defaults that MessageReader provides through a metatable.
            // A decoded message can thus be encoded again without its missing fields turning into
            // explicit values.
            Lua.RawGet(L, tableIndex);
            if (Lua.Type(L, top + 1) != LuaValueType.Nil)
                WriteField(L, top + 1, field, writer, depth);
            // Removes whatever the field left on the stack, so the next value is at top + 1 again.
            Lua.SetTop(L, top);
        }
    }

    private static void WriteField(nint L, int valueIndex, MessageField field, WireWriter writer, int depth)
    {
        if (!field.IsRepeated)
        {
            // A single value is written even if it is zero or empty; only nil leaves it out.
            writer.WriteTag(field.Number, field.WireType);
            WriteValue(L, valueIndex, field, writer, depth);
            return;
        }

        if (Lua.Type(L, valueIndex) != LuaValueType.Table)
            throw CreateTypeError(L, valueIndex, field, "table");
        if (field.IsMap)
            WriteMap(L, valueIndex, field, writer, depth);
        else
            WriteList(L, valueIndex, field, writer, depth);
    }

    private static void WriteList(nint L, int listIndex, MessageField field, WireWriter writer, int depth)
    {
        // The length operator decides how much is written, so a list should have no gaps. An entry
        // that is nil fails in most kinds with a type error.
        var count = (int)Lua.GetObjectLength(L, listIndex);
        // Writes nothing at all for an empty list. MessageReader creates the empty list again when
        // decoding.
        if (count == 0)
            return;

        // Strings and messages need a length of their own, so each gets its own tag even if the
        // field is marked as packed. A packed list of 1, 2 and 3 has one tag in front of the bytes
        // 01 02 03.
        var isPacked = field.IsPacked && field.WireType != WireType.LengthDelimited;
        if (isPacked)
            writer.WriteTag(field.Number, WireType.LengthDelimited);
        var start = writer.BeginLengthDelimited();
        for (var i = 1; i <= count; i++)
        {
            if (!isPacked)
                writer.WriteTag(field.Number, field.WireType);
            Lua.RawGetI(L, listIndex, i);
            WriteValue(L, Lua.GetTop(L), field, writer, depth);
            Lua.Pop(L, 1);
        }

        if (isPacked)
            writer.EndLengthDelimited(start);
    }

    /// <summary>
    /// Writes each pair as a nested message with the key as field 1 and the value as field 2. Both
    /// are written even if they are zero. Lua doesn't define the order of the pairs, so equal maps
    /// may give different bytes.
    /// </summary>
    private static void WriteMap(nint L, int mapIndex, MessageField field, WireWriter writer, int depth)
    {
        var key = field.Message!.FindField(1)!;
        var value = field.Message.FindField(2)!;
        var top = Lua.GetTop(L);
        // Nil makes Next start with the first pair. Each call takes the previous key from the
        // stack and pushes the next key at top + 1 and its value at top + 2.
        Lua.PushNil(L);
        while (Lua.Next(L, mapIndex) != 0)
        {
            writer.WriteTag(field.Number, WireType.LengthDelimited);
            var start = writer.BeginLengthDelimited();
            writer.WriteTag(1, key.WireType);
            WriteValue(L, top + 1, key, writer, depth);
            writer.WriteTag(2, value.WireType);
            WriteValue(L, top + 2, value, writer, depth);
            writer.EndLengthDelimited(start);
            // Drops the value but keeps the key, which Next needs to find the following pair.
            Lua.SetTop(L, top + 1);
        }
    }

    /// <summary>
    /// Adds the field's name to errors from reading Lua values. A ProtocolBuffersException from a
    /// nested message passes unchanged, so the message names the innermost field that failed.
    /// </summary>
    private static void WriteValue(nint L, int index, MessageField field, WireWriter writer, int depth)
    {
        try
        {
            WriteValueCore(L, index, field, writer, depth);
        }
        catch (LuaArgumentException)
        {
            throw CreateTypeError(L, index, field, field.Kind.ToString().ToLowerInvariant());
        }
    }

    private static void WriteValueCore(nint L, int index, MessageField field, WireWriter writer, int depth)
    {
        switch (field.Kind)
        {
            case FieldKind.Message:
                var start = writer.BeginLengthDelimited();
                // An unresolved type throws here, before anything of the nested table is read.
                Write(L, index, MessageReader.GetMessageType(field), writer, depth + 1);
                writer.EndLengthDelimited(start);
                break;
            case FieldKind.String or FieldKind.Bytes:
                writer.WriteLengthDelimited(LuaRead.Bytes(L, index) ?? throw LuaRead.CreateTypeError(L, index, "text"));
                break;
            case FieldKind.Bool:
                writer.WriteVarint(LuaRead.Boolean(L, index) ? 1u : 0u);
                break;
            // Scripts may give an enum by name or by number. Every Lua string counts as a name,
            // even "3"; numbers go on to WriteNumber and aren't checked against the enum.
            case FieldKind.Enum when Lua.Type(L, index) == LuaValueType.String:
                writer.WriteVarint((ulong)GetEnumValue(field, LuaRead.Text(L, index)!));
                break;
            default:
                WriteNumber(L, index, field.Kind, writer);
                break;
        }
    }

    private static void WriteNumber(nint L, int index, FieldKind kind, WireWriter writer)
    {
        switch (kind)
        {
            case FieldKind.Double:
                writer.WriteFixed64(BitConverter.DoubleToUInt64Bits(LuaRead.Number(L, index)));
                break;
            case FieldKind.Float:
                writer.WriteFixed32(BitConverter.SingleToUInt32Bits(LuaRead.Single(L, index)));
                break;
            case FieldKind.UInt64:
                writer.WriteVarint(LuaRead.UInt64(L, index));
                break;
            case FieldKind.Fixed64:
                writer.WriteFixed64(LuaRead.UInt64(L, index));
                break;
            case FieldKind.SFixed64:
                writer.WriteFixed64((ulong)LuaRead.Int64(L, index));
                break;
            case FieldKind.Fixed32 or FieldKind.SFixed32:
                // One cast serves both kinds, as it keeps the low 32 bits: -1 becomes 0xFFFFFFFF,
                // which the reader turns back into -1 for SFixed32.
                writer.WriteFixed32((uint)LuaRead.Int64(L, index));
                break;
            case FieldKind.SInt32 or FieldKind.SInt64:
                var value = LuaRead.Int64(L, index);
                // Maps numbers of small magnitude to small varints: 2 gives 4 ^ 0 = 4, and -2
                // gives -4 ^ -1 = 3. The shift by 63 yields 0 or -1 depending on the sign.
                // DecodeZigZag in MessageReader is the inverse.
                writer.WriteVarint((ulong)((value << 1) ^ (value >> 63)));
                break;
            case FieldKind.UInt32:
                writer.WriteVarint((uint)LuaRead.Int64(L, index));
                break;
            default:
                // Int32, Int64 and enum numbers. Negative values keep their sign in all 64 bits
                // and so take ten bytes, as the format requires even for Int32.
                writer.WriteVarint((ulong)LuaRead.Int64(L, index));
                break;
        }
    }

    /// <summary>
    /// Returns long so that the caller's cast to ulong extends the sign of a negative value.
    /// </summary>
    private static long GetEnumValue(MessageField field, string name)
    {
        var type = field.Enum ?? throw new ProtocolBuffersException($"the type {field.TypeName} of field '{field.Name}' is not loaded");
        return type.Values.TryGetValue(name, out var value)
            ? value
            : throw new ProtocolBuffersException($"field '{field.Name}': {type.FullName} has no value '{name}'");
    }

    private static ProtocolBuffersException CreateTypeError(nint L, int index, MessageField field, string expected) =>
        new($"field '{field.Name}': {expected} expected, got {LuaRead.DescribeType(L, index)}");
}
