namespace LuaInterface;

/// <summary>An error in a script. The message includes the Lua traceback.</summary>
public sealed class LuaException(string message, Exception? innerException = null) : Exception(message, innerException);
