namespace LuaInterface;

/// <summary>An error in a script, or in a call to one. If the script was running, the message includes the Lua traceback.</summary>
public sealed class LuaException(string message, Exception? innerException = null) : Exception(message, innerException);
