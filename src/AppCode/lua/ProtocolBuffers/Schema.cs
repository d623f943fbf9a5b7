/*
 * Registers types under their full names and connects fields to the types they name. Readers add
 * types first and then call ResolveTypes; until then, Message and Enum of a field may be null.
 * Lookups by scripts accept names with or without a leading dot.
 */
namespace LuaInterface.ProtocolBuffers;

/// <summary>All loaded message and enum types.</summary>
internal sealed class Schema
{
    private readonly Dictionary<string, MessageType> _messageTypes = [];
    private readonly Dictionary<string, EnumType> _enumTypes = [];

    public MessageType GetMessageType(string? name) =>
        _messageTypes.GetValueOrDefault(name?.TrimStart('.') ?? "")
        ?? throw new ProtocolBuffersException($"no message type '{name}' is loaded");

    public EnumType GetEnumType(string? name) =>
        _enumTypes.GetValueOrDefault(name?.TrimStart('.') ?? "") ?? throw new ProtocolBuffersException($"no enum '{name}' is loaded");

    /// <summary>Replaces an earlier type of the same name.</summary>
    public void Add(MessageType type) => _messageTypes[type.FullName] = type;

    public void Add(EnumType type) => _enumTypes[type.FullName] = type;

    /// <summary>Resolves the type names of all fields. Missing types may be added later.</summary>
    public void ResolveTypes()
    {
        // Goes through earlier messages too, since a new type may supply or replace one that they
        // name.
        foreach (var message in _messageTypes.Values)
        {
            foreach (var field in message.Fields)
            {
                var previousEnum = field.Enum;
                if (field.TypeName.Length > 0)
                    ResolveTypes(message, field);

                // The default value of the field may be different now.
                if (field.Enum != previousEnum)
                    message.DefaultsMetatableReference = 0;
            }
        }
    }

    private void ResolveTypes(MessageType message, MessageField field)
    {
        // A leading dot marks a full name, so no scopes are searched.
        if (field.TypeName[0] == '.')
        {
            TryResolveType(field, field.TypeName[1..]);
            return;
        }

        // Names are resolved from the innermost scope outward.
        for (var scope = message.FullName; !TryResolveType(field, scope.Length == 0 ? field.TypeName : $"{scope}.{field.TypeName}");)
        {
            if (scope.Length == 0)
                return;
            // Without a dot left, LastIndexOf gives -1, and Max turns it into 0 for the empty
            // outermost scope.
            scope = scope[..Math.Max(scope.LastIndexOf('.'), 0)];
        }
    }

    private bool TryResolveType(MessageField field, string fullName)
    {
        // Enums go first. Setting Kind matters as well, because a schema in source form marks
        // every named type as a message, and Kind determines the wire type.
        if (_enumTypes.TryGetValue(fullName, out var found))
        {
            field.Enum = found;
            field.Kind = FieldKind.Enum;
            return true;
        }

        if (!_messageTypes.TryGetValue(fullName, out var message))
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
