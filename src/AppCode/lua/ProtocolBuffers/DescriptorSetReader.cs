/*
 * Turns a compiled schema into MessageType and EnumType objects and adds them to a Schema. Load
 * walks the files of the set, ReadFile the types of a file, and ReadMessage calls itself for
 * nested types, passing its own full name down as their scope. Each level gets only the bytes of
 * its own descriptor and puts its own WireReader on them, so the levels share no reading position.
 * Type references stay plain names until Load has read the last file and calls ResolveTypes.
 * Entries with an unknown number or an unexpected wire type are skipped.
 */
using System.Text;

namespace LuaInterface.ProtocolBuffers;

/// <summary>
/// Reads compiled schemas, which are serialized FileDescriptorSet messages. Bare numbers in this class are their field numbers.
/// </summary>
internal static class DescriptorSetReader
{
    /// <summary>
    /// Only this label makes a field a list. Other labels, and a missing one, give a single value.
    /// </summary>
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
                reader.SkipValue(number, wire);
        }

        // Wait until all files are read, because a field may name a type that a later file
        // defines.
        schema.ResolveTypes();
    }

    /// <summary>
    /// Goes through the same bytes twice: first for the package and the syntax, which affect every
    /// type in the file, then for the types themselves.
    /// </summary>
    private static void ReadFile(Schema schema, ReadOnlySpan<byte> bytes)
    {
        // Stays empty for a file without a package, whose types then get unqualified names.
        var package = "";
        var isPackedByDefault = false;

        // The package name may come after the types, so read it first.
        var reader = new WireReader(bytes);
        while (!reader.IsAtEnd)
        {
            var (number, wire) = reader.ReadTag();
            // Field 2 is the package and 12 the syntax. Only "proto3" makes repeated fields packed
            // by default; a file that names no syntax keeps false.
            if (number == 2 && wire == WireType.LengthDelimited)
                package = Text(reader.ReadLengthDelimited());
            else if (number == 12 && wire == WireType.LengthDelimited)
                isPackedByDefault = Text(reader.ReadLengthDelimited()) == "proto3";
            else
                reader.SkipValue(number, wire);
        }

        // A reader only moves forward, so the second pass needs a new one at the start of the
        // file.
        reader = new WireReader(bytes);
        while (!reader.IsAtEnd)
        {
            var (number, wire) = reader.ReadTag();
            if (number == 4 && wire == WireType.LengthDelimited)
                ReadMessage(schema, package, reader.ReadLengthDelimited(), isPackedByDefault);
            else if (number == 5 && wire == WireType.LengthDelimited)
                ReadEnum(schema, package, reader.ReadLengthDelimited());
            else
                reader.SkipValue(number, wire);
        }
    }

    /// <summary>
    /// Adds the message and everything nested in it. Nested types are added first, which does no
    /// harm since names are resolved only at the end of Load.
    /// </summary>
    private static void ReadMessage(Schema schema, string scope, ReadOnlySpan<byte> bytes, bool isPackedByDefault)
    {
        // The name is looked up ahead of the loop because nested types need it as their scope,
        // wherever it stands in the bytes. With package "game", a message "Item" becomes
        // "game.Item" and a type "Part" inside it "game.Item.Part".
        var name = QualifyName(scope, ReadDescriptorName(bytes));
        var type = new MessageType(name);
        var reader = new WireReader(bytes);
        while (!reader.IsAtEnd)
        {
            var (number, wire) = reader.ReadTag();
            // Fields, nested messages, nested enums and options are all length-delimited, so they
            // can share the read below. Whatever is let through here needs a case in the switch,
            // or it ends up in the default branch as options.
            if (wire != WireType.LengthDelimited || number is not (2 or 3 or 4 or 7))
            {
                reader.SkipValue(number, wire);
                continue;
            }

            var part = reader.ReadLengthDelimited();
            switch (number)
            {
                case 2:
                    // Throws if the message already has a field with this number.
                    type.Add(ReadField(part, isPackedByDefault));
                    break;
                case 3:
                    ReadMessage(schema, name, part, isPackedByDefault);
                    break;
                case 4:
                    ReadEnum(schema, name, part);
                    break;
                default:
                    // Options that don't contain the flag give null, which counts as false here.
                    type.IsMapEntry = FindBooleanField(part, 7) == true;
                    break;
            }
        }

        schema.Add(type);
    }

    /// <summary>
    /// Collects the parts of a field in locals first, because they can come in any order and most
    /// properties of MessageField can only be set on creation.
    /// </summary>
    private static MessageField ReadField(ReadOnlySpan<byte> bytes, bool isPackedByDefault)
    {
        string name = "", typeName = "";
        string? defaultValue = null;
        int fieldNumber = 0, label = 0, kind = 0;
        // Null means that the schema doesn't say, which must stay distinct from an explicit false.
        // In proto3, "packed = false" gives false ?? true, so false; without the option, null ??
        // true gives true.
        bool? isPacked = null;
        var isNilIfMissing = false;
        var reader = new WireReader(bytes);
        while (!reader.IsAtEnd)
        {
            var (number, wire) = reader.ReadTag();
            // Matches number and wire type together, so a known number with another wire type
            // falls to the default case and is skipped rather than misread.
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
                    // Compilers write full names with a leading dot here, which Schema looks up
                    // directly instead of searching the scopes.
                    typeName = Text(reader.ReadLengthDelimited());
                    break;
                case (7, WireType.LengthDelimited):
                    defaultValue = Text(reader.ReadLengthDelimited());
                    break;
                case (8, WireType.LengthDelimited):
                    // Options without a packed entry leave this null, so the default of the file
                    // still applies.
                    isPacked = FindBooleanField(reader.ReadLengthDelimited(), 2);
                    break;
                case (9, WireType.Varint):
                    // The index of the field's oneof. In proto3, compilers create one for each "optional" field.
                    reader.ReadVarint();
                    // Only the presence of the index matters, as an index of 0 is valid. Its value
                    // is read just to move past it.
                    isNilIfMissing = true;
                    break;
                default:
                    reader.SkipValue(number, wire);
                    break;
            }
        }

        // In proto3 the packed default also marks single fields and strings. That has no effect,
        // since MessageWriter uses the flag only for lists of values that aren't length-delimited.
        return new MessageField(name, fieldNumber, (FieldKind)kind)
        {
            IsRepeated = label == RepeatedLabel,
            IsPacked = isPacked ?? isPackedByDefault,
            TypeName = typeName,
            Default = defaultValue,
            IsNilIfMissing = isNilIfMissing,
        };
    }

    private static void ReadEnum(Schema schema, string scope, ReadOnlySpan<byte> bytes)
    {
        var type = new EnumType(QualifyName(scope, ReadDescriptorName(bytes)));
        var reader = new WireReader(bytes);
        while (!reader.IsAtEnd)
        {
            var (number, wire) = reader.ReadTag();
            if (number == 2 && wire == WireType.LengthDelimited)
            {
                var part = reader.ReadLengthDelimited();
                // A missing number counts as 0. Negative numbers arrive extended to 64 bits, and
                // the cast keeps the low 32, so 0xFFFFFFFFFFFFFFFF becomes -1. If a name occurs
                // twice, the later value replaces the earlier one.
                type.Values[ReadDescriptorName(part)] = (int)(FindIntegerField(part, 2) ?? 0);
            }
            else
            {
                reader.SkipValue(number, wire);
            }
        }

        schema.Add(type);
    }

    /// <summary>Reads the name, which is field 1 in every descriptor.</summary>
    private static string ReadDescriptorName(ReadOnlySpan<byte> bytes)
    {
        // Uses a reader of its own, so the caller can still read the same bytes from the start.
        var reader = new WireReader(bytes);
        while (!reader.IsAtEnd)
        {
            var (number, wire) = reader.ReadTag();
            if (number == 1 && wire == WireType.LengthDelimited)
                return Text(reader.ReadLengthDelimited());
            reader.SkipValue(number, wire);
        }

        throw new ProtocolBuffersException("a descriptor has no name");
    }

    /// <summary>
    /// Keeps "absent" (null) apart from "false", on which the packed option depends.
    /// </summary>
    private static bool? FindBooleanField(ReadOnlySpan<byte> bytes, int fieldNumber) =>
        FindIntegerField(bytes, fieldNumber) is { } value ? value != 0 : null;

    /// <summary>
    /// Returns the first varint with this number and ignores later ones. Null means that there is
    /// none.
    /// </summary>
    private static long? FindIntegerField(ReadOnlySpan<byte> bytes, int fieldNumber)
    {
        var reader = new WireReader(bytes);
        while (!reader.IsAtEnd)
        {
            var (number, wire) = reader.ReadTag();
            if (number == fieldNumber && wire == WireType.Varint)
                return (long)reader.ReadVarint();
            reader.SkipValue(number, wire);
        }

        return null;
    }

    /// <summary>
    /// Without the check, types outside a package would get a leading dot and never match a lookup,
    /// since Schema removes that dot from the names it looks for.
    /// </summary>
    private static string QualifyName(string scope, string name) => scope.Length == 0 ? name : $"{scope}.{name}";

    private static string Text(ReadOnlySpan<byte> bytes) => Encoding.UTF8.GetString(bytes);
}
