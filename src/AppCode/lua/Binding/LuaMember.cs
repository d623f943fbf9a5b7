namespace LuaInterface.Binding;

/// <summary>One member of a type as scripts see it; the default is no member.</summary>
/// <param name="Kind">As HostClasses.lua numbers them.</param>
/// <param name="Function">The method or getter.</param>
/// <param name="Count">How many values the method takes, its object included; -1 for any number.</param>
internal readonly unsafe record struct LuaMember(
    LuaMember.Kinds Kind, nint Function, nint Setter, int Count, LuaResult Result)
{
    public const int AnyCount = -1;

    public enum Kinds
    {
        None = 0,
        Method = 1,
        Property = 2,
        StaticProperty = 3,
    }

    /// <summary>A second getter for compiled scripts, see <see cref="DirectRead"/>.</summary>
    public nint Direct { get; init; }

    public static LuaMember Method(delegate*<nint, int> function, int count, LuaResult result) =>
        new(Kinds.Method, (nint)function, 0, count, result);

    public static LuaMember Property(
        delegate*<nint, int> getter, delegate*<nint, int> setter, LuaResult result, delegate*<object, void*, void> direct = null) =>
        new(Kinds.Property, (nint)getter, (nint)setter, 0, result) { Direct = (nint)direct };

    public static LuaMember StaticProperty(delegate*<nint, int> getter, delegate*<nint, int> setter, LuaResult result) =>
        new(Kinds.StaticProperty, (nint)getter, (nint)setter, 0, result);
}
