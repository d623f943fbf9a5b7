namespace LuaInterface.ProtocolBuffers;

/// <summary>A message type. Its full name includes the package and the enclosing messages.</summary>
internal sealed class MessageType(string fullName)
{
    private readonly Dictionary<int, MessageField> _fieldsByNumber = [];

    public string FullName { get; } = fullName;

    public List<MessageField> Fields { get; } = [];

    /// <summary>Whether this is a key-value pair of a map field.</summary>
    public bool IsMapEntry { get; set; }

    /// <summary>The registry reference of the metatable with default values; 0 if it has to be created.</summary>
    public int DefaultsMetatableReference { get; set; }

    public void Add(MessageField field)
    {
        if (!_fieldsByNumber.TryAdd(field.Number, field))
            throw new ProtocolBuffersException($"{FullName}: the number {field.Number} is used twice");
        Fields.Add(field);
    }

    public MessageField? FindField(int number) => _fieldsByNumber.GetValueOrDefault(number);
}
