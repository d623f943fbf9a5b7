namespace LuaInterface.Binding;

/// <summary>A type that scripts can reach. Its members are opened when a script first uses them.</summary>
internal sealed unsafe class LuaType(LuaType.Kinds kind, string module, string name)
{
    public enum Kinds
    {
        Class,
        Enumeration,
        Callback,
    }

    public Kinds Kind { get; } = kind;

    /// <summary>The dotted name of the table that holds the type; empty for the global one.</summary>
    public string Module { get; } = module;

    public string Name { get; } = name;

    public string FullName { get; } = module.Length == 0 ? name : $"{module}.{name}";

    /// <summary>The full name of the nearest base that scripts can reach too.</summary>
    public string? Base { get; init; }

    /// <summary>The values of an enumeration: "None=0;Low=1".</summary>
    public string Values { get; init; } = "";

    /// <summary>Whether scripts must ask for the type with "require" first.</summary>
    public bool IsPreload { get; init; }

    /// <summary>Whether the type is a form of a general one, which the runtime names otherwise.</summary>
    public bool IsGeneral { get; init; }

    public delegate*<string, LuaMember> Find { get; init; }

    public delegate*<Type> RuntimeType { get; init; }

    /// <summary>Makes a callback of this type that calls the script's function.</summary>
    public delegate*<LuaCallback, Delegate> Make { get; init; }
}
