namespace LuaInterface.Binding;

/// <summary>A type that scripts can use. Its members are resolved on first use.</summary>
internal sealed unsafe class LuaType(LuaType.Kinds kind, string module, string name)
{
    public Kinds Kind { get; } = kind;

    /// <summary>The dotted name of the table that contains the type; empty for the global table.</summary>
    public string Module { get; } = module;

    public string Name { get; } = name;

    public string FullName { get; } = module.Length == 0 ? name : $"{module}.{name}";

    /// <summary>The full name of the nearest base class that scripts can use.</summary>
    public string? Base { get; init; }

    /// <summary>The members of an enum, such as "None=0;Low=1".</summary>
    public string EnumMembers { get; init; } = "";

    /// <summary>Whether scripts have to load the type with "require".</summary>
    public bool NeedsRequire { get; init; }

    /// <summary>Whether this is a constructed generic type, whose .NET name differs from its name in scripts.</summary>
    public bool IsGeneric { get; init; }

    public delegate*<string, LuaMember> Find { get; init; }

    public delegate*<Type> GetRuntimeType { get; init; }

    /// <summary>Creates a delegate of this type that calls a Lua function.</summary>
    public delegate*<LuaCallback, Delegate> CreateDelegate { get; init; }

    public enum Kinds
    {
        Class,
        Enumeration,
        Callback,
    }
}
