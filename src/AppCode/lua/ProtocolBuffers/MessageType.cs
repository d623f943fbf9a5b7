namespace LuaInterface.ProtocolBuffers;

/// <summary>One kind of message. Its full name has the package and the messages around it.</summary>
internal sealed class MessageType(string fullName)
{
    private readonly Dictionary<int, Field> _byNumber = [];

    public string FullName { get; } = fullName;

    public List<Field> Fields { get; } = [];

    /// <summary>Whether this is a key with its value, of which a map field consists.</summary>
    public bool IsMapEntry { get; set; }

    /// <summary>The reference of the metatable that gives scripts the defaults; 0 until the first message is read.</summary>
    public int Defaults { get; set; }

    public void Add(Field field)
    {
        if (!_byNumber.TryAdd(field.Number, field))
            throw new SchemaException($"{FullName}: the number {field.Number} is used twice");
        Fields.Add(field);
    }

    public Field? Find(int number) => _byNumber.GetValueOrDefault(number);
}
