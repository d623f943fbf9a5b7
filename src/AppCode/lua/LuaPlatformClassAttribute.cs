namespace LuaInterface;

/// <summary>Shows a type of the platform or the class library, which know nothing of scripts, to them.</summary>
[AttributeUsage(AttributeTargets.Assembly, AllowMultiple = true)]
public sealed class LuaPlatformClassAttribute(Type type) : Attribute
{
    public Type Type { get; } = type;

    /// <summary>Whether reading a property of the type can never run a script; compiled scripts then read it faster.</summary>
    public bool Passive { get; set; }

    /// <summary>Whether scripts must ask for the type with "require" first.</summary>
    public bool Preload { get; set; }
}
