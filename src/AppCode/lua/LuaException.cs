namespace LuaInterface;

/// <summary>An error of a script, with its text and the script's traceback.</summary>
public sealed class LuaException(string message, Exception? cause = null) : Exception(message, cause);
