namespace LuaInterface;

/// <summary>
/// Makes a type and its public members visible to scripts, in a table named after the namespace. On a member, false hides that member.
/// </summary>
[AttributeUsage(AttributeTargets.Class | AttributeTargets.Struct | AttributeTargets.Enum | AttributeTargets.Delegate
    | AttributeTargets.Method | AttributeTargets.Property | AttributeTargets.Field | AttributeTargets.Constructor)]
public sealed class LuaVisibleAttribute(bool visible = true) : Attribute
{
    public bool Visible { get; } = visible;
}
