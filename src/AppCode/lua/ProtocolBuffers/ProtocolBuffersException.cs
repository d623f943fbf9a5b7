namespace LuaInterface.ProtocolBuffers;

/// <summary>An invalid schema, message or encoding.</summary>
internal sealed class ProtocolBuffersException(string message) : Exception("pb: " + message);
