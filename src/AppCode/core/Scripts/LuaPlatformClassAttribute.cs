namespace LuaInterface;

/// <summary>
/// Makes a type of the platform or the class library visible to scripts, since it can't have a <see cref="LuaVisibleAttribute"/>. Its
/// property getters must not run scripts.
/// </summary>
[AttributeUsage(AttributeTargets.Assembly, AllowMultiple = true)]
public sealed class LuaPlatformClassAttribute(Type type) : Attribute
{
    public Type Type { get; } = type;

    /// <summary>Whether scripts must load the type with "require" first.</summary>
    public bool NeedsRequire { get; set; }
}
