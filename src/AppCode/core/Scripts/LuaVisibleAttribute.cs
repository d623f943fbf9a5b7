namespace LuaInterface;

/// <summary>
/// Makes a class with its public members, an enum or a delegate visible to scripts. It has the same name there, in a table named after its
/// namespace. On a member, false hides it.
/// </summary>
[AttributeUsage(AttributeTargets.Class | AttributeTargets.Struct | AttributeTargets.Enum | AttributeTargets.Delegate
    | AttributeTargets.Method | AttributeTargets.Property | AttributeTargets.Field | AttributeTargets.Constructor)]
public sealed class LuaVisibleAttribute(bool visible = true) : Attribute
{
    public bool Visible { get; } = visible;
}
