namespace LuaInterface;

/// <summary>
/// Shows a class with its public members, an enumeration or a callback type to the scripts, under its own name in a
/// table named like its namespace. On a single member, false hides it.
/// </summary>
[AttributeUsage(AttributeTargets.Class | AttributeTargets.Struct | AttributeTargets.Enum | AttributeTargets.Delegate
    | AttributeTargets.Method | AttributeTargets.Property | AttributeTargets.Field | AttributeTargets.Constructor)]
public sealed class LuaVisibleAttribute(bool visible = true) : Attribute
{
    public bool Visible { get; } = visible;
}
