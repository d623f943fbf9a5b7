using System.Collections;

namespace LuaInterface;

/// <summary>A sequence that is passed to scripts as a Lua table instead of an object.</summary>
public readonly record struct LuaSequence(IEnumerable? Values);
