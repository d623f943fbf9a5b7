/*
 * Walks the encoded bytes once and builds the Lua table on the stack as it goes. PushMessage looks
 * up each tag in the MessageType, ReadField stores the value under the field's name, and PushValue
 * converts it, calling PushMessage again for nested messages. Each method relies on absolute stack
 * indexes taken before further pushes. The metatable with defaults is built once per type and kept
 * in the Lua registry, where all decoded tables of that type share it. Raw access is used
 * throughout, so metatables don't affect decoding.
 */
using System.Globalization;
using LuaInterface.Binding;
using LuaInterface.Native;

namespace LuaInterface.ProtocolBuffers;

/// <summary>
/// Decodes a message to a Lua table and skips unknown fields. Repeated fields are always present, and a metatable provides the default
/// values of other missing fields, except for messages and optional values.
/// </summary>
internal static class MessageReader
{
    /// <summary>
    /// Bounds the recursion, which the input controls. The outermost message has depth 0, so depth
    /// 100 still passes and 101 throws. A map entry counts as a level too, so a message inside a
    /// map is two levels below the message that holds the map.
    /// </summary>
    private const int MaxNestingDepth = 100;

    /// <summary>Decodes a message and pushes the table.</summary>
    public static void PushMessage(nint L, MessageType type, ReadOnlySpan<byte> bytes, int depth = 0)
    {
        // Reserves stack slots for this level before anything is pushed. Code that pushes more
        // values per level must raise the number.
        if (depth > MaxNestingDepth || Lua.CheckStack(L, 10) == 0)
            throw new ProtocolBuffersException($"{type.FullName} is nested too deeply");

        Lua.NewTable(L, 0, type.Fields.Count);
        // An absolute index, which stays valid while fields push values above the table.
        var table = Lua.GetTop(L);
        // Must come before the loop, because ReadField fetches the list from the table and appends
        // to it.
        AddEmptyLists(L, type, table);
        var reader = new WireReader(bytes);
        while (!reader.IsAtEnd)
        {
            var (number, wire) = reader.ReadTag();
            if (type.FindField(number) is { } field)
                ReadField(L, table, field, ref reader, wire, depth);
            else
                reader.SkipValue(number, wire);
        }

        PushDefaultsMetatable(L, type);
        Lua.SetMetatable(L, table);
    }

    /// <summary>
    /// Type names may stay unresolved after loading, so a missing type is reported only when a
    /// message actually uses it.
    /// </summary>
    public static MessageType GetMessageType(MessageField field) =>
        field.Message ?? throw new ProtocolBuffersException($"the type {field.TypeName} of field '{field.Name}' is not loaded");

    private static void AddEmptyLists(nint L, MessageType type, int tableIndex)
    {
        foreach (var field in type.Fields)
        {
            if (!field.IsRepeated)
                continue;

            LuaPush.Text(L, field.Utf8Name);
            Lua.NewTable(L, 0, 0);
            Lua.RawSet(L, tableIndex);
        }
    }

    /// <summary>
    /// Leaves the stack as it found it. A single value that occurs again replaces the earlier one,
    /// while repeated values are added to the list.
    /// </summary>
    private static void ReadField(nint L, int tableIndex, MessageField field, ref WireReader reader, WireType wireType, int depth)
    {
        LuaPush.Text(L, field.Utf8Name);
        if (!field.IsRepeated)
        {
            PushValue(L, field, ref reader, wireType, depth);
            Lua.RawSet(L, tableIndex);
            return;
        }

        // Replaces the name on the stack with the list, so the list takes the slot of the name.
        Lua.RawGet(L, tableIndex);
        var list = Lua.GetTop(L);
        if (field.IsMap)
        {
            ReadMapEntry(L, list, field.Message!, reader.ReadLengthDelimited(), depth);
        }
        else if (wireType == WireType.LengthDelimited && field.WireType != WireType.LengthDelimited)
        {
            // The format allows packed values even if the schema doesn't declare them.
            var part = new WireReader(reader.ReadLengthDelimited());
            // Continues behind the values already there, since a list may be split over several
            // tags. With two values in the list, the next key is 3. The length is taken once and
            // then counted, as each value adds exactly one entry.
            for (var key = (int)Lua.GetObjectLength(L, list) + 1; !part.IsAtEnd; key++)
            {
                PushValue(L, field, ref part, field.WireType, depth);
                Lua.RawSetI(L, list, key);
            }
        }
        else
        {
            // One value per tag. Strings and messages always come this way, and numbers do when
            // they aren't packed, whatever the schema declares.
            PushValue(L, field, ref reader, wireType, depth);
            Lua.RawSetI(L, list, (int)Lua.GetObjectLength(L, list) + 1);
        }

        // Drops the list and, for a map, the entry table that ReadMapEntry leaves above it.
        Lua.SetTop(L, list - 1);
    }

    /// <summary>
    /// Decodes the entry as an ordinary message, then pushes its fields in the order of the entry
    /// type. That order matters: the key must come before the value, because RawSet takes the key
    /// from below the value. A key that occurs again replaces the earlier entry.
    /// </summary>
    private static void ReadMapEntry(nint L, int mapIndex, MessageType entryType, ReadOnlySpan<byte> bytes, int depth)
    {
        PushMessage(L, entryType, bytes, depth + 1);
        var pair = Lua.GetTop(L);
        foreach (var field in entryType.Fields)
        {
            LuaPush.Text(L, field.Utf8Name);
            // A raw read ignores the defaults metatable, so an omitted field shows up as nil here
            // and is handled below.
            Lua.RawGet(L, pair);
            if (Lua.Type(L, -1) != LuaValueType.Nil)
                continue;

            // Keys and values that are zero or empty are omitted from the message.
            Lua.Pop(L, 1);
            PushDefaultValue(L, field);
            // Only message values have nil as their default. Decoding zero bytes gives them an
            // empty message with its lists and defaults, as a nil value would remove the key from
            // the map.
            if (Lua.Type(L, -1) == LuaValueType.Nil)
            {
                Lua.Pop(L, 1);
                PushMessage(L, field.Message!, [], depth + 1);
            }
        }

        Lua.RawSet(L, mapIndex);
    }

