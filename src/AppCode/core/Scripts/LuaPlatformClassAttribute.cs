namespace LuaInterface;

/// <summary>
/// Shows a type of the platform or the class library, which know nothing of scripts, to them. Reading its properties must
/// run no script.
/// </summary>
[AttributeUsage(AttributeTargets.Assembly, AllowMultiple = true)]
public sealed class LuaPlatformClassAttribute(Type type) : Attribute
{
    public Type Type { get; } = type;

    /// <summary>Whether scripts must ask for the type with "require" first.</summary>
    public bool Preload { get; set; }
}
