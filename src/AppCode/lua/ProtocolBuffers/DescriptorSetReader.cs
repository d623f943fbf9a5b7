using System.Text;

namespace LuaInterface.ProtocolBuffers;

/// <summary>
/// Reads compiled schemas, which are serialized FileDescriptorSet messages. Bare numbers in this class are their field numbers.
/// </summary>
internal static class DescriptorSetReader
{
    /// <summary>The label of repeated fields.</summary>
    private const int RepeatedLabel = 3;

    public static void Load(Schema schema, ReadOnlySpan<byte> bytes)
    {
        var reader = new WireReader(bytes);
        while (!reader.IsAtEnd)
        {
            var (number, wire) = reader.ReadTag();
            if (number == 1 && wire == WireType.LengthDelimited)
                ReadFile(schema, reader.ReadLengthDelimited());
            else
                reader.Skip(number, wire);
        }

        schema.Link();
    }

    private static void ReadFile(Schema schema, ReadOnlySpan<byte> bytes)
    {
        var package = "";
        var isPackedByDefault = false;

        // The package name may come after the types, so read it first.
        var reader = new WireReader(bytes);
        while (!reader.IsAtEnd)
        {
            var (number, wire) = reader.ReadTag();
            if (number == 2 && wire == WireType.LengthDelimited)
                package = Text(reader.ReadLengthDelimited());
            else if (number == 12 && wire == WireType.LengthDelimited)
                isPackedByDefault = Text(reader.ReadLengthDelimited()) == "proto3";
            else
                reader.Skip(number, wire);
        }

        reader = new WireReader(bytes);
        while (!reader.IsAtEnd)
        {
            var (number, wire) = reader.ReadTag();
            if (number == 4 && wire == WireType.LengthDelimited)
                ReadMessage(schema, package, reader.ReadLengthDelimited(), isPackedByDefault);
            else if (number == 5 && wire == WireType.LengthDelimited)
                ReadEnum(schema, package, reader.ReadLengthDelimited());
            else
                reader.Skip(number, wire);
        }
    }

    private static void ReadMessage(Schema schema, string scope, ReadOnlySpan<byte> bytes, bool isPackedByDefault)
    {
        var name = Join(scope, FindName(bytes));
        var type = new MessageType(name);
        var reader = new WireReader(bytes);
        while (!reader.IsAtEnd)
        {
            var (number, wire) = reader.ReadTag();
            if (wire != WireType.LengthDelimited || number is not (2 or 3 or 4 or 7))
            {
                reader.Skip(number, wire);
                continue;
            }

            var part = reader.ReadLengthDelimited();
            switch (number)
            {
                case 2:
                    type.Add(ReadField(part, isPackedByDefault));
                    break;
                case 3:
                    ReadMessage(schema, name, part, isPackedByDefault);
                    break;
                case 4:
                    ReadEnum(schema, name, part);
                    break;
                default:
                    type.IsMapEntry = FindFlag(part, 7) == true;
                    break;
            }
        }

        schema.Add(type);
    }

    private static Field ReadField(ReadOnlySpan<byte> bytes, bool isPackedByDefault)
    {
        string name = "", typeName = "";
        string? defaultValue = null;
        int fieldNumber = 0, label = 0, kind = 0;
        bool? isPacked = null;
        var reader = new WireReader(bytes);
        while (!reader.IsAtEnd)
        {
            var (number, wire) = reader.ReadTag();
            switch (number, wire)
            {
                case (1, WireType.LengthDelimited):
                    name = Text(reader.ReadLengthDelimited());
                    break;
                case (3, WireType.Varint):
                    fieldNumber = (int)reader.ReadVarint();
                    break;
                case (4, WireType.Varint):
                    label = (int)reader.ReadVarint();
                    break;
                case (5, WireType.Varint):
                    kind = (int)reader.ReadVarint();
                    break;
                case (6, WireType.LengthDelimited):
                    typeName = Text(reader.ReadLengthDelimited());
                    break;
                case (7, WireType.LengthDelimited):
                    defaultValue = Text(reader.ReadLengthDelimited());
                    break;
                case (8, WireType.LengthDelimited):
                    isPacked = FindFlag(reader.ReadLengthDelimited(), 2);
                    break;
                default:
                    reader.Skip(number, wire);
                    break;
            }
        }

        return new Field(name, fieldNumber, (FieldKind)kind)
        {
            IsRepeated = label == RepeatedLabel,
            IsPacked = isPacked ?? isPackedByDefault,
            TypeName = typeName,
            Default = defaultValue,
        };
    }

    private static void ReadEnum(Schema schema, string scope, ReadOnlySpan<byte> bytes)
    {
        var type = new EnumType(Join(scope, FindName(bytes)));
        var reader = new WireReader(bytes);
        while (!reader.IsAtEnd)
        {
            var (number, wire) = reader.ReadTag();
            if (number == 2 && wire == WireType.LengthDelimited)
            {
                var part = reader.ReadLengthDelimited();
                type.Values[FindName(part)] = (int)(FindNumber(part, 2) ?? 0);
            }
            else
            {
                reader.Skip(number, wire);
            }
        }

        schema.Add(type);
    }

    /// <summary>Reads the name, which is field 1 in every descriptor.</summary>
    private static string FindName(ReadOnlySpan<byte> bytes)
    {
        var reader = new WireReader(bytes);
        while (!reader.IsAtEnd)
        {
            var (number, wire) = reader.ReadTag();
            if (number == 1 && wire == WireType.LengthDelimited)
                return Text(reader.ReadLengthDelimited());
            reader.Skip(number, wire);
        }

        throw new SchemaException("a descriptor has no name");
    }

    private static bool? FindFlag(ReadOnlySpan<byte> bytes, int field) => FindNumber(bytes, field) is { } value ? value != 0 : null;

    private static long? FindNumber(ReadOnlySpan<byte> bytes, int field)
    {
        var reader = new WireReader(bytes);
        while (!reader.IsAtEnd)
        {
            var (number, wire) = reader.ReadTag();
            if (number == field && wire == WireType.Varint)
                return (long)reader.ReadVarint();
            reader.Skip(number, wire);
        }

        return null;
    }

    private static string Join(string scope, string name) => scope.Length == 0 ? name : $"{scope}.{name}";

    private static string Text(ReadOnlySpan<byte> bytes) => Encoding.UTF8.GetString(bytes);
}
