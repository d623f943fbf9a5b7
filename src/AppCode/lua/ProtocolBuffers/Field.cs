using System.Text;

namespace LuaInterface.ProtocolBuffers;

/// <summary>One field of a message.</summary>
internal sealed class Field(string name, int number, FieldKind kind)
{
    public string Name { get; } = name;

    /// <summary>The name as scripts' tables hold it.</summary>
    public byte[] Key { get; } = Encoding.UTF8.GetBytes(name);

    public int Number { get; } = number;

    /// <summary>For a named type, a message until the schema has found an enumeration of that name.</summary>
    public FieldKind Kind { get; set; } = kind;

    public bool IsRepeated { get; init; }

    /// <summary>Whether the numbers of a repeated field follow each other behind one tag.</summary>
    public bool IsPacked { get; set; }

    /// <summary>The name of the message or enumeration as the schema writes it.</summary>
    public string TypeName { get; init; } = "";

    /// <summary>What a script reads while the field is not set; none takes the kind's own zero.</summary>
    public string? Default { get; init; }

    public MessageType? Message { get; set; }

    public EnumType? Enum { get; set; }

    public bool IsMap => Message is { IsMapEntry: true };

    public WireType Wire => Kind switch
    {
        FieldKind.Double or FieldKind.Fixed64 or FieldKind.SFixed64 => WireType.EightBytes,
        FieldKind.Float or FieldKind.Fixed32 or FieldKind.SFixed32 => WireType.FourBytes,
        FieldKind.String or FieldKind.Bytes or FieldKind.Message => WireType.Length,
        _ => WireType.Varint,
    };
}
