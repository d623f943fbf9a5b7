using LuaInterface.Native;

namespace LuaFramework;

/// <summary>An object in the Lua state, with all references to it.</summary>
internal sealed class SnapshotEntry(Kind kind, string text)
{
    public Kind Kind { get; } = kind;

    /// <summary>The object's type, a function's source location or a coroutine's call stack.</summary>
    public string Text { get; set; } = text;

    /// <summary>A description of each reference, by the address of the object that holds it. The root's address is 0.</summary>
    public Dictionary<nint, string> Parents { get; } = [];
}
