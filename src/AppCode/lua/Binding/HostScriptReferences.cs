using LuaInterface.Native;

namespace LuaInterface.Binding;

/// <summary>Registry references to the functions and tables that HostClasses.lua returns.</summary>
internal sealed class HostScriptReferences(nint L, int tableIndex)
{
    public int AddClass { get; } = CreateFieldReference(L, tableIndex, "addClass"u8);

    public int AddEnumeration { get; } = CreateFieldReference(L, tableIndex, "addEnumeration"u8);

    public int AddCallback { get; } = CreateFieldReference(L, tableIndex, "addCallback"u8);

    public int AddOnRequire { get; } = CreateFieldReference(L, tableIndex, "addOnRequire"u8);

    public int CreateMetatable { get; } = CreateFieldReference(L, tableIndex, "createMetatable"u8);

    public int CreateValue { get; } = CreateFieldReference(L, tableIndex, "createValue"u8);

    public int AddTraceback { get; } = CreateFieldReference(L, tableIndex, "addTraceback"u8);

    // Unlike the raw functions of the C API, these three respect metatables.

    public int Get { get; } = CreateFieldReference(L, tableIndex, "get"u8);

    public int Set { get; } = CreateFieldReference(L, tableIndex, "set"u8);

    public int Length { get; } = CreateFieldReference(L, tableIndex, "length"u8);

    /// <summary>Wraps a host function in a Lua function that raises its errors.</summary>
    public int WrapFunction { get; } = CreateFieldReference(L, tableIndex, "wrap"u8);

    /// <summary>Maps the tables of types to type IDs.</summary>
    public int TypeIds { get; } = CreateFieldReference(L, tableIndex, "typeIds"u8);

    /// <summary>Maps slots of <see cref="LuaObjects"/> to userdata, which it references weakly.</summary>
    public int WeakTable { get; } = CreateFieldReference(L, tableIndex, "weakTable"u8);

    public static int CreateFieldReference(nint L, int tableIndex, ReadOnlySpan<byte> fieldName)
    {
        LuaPush.Text(L, fieldName);
        Lua.RawGet(L, tableIndex);
        return Lua.CreateReference(L, Lua.RegistryIndex);
    }
}
