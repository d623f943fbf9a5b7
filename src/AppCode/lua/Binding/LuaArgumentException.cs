namespace LuaInterface.Binding;

/// <summary>A script passed values that the called function doesn't take.</summary>
internal sealed class LuaArgumentException(string message) : Exception(message);
