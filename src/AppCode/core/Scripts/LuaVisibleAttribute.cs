namespace LuaInterface;

/// <summary>
/// Makes a class with its public members, an enum or a delegate visible to scripts, which find the type by its name in a table named after
/// the namespace. On a member, false hides the member.
/// </summary>
[AttributeUsage(AttributeTargets.Class | AttributeTargets.Struct | AttributeTargets.Enum | AttributeTargets.Delegate
    | AttributeTargets.Method | AttributeTargets.Property | AttributeTargets.Field | AttributeTargets.Constructor)]
public sealed class LuaVisibleAttribute(bool visible = true) : Attribute
{
    public bool Visible { get; } = visible;
}
