using System.Text;

namespace LuaInterface.ProtocolBuffers;

internal sealed class MessageField(string name, int number, FieldKind kind)
{
    public string Name { get; } = name;

    /// <summary>The name in UTF-8, which is the field's key in Lua tables.</summary>
    public byte[] Utf8Name { get; } = Encoding.UTF8.GetBytes(name);

    public int Number { get; } = number;

    /// <summary>A named type from a schema in source form counts as a message until its name is resolved.</summary>
    public FieldKind Kind { get; set; } = kind;

    public bool IsRepeated { get; init; }

    /// <summary>Whether the values of a repeated field share a single tag.</summary>
    public bool IsPacked { get; set; }

    /// <summary>The name of the message or enum type, as written in the schema.</summary>
    public string TypeName { get; init; } = "";

    /// <summary>The default value that the schema declares; null if the type's zero value is the default.</summary>
    public string? Default { get; init; }

    /// <summary>
    /// Whether scripts see a missing value as nil unless the schema declares a default: in a oneof, or "optional" in proto3.
    /// </summary>
    public bool IsNilIfMissing { get; set; }

    public MessageType? Message { get; set; }

    public EnumType? Enum { get; set; }

    public bool IsMap => Message is { IsMapEntry: true };

    public WireType WireType => Kind switch
    {
        FieldKind.Double or FieldKind.Fixed64 or FieldKind.SFixed64 => WireType.Fixed64,
        FieldKind.Float or FieldKind.Fixed32 or FieldKind.SFixed32 => WireType.Fixed32,
        FieldKind.String or FieldKind.Bytes or FieldKind.Message => WireType.LengthDelimited,
        _ => WireType.Varint,
    };
}
