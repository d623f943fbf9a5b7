using System.Runtime.InteropServices;

namespace LuaInterface.Native;

/// <summary>
/// The functions of the Lua C API that this layer uses. Those that can neither run a script nor start a Lua garbage collection
/// suppress the .NET GC transition, which halves their cost.
/// </summary>
internal static unsafe class Lua
{
    public const string LibraryName = "libluajit-5.1.so.2";
    public const int MultipleResults = -1;
    public const int RegistryIndex = -10000;
    public const int GlobalsIndex = -10002;

    /// <summary>The pseudo-index of the running C function's first upvalue.</summary>
    public const int FirstUpvalueIndex = GlobalsIndex - 1;

    [DllImport(LibraryName, EntryPoint = "luaL_newstate")]
    public static extern nint NewState();

    [DllImport(LibraryName, EntryPoint = "lua_close")]
    public static extern void Close(nint L);

    [DllImport(LibraryName, EntryPoint = "luaL_openlibs")]
    public static extern void OpenStandardLibraries(nint L);

    [DllImport(LibraryName, EntryPoint = "lua_atpanic")]
    public static extern nint SetPanicHandler(nint L, delegate* unmanaged[Cdecl]<nint, int> function);

    [DllImport(LibraryName, EntryPoint = "lua_gc")]
    public static extern int Gc(nint L, GcCommand command, int data);

    [DllImport(LibraryName, EntryPoint = "luaL_loadbufferx")]
    public static extern LuaStatus Load(nint L, byte* source, nuint length, byte* chunkName, byte* mode);

    [DllImport(LibraryName, EntryPoint = "lua_pcall")]
    public static extern LuaStatus Call(nint L, int argumentCount, int resultCount, int errorHandler);

    [DllImport(LibraryName, EntryPoint = "lua_checkstack")]
    public static extern int CheckStack(nint L, int slotCount);

    [DllImport(LibraryName, EntryPoint = "lua_gettop"), SuppressGCTransition]
    public static extern int GetTop(nint L);

    [DllImport(LibraryName, EntryPoint = "lua_settop"), SuppressGCTransition]
    public static extern void SetTop(nint L, int index);

    [DllImport(LibraryName, EntryPoint = "lua_type"), SuppressGCTransition]
    public static extern LuaValueType Type(nint L, int index);

    [DllImport(LibraryName, EntryPoint = "lua_typename"), SuppressGCTransition]
    public static extern byte* GetTypeName(nint L, LuaValueType type);

    [DllImport(LibraryName, EntryPoint = "lua_pushvalue"), SuppressGCTransition]
    public static extern void PushValue(nint L, int index);

    [DllImport(LibraryName, EntryPoint = "lua_remove"), SuppressGCTransition]
    public static extern void Remove(nint L, int index);

    [DllImport(LibraryName, EntryPoint = "lua_insert"), SuppressGCTransition]
    public static extern void Insert(nint L, int index);

    [DllImport(LibraryName, EntryPoint = "lua_toboolean"), SuppressGCTransition]
    public static extern int ToBoolean(nint L, int index);

    /// <summary>Returns the value of a number or numeric string, and 0 for anything else.</summary>
    [DllImport(LibraryName, EntryPoint = "lua_tonumber"), SuppressGCTransition]
    public static extern double ToNumber(nint L, int index);

    /// <summary>Converts the stack value itself to a string if it is a number.</summary>
    [DllImport(LibraryName, EntryPoint = "lua_tolstring")]
    public static extern byte* ConvertToString(nint L, int index, out nuint length);

    /// <summary>Like <see cref="ConvertToString"/>, but only for values that are already strings.</summary>
    [DllImport(LibraryName, EntryPoint = "lua_tolstring"), SuppressGCTransition]
    public static extern byte* GetString(nint L, int index, out nuint length);

    [DllImport(LibraryName, EntryPoint = "lua_touserdata"), SuppressGCTransition]
    public static extern void* ToUserData(nint L, int index);

    /// <summary>The address of a table, function, coroutine or cdata value.</summary>
    [DllImport(LibraryName, EntryPoint = "lua_topointer"), SuppressGCTransition]
    public static extern void* ToPointer(nint L, int index);

    [DllImport(LibraryName, EntryPoint = "lua_tothread"), SuppressGCTransition]
    public static extern nint ToThread(nint L, int index);

    [DllImport(LibraryName, EntryPoint = "lua_objlen")]
    public static extern nuint Length(nint L, int index);

