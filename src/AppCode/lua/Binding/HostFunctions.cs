using LuaInterface.Native;

namespace LuaInterface.Binding;

/// <summary>Registry references to the functions and tables that HostClasses.lua returns.</summary>
internal sealed class HostFunctions(nint L, int table)
{
    public int AddClass { get; } = RefField(L, table, "addClass"u8);

    public int AddEnumeration { get; } = RefField(L, table, "addEnumeration"u8);

    public int AddCallback { get; } = RefField(L, table, "addCallback"u8);

    public int AddOnRequire { get; } = RefField(L, table, "addOnRequire"u8);

    public int CreateMetatable { get; } = RefField(L, table, "createMetatable"u8);

    public int CreateValue { get; } = RefField(L, table, "createValue"u8);

    /// <summary>Adds the traceback to an error message.</summary>
    public int AddTraceback { get; } = RefField(L, table, "addTraceback"u8);

    // Unlike the raw functions of the C API, these three respect metatables.

    public int Get { get; } = RefField(L, table, "get"u8);

    public int Set { get; } = RefField(L, table, "set"u8);

    public int Length { get; } = RefField(L, table, "length"u8);

    /// <summary>Wraps a host function in a Lua function that raises its errors.</summary>
    public int WrapFunction { get; } = RefField(L, table, "wrap"u8);

    /// <summary>Maps the tables of types to type IDs.</summary>
    public int TypeIds { get; } = RefField(L, table, "typeIds"u8);

    /// <summary>Maps slots of <see cref="LuaObjects"/> to userdata, which it references weakly.</summary>
    public int WeakTable { get; } = RefField(L, table, "weakTable"u8);

    /// <summary>Returns a registry reference to a field of a table.</summary>
    public static int RefField(nint L, int table, ReadOnlySpan<byte> name)
    {
        LuaPush.Text(L, name);
        Lua.RawGet(L, table);
        return Lua.Ref(L, Lua.Registry);
    }
}
