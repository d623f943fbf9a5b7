namespace LuaInterface.ProtocolBuffers;

/// <summary>An invalid schema, message or encoding.</summary>
internal sealed class SchemaException(string message) : Exception("pb: " + message);