    /// <summary>
    /// Pushes exactly one value and moves the reader past it. For packed lists the caller passes
    /// the field's own wire type, since the values have no tags.
    /// </summary>
    private static void PushValue(nint L, MessageField field, ref WireReader reader, WireType wireType, int depth)
    {
        if (wireType != field.WireType)
            throw new ProtocolBuffersException($"field '{field.Name}' has the wrong wire type");

        switch (field.Kind)
        {
            case FieldKind.Double:
                Lua.PushNumber(L, BitConverter.UInt64BitsToDouble(reader.ReadFixed64()));
                break;
            case FieldKind.Float:
                Lua.PushNumber(L, BitConverter.UInt32BitsToSingle(reader.ReadFixed32()));
                break;
            case FieldKind.Int64:
                LuaPush.Int64(L, (long)reader.ReadVarint());
                break;
            case FieldKind.UInt64:
                LuaPush.UInt64(L, reader.ReadVarint());
                break;
            case FieldKind.Int32 or FieldKind.Enum:
                // Negative values are encoded as 64 bits, and the cast keeps the low 32:
                // 0xFFFFFFFFFFFFFFFF becomes -1.
                Lua.PushNumber(L, (int)reader.ReadVarint());
                break;
            case FieldKind.UInt32:
                Lua.PushNumber(L, (uint)reader.ReadVarint());
                break;
            case FieldKind.SInt32:
                Lua.PushNumber(L, (int)DecodeZigZag(reader.ReadVarint()));
                break;
            case FieldKind.SInt64:
                LuaPush.Int64(L, DecodeZigZag(reader.ReadVarint()));
                break;
            case FieldKind.Fixed64:
                LuaPush.UInt64(L, reader.ReadFixed64());
                break;
            case FieldKind.SFixed64:
                LuaPush.Int64(L, (long)reader.ReadFixed64());
                break;
            case FieldKind.Fixed32:
                Lua.PushNumber(L, reader.ReadFixed32());
                break;
            case FieldKind.SFixed32:
                Lua.PushNumber(L, (int)reader.ReadFixed32());
                break;
            case FieldKind.Bool:
                LuaPush.Boolean(L, reader.ReadVarint() != 0);
                break;
            case FieldKind.String or FieldKind.Bytes:
                LuaPush.Text(L, reader.ReadLengthDelimited());
                break;
            default:
                PushMessage(L, GetMessageType(field), reader.ReadLengthDelimited(), depth + 1);
                break;
        }
    }

    /// <summary>
    /// Undoes the encoding that keeps small negative numbers short: even numbers are positive, odd
    /// ones negative. For 3, 3 &gt;&gt; 1 is 1, and 1 ^ -1 gives -2; for 4, 2 ^ 0 gives 2.
    /// </summary>
    private static long DecodeZigZag(ulong value) => (long)(value >> 1) ^ -(long)(value & 1);

    /// <summary>
    /// Creates the metatable on first use and reuses it afterwards. Schema.ResolveTypes sets the
    /// reference to 0 when a field's enum changes, and the next decoding then builds a new one.
    /// </summary>
    private static void PushDefaultsMetatable(nint L, MessageType type)
    {
        if (type.DefaultsMetatableReference == 0)
        {
            Lua.NewTable(L, 0, 1);
            LuaPush.Text(L, "__index"u8);
            Lua.NewTable(L, 0, type.Fields.Count);
            foreach (var field in type.Fields)
            {
                // Lists are in the table already. Messages and optional values must read as nil,
                // so that scripts can tell that they are missing.
                if (field.IsRepeated || field.Kind == FieldKind.Message || field is { IsNilIfMissing: true, Default: null })
                    continue;

                LuaPush.Text(L, field.Utf8Name);
                PushDefaultValue(L, field);
                Lua.RawSet(L, -3);
            }

            Lua.RawSet(L, -3);
            // Takes the metatable off the stack, so it is pushed again below, just as when it
            // already existed.
            type.DefaultsMetatableReference = Lua.CreateReference(L, Lua.RegistryIndex);
        }

        Lua.RawGetI(L, Lua.RegistryIndex, type.DefaultsMetatableReference);
    }

    private static void PushDefaultValue(nint L, MessageField field)
    {
        switch (field.Kind)
        {
            case FieldKind.Message:
                Lua.PushNil(L);
                break;
            case FieldKind.Bool:
                LuaPush.Boolean(L, field.Default == "true");
                break;
            case FieldKind.String or FieldKind.Bytes:
                LuaPush.Text(L, field.Default ?? "");
                break;
            case FieldKind.Enum:
                // The enum may be in a schema that isn't loaded. Its values are then only known as numbers.
                var values = field.Enum?.Values ?? [];
                // Without a declared default, the first value listed in the enum applies. An
                // unknown name or an enum without values gives 0.
                Lua.PushNumber(L, field.Default != null ? values.GetValueOrDefault(field.Default) : values.Values.FirstOrDefault());
                break;
            default:
                // Covers all numeric kinds. Parsing null fails, so a field without a declared
                // default gets 0. The invariant culture keeps "0.5" independent of the system's
                // language.
                Lua.PushNumber(L, double.TryParse(field.Default, CultureInfo.InvariantCulture, out var number) ? number : 0);
                break;
        }
    }
}
