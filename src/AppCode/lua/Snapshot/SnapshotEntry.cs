using LuaInterface.Native;

namespace LuaFramework;

/// <summary>One object of the scripts' heap with the places that refer to it.</summary>
internal sealed class SnapshotEntry(Kind kind, string text)
{
    public Kind Kind { get; } = kind;

    /// <summary>What the object is: its kind, where a function stands, or where a thread has stopped.</summary>
    public string Text { get; set; } = text;

    /// <summary>The description of each reference by the address of what holds it; the root is 0.</summary>
    public Dictionary<nint, string> Parents { get; } = [];
}
