using System.Collections;

namespace LuaInterface;

/// <summary>Items that reach a script as a table instead of an object.</summary>
public readonly record struct LuaItems(IEnumerable? Values);
