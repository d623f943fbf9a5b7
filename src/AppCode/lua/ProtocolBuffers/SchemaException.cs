namespace LuaInterface.ProtocolBuffers;

/// <summary>A schema, a message or its bytes are not as they must be.</summary>
internal sealed class SchemaException(string message) : Exception("pb: " + message);
