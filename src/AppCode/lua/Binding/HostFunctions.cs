using LuaInterface.Native;

namespace LuaInterface.Binding;

/// <summary>Registry references to the functions and tables that HostClasses.lua returns.</summary>
internal sealed class HostFunctions(nint L, int table)
{
    public int AddClass { get; } = Keep(L, table, "addClass"u8);

    public int AddEnumeration { get; } = Keep(L, table, "addEnumeration"u8);

    public int AddCallback { get; } = Keep(L, table, "addCallback"u8);

    public int AddPreload { get; } = Keep(L, table, "addPreload"u8);

    public int Behaviour { get; } = Keep(L, table, "behaviour"u8);

    public int Value { get; } = Keep(L, table, "value"u8);

    /// <summary>Adds the traceback to an error message.</summary>
    public int Describe { get; } = Keep(L, table, "describe"u8);

    public int Get { get; } = Keep(L, table, "get"u8);

    public int Set { get; } = Keep(L, table, "set"u8);

    public int Length { get; } = Keep(L, table, "length"u8);

    /// <summary>Wraps a host function in a Lua function that raises its errors.</summary>
    public int Wrap { get; } = Keep(L, table, "wrap"u8);

    /// <summary>Maps the tables of types to type IDs.</summary>
    public int Ids { get; } = Keep(L, table, "ids"u8);

    /// <summary>Maps slots of <see cref="LuaObjects"/> to userdata, which it references weakly.</summary>
    public int WeakTable { get; } = Keep(L, table, "objects"u8);

    private static int Keep(nint L, int table, ReadOnlySpan<byte> name)
    {
        LuaPush.Text(L, name);
        Lua.GetRaw(L, table);
        return Lua.Keep(L, Lua.Registry);
    }
}