    /// <summary>
    /// The size of a userdata or length of a table. Strings and numbers need <see cref="Length"/>, which may convert them.
    /// </summary>
    [DllImport(LibraryName, EntryPoint = "lua_objlen"), SuppressGCTransition]
    public static extern nuint GetObjectLength(nint L, int index);

    [DllImport(LibraryName, EntryPoint = "lua_pushnil"), SuppressGCTransition]
    public static extern void PushNil(nint L);

    [DllImport(LibraryName, EntryPoint = "lua_pushboolean"), SuppressGCTransition]
    public static extern void PushBoolean(nint L, int value);

    [DllImport(LibraryName, EntryPoint = "lua_pushnumber"), SuppressGCTransition]
    public static extern void PushNumber(nint L, double value);

    [DllImport(LibraryName, EntryPoint = "lua_pushlightuserdata"), SuppressGCTransition]
    public static extern void PushLightUserData(nint L, void* value);

    [DllImport(LibraryName, EntryPoint = "lua_pushlstring")]
    public static extern void PushString(nint L, byte* text, nuint length);

    [DllImport(LibraryName, EntryPoint = "lua_pushcclosure")]
    public static extern void PushCClosure(nint L, void* function, int upvalueCount);

    [DllImport(LibraryName, EntryPoint = "lua_newuserdata")]
    public static extern void* NewUserData(nint L, nuint size);

    [DllImport(LibraryName, EntryPoint = "lua_createtable")]
    public static extern void NewTable(nint L, int arrayCapacity, int hashCapacity);

    [DllImport(LibraryName, EntryPoint = "lua_rawgeti"), SuppressGCTransition]
    public static extern void RawGetI(nint L, int tableIndex, int key);

    [DllImport(LibraryName, EntryPoint = "lua_rawseti")]
    public static extern void RawSetI(nint L, int tableIndex, int key);

    /// <summary>Replaces the key on top of the stack with its value, without calling metamethods.</summary>
    [DllImport(LibraryName, EntryPoint = "lua_rawget"), SuppressGCTransition]
    public static extern void RawGet(nint L, int tableIndex);

    /// <summary>Pops a value and the key below it, and stores them in the table without calling metamethods.</summary>
    [DllImport(LibraryName, EntryPoint = "lua_rawset")]
    public static extern void RawSet(nint L, int tableIndex);

    [DllImport(LibraryName, EntryPoint = "lua_next"), SuppressGCTransition]
    public static extern int Next(nint L, int tableIndex);

    [DllImport(LibraryName, EntryPoint = "lua_getmetatable"), SuppressGCTransition]
    public static extern int GetMetatable(nint L, int index);

    [DllImport(LibraryName, EntryPoint = "lua_setmetatable"), SuppressGCTransition]
    public static extern int SetMetatable(nint L, int index);

    [DllImport(LibraryName, EntryPoint = "lua_getfenv"), SuppressGCTransition]
    public static extern void GetEnvironment(nint L, int index);

    [DllImport(LibraryName, EntryPoint = "luaL_ref")]
    public static extern int CreateReference(nint L, int tableIndex);

    [DllImport(LibraryName, EntryPoint = "luaL_unref")]
    public static extern void ReleaseReference(nint L, int tableIndex, int reference);

    [DllImport(LibraryName, EntryPoint = "lua_iscfunction"), SuppressGCTransition]
    public static extern int IsCFunction(nint L, int index);

    [DllImport(LibraryName, EntryPoint = "lua_getupvalue")]
    public static extern byte* GetUpvalue(nint L, int functionIndex, int upvalueIndex);

    [DllImport(LibraryName, EntryPoint = "lua_getstack")]
    public static extern int GetStack(nint L, int level, LuaDebugInfo* frame);

    [DllImport(LibraryName, EntryPoint = "lua_getinfo")]
    public static extern int GetDebugInfo(nint L, byte* requestedFields, LuaDebugInfo* frame);

    [DllImport(LibraryName, EntryPoint = "lua_getlocal")]
    public static extern byte* GetLocal(nint L, LuaDebugInfo* frame, int localIndex);

    [DllImport(LibraryName, EntryPoint = "lua_xmove"), SuppressGCTransition]
    public static extern void MoveValues(nint sourceThread, nint targetThread, int count);

    public static void Pop(nint L, int count) => SetTop(L, -count - 1);
}
