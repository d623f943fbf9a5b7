namespace LuaInterface.Binding;

/// <summary>A member of a type, as scripts see it. The default value means that there is no such member.</summary>
/// <param name="Kind">Numbered as in HostClasses.lua.</param>
/// <param name="Function">The method or getter.</param>
/// <param name="Count">The number of a method's arguments, including the object itself; -1 if it varies.</param>
internal readonly unsafe record struct LuaMember(
    LuaMember.Kinds Kind, nint Function, nint Setter, int Count, LuaResult Result)
{
    public const int AnyCount = -1;

    /// <summary>An additional getter for JIT-compiled scripts; see <see cref="Binding.FfiGetter"/>.</summary>
    public nint FfiGetter { get; init; }

    public static LuaMember Method(delegate*<nint, int> function, int count, LuaResult result) =>
        new(Kinds.Method, (nint)function, 0, count, result);

    public static LuaMember Property(
        delegate*<nint, int> getter, delegate*<nint, int> setter, LuaResult result, delegate*<object, void*, void> ffiGetter = null) =>
        new(Kinds.Property, (nint)getter, (nint)setter, 0, result) { FfiGetter = (nint)ffiGetter };

    public static LuaMember StaticProperty(delegate*<nint, int> getter, delegate*<nint, int> setter, LuaResult result) =>
        new(Kinds.StaticProperty, (nint)getter, (nint)setter, 0, result);

    public enum Kinds
    {
        None = 0,
        Method = 1,
        Property = 2,
        StaticProperty = 3,
    }
}
