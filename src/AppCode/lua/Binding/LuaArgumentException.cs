namespace LuaInterface.Binding;

/// <summary>The exception for invalid arguments in a call from a script.</summary>
internal sealed class LuaArgumentException(string message) : Exception(message);
