namespace LuaInterface.Binding;

/// <summary>A member of a type, as scripts see it. The default value means that there is no such member.</summary>
/// <param name="Kind">Numbered as in HostClasses.lua.</param>
/// <param name="Function">The method or getter.</param>
/// <param name="ArgumentCount">The number of a method's arguments, including the object itself; -1 if it varies.</param>
internal readonly unsafe record struct LuaMember(
    LuaMember.MemberKind Kind, nint Function, nint Setter, int ArgumentCount, LuaResultKind Result)
{
    public const int AnyArgumentCount = -1;

    /// <summary>An additional getter for JIT-compiled scripts; see <see cref="Binding.FfiGetter"/>.</summary>
    public nint FfiGetter { get; init; }

    public static LuaMember Method(delegate*<nint, int> function, int argumentCount, LuaResultKind result) =>
        new(MemberKind.Method, (nint)function, 0, argumentCount, result);

    public static LuaMember Property(
        delegate*<nint, int> getter, delegate*<nint, int> setter, LuaResultKind result, delegate*<object, void*, void> ffiGetter = null) =>
        new(MemberKind.Property, (nint)getter, (nint)setter, 0, result) { FfiGetter = (nint)ffiGetter };

    public static LuaMember StaticProperty(delegate*<nint, int> getter, delegate*<nint, int> setter, LuaResultKind result) =>
        new(MemberKind.StaticProperty, (nint)getter, (nint)setter, 0, result);

    public enum MemberKind
    {
        None = 0,
        Method = 1,
        Property = 2,
        StaticProperty = 3,
    }
}
