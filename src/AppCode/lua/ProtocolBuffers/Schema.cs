namespace LuaInterface.ProtocolBuffers;

/// <summary>All loaded message and enum types.</summary>
internal sealed class Schema
{
    private readonly Dictionary<string, MessageType> _messages = [];
    private readonly Dictionary<string, EnumType> _enums = [];

    public MessageType GetMessage(string? name) =>
        _messages.GetValueOrDefault(name?.TrimStart('.') ?? "") ?? throw new SchemaException($"no message type '{name}' is loaded");

    public EnumType GetEnum(string? name) =>
        _enums.GetValueOrDefault(name?.TrimStart('.') ?? "") ?? throw new SchemaException($"no enum '{name}' is loaded");

    /// <summary>Replaces an earlier type of the same name.</summary>
    public void Add(MessageType type) => _messages[type.FullName] = type;

    public void Add(EnumType type) => _enums[type.FullName] = type;

    /// <summary>Resolves the type names of all fields. Missing types may be added later.</summary>
    public void Link()
    {
        foreach (var message in _messages.Values)
        {
            foreach (var field in message.Fields)
            {
                var previousEnum = field.Enum;
                if (field.TypeName.Length > 0)
                    Link(message, field);

                // The default value of the field may be different now.
                if (field.Enum != previousEnum)
                    message.DefaultsReference = 0;
            }
        }
    }

    private void Link(MessageType message, Field field)
    {
        if (field.TypeName[0] == '.')
        {
            TryLink(field, field.TypeName[1..]);
            return;
        }

        // Names are resolved from the innermost scope outward.
        for (var scope = message.FullName; !TryLink(field, scope.Length == 0 ? field.TypeName : $"{scope}.{field.TypeName}");)
        {
            if (scope.Length == 0)
                return;
            scope = scope[..Math.Max(scope.LastIndexOf('.'), 0)];
        }
    }

    private bool TryLink(Field field, string fullName)
    {
        if (_enums.TryGetValue(fullName, out var found))
        {
            field.Enum = found;
            field.Kind = FieldKind.Enum;
            return true;
        }

        if (!_messages.TryGetValue(fullName, out var message))
            return false;

        field.Message = message;
        field.Kind = FieldKind.Message;
        return true;
    }
}

internal sealed class EnumType(string fullName)
{
    public string FullName { get; } = fullName;

    public Dictionary<string, int> Values { get; } = [];
}
