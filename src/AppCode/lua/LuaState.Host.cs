using LuaInterface.Binding;
using LuaInterface.Native;

namespace LuaInterface;

// The C# side of HostClasses.lua.
public sealed unsafe partial class LuaState
{
    internal HostScriptReferences HostScript { get; private set; } = null!;

    /// <summary>Creates the Lua table that represents a type.</summary>
    internal void AddType(int typeId)
    {
        var type = LuaTypes.All[typeId];
        using var call = LuaCall.Begin(4);
        Lua.RawGetI(call.L, Lua.RegistryIndex, type.Kind switch
        {
            LuaType.Kinds.Enumeration => HostScript.AddEnumeration,
            LuaType.Kinds.Callback => HostScript.AddCallback,
            _ => type.NeedsRequire ? HostScript.AddOnRequire : HostScript.AddClass,
        });
        LuaPush.Text(call.L, type.Module);
        LuaPush.Text(call.L, type.Name);
        if (type.Kind == LuaType.Kinds.Enumeration)
            LuaPush.Text(call.L, type.EnumMembers);
        else
            Lua.PushNumber(call.L, typeId);
        if (LuaTypes.FindId(type.Base) is var baseId and >= 0)
            Lua.PushNumber(call.L, baseId);
        else
            Lua.PushNil(call.L);
        call.Run(4, 0);
    }

    /// <summary>Returns the ID of the type that a Lua table represents; -1 if the value isn't such a table.</summary>
    internal int FindTypeId(nint L, int index)
    {
        var top = Lua.GetTop(L);
        Lua.RawGetI(L, Lua.RegistryIndex, HostScript.TypeIds);
        Lua.PushValue(L, index);
        Lua.RawGet(L, top + 1);
        var id = Lua.Type(L, -1) == LuaValueType.Number ? (int)Lua.ToNumber(L, -1) : -1;
        Lua.SetTop(L, top);
        return id;
    }

    /// <summary>Creates the metatable for objects of a type and returns its registry reference.</summary>
    internal int CreateMetatable(nint L, int typeId)
    {
        using var call = LuaCall.Begin(1);
        Lua.RawGetI(call.L, Lua.RegistryIndex, HostScript.CreateMetatable);
        Lua.PushNumber(call.L, typeId);
        call.Run(1, 1);
        return Lua.CreateReference(call.L, Lua.RegistryIndex);
    }

    /// <summary>Pushes a vector, rotation, color or rectangle.</summary>
    internal void PushCData(nint L, LuaResultKind kind, float x, float y, float z, float w)
    {
        Lua.RawGetI(L, Lua.RegistryIndex, HostScript.CreateValue);
        Lua.PushNumber(L, (int)kind);
        Lua.PushNumber(L, x);
        Lua.PushNumber(L, y);
        Lua.PushNumber(L, z);
        Lua.PushNumber(L, w);
        Lua.Call(L, 5, 1, 0);
    }

    /// <summary>Pushes a host function, wrapped in a Lua function that raises its exceptions as Lua errors.</summary>
    internal void PushWrappedFunction(nint L, string name, delegate*<nint, int> function, int argumentCount, LuaResultKind result)
    {
        Lua.RawGetI(L, Lua.RegistryIndex, HostScript.WrapFunction);
        LuaPush.Text(L, name);
        HostCall.PushFunction(L, function);
        Lua.PushNumber(L, argumentCount);
        Lua.PushNumber(L, (int)result);
        if (Lua.Call(L, 4, 1, 0) != LuaStatus.Ok)
            throw PopError(L);
    }

    /// <summary>Enables the JIT compiler if requested and possible. Returns whether it is enabled.</summary>
    private bool ConfigureJitCompiler(bool useJit)
    {
        var L = _mainLuaThread;
        Load(L, EmbeddedScripts.Read("HostCompiler.lua"), "=HostCompiler");
        LuaPush.Boolean(L, useJit);
        Lua.Call(L, 1, 1, 0);
        var isReady = LuaRead.Boolean(L, -1);
        Lua.SetTop(L, 0);
        if (!isReady)
            GameConsole.Warn("The JIT compiler is disabled because there is no free memory near the Lua library.");
        return useJit && isReady;
    }

    /// <summary>Runs HostValues.lua and HostClasses.lua.</summary>
    /// <param name="isJitEnabled">
    /// Whether the JIT compiler is enabled. Otherwise, <see cref="FfiGetter"/> isn't used, since it would be slower than a normal call.
    /// </param>
    private void RunHostScripts(bool isJitEnabled)
    {
        var L = _mainLuaThread;
        Load(L, EmbeddedScripts.Read("HostClasses.lua"), "=HostClasses");
        HostCall.PushFailureSentinel(L);
        RunHostScript(EmbeddedScripts.Read("HostValues.lua"), "=HostValues", 2);
        HostCall.PushFunction(L, &ResolveMember);
        HostCall.PushFunction(L, &CreateCallback);
        HostCall.PushFunction(L, &DescribeObject);
        HostCall.PushFunction(L, &AreEqual);
        HostCall.PushFunction(L, &SuggestMembers);
        if (isJitEnabled)
            FfiGetter.PushEntryPoint(L);
        else
            Lua.PushNil(L);
        if (Lua.Call(L, 9, 1, 0) != LuaStatus.Ok)
            throw PopError(L);

        HostScript = new HostScriptReferences(L, Lua.GetTop(L));
        LuaObjects.Open(HostScript.WeakTable);
        Lua.SetTop(L, 0);
    }

    /// <summary>
    /// Resolves a member on its first use. Takes a type ID and a name; returns the fields of its <see cref="LuaMember"/>.
    /// </summary>
    private static int ResolveMember(nint L)
    {
        var type = LuaTypes.All[LuaRead.Int32(L, 1)];
        var member = LuaRead.Text(L, 2) is { } name && type.Find != null ? type.Find(name) : default;
        Lua.PushNumber(L, (int)member.Kind);
        PushFunctionOrNil(L, member.Function);
        PushFunctionOrNil(L, member.Setter);
        Lua.PushNumber(L, member.ArgumentCount);
        Lua.PushNumber(L, (int)member.Result);
        if (member.FfiGetter == 0)
            return 5;

        Lua.PushLightUserData(L, (void*)member.FfiGetter);
        return 6;
    }

    /// <summary>
    /// Creates a delegate that calls a Lua function. Takes a type ID, the function and optionally a table to pass as its first argument.
    /// </summary>
    private static int CreateCallback(nint L)
    {
        var type = LuaTypes.All[LuaRead.Int32(L, 1)];
        if (Lua.Type(L, 2) != LuaValueType.Function)
            throw LuaRead.CreateTypeError(L, 2, "function");
        if (Lua.Type(L, 3) is not (LuaValueType.None or LuaValueType.Table))
            throw LuaRead.CreateTypeError(L, 3, "table");

        LuaObjects.Push(L, LuaCallbacks.Create(L, 2, 3, type.CreateDelegate));
        return 1;
    }

    private static int DescribeObject(nint L)
    {
        LuaPush.Text(L, LuaObjects.Find(L, 1)?.ToString() ?? LuaRead.DescribeType(L, 1));
        return 1;
    }

    private static int AreEqual(nint L)
    {
        LuaPush.Boolean(L, LuaObjects.Find(L, 1)?.Equals(LuaObjects.Find(L, 2)) == true);
        return 1;
    }

    /// <summary>
    /// Suggests similar member names for an error message. Takes a type ID, a name and whether the script tried to set the member.
    /// </summary>
    private static int SuggestMembers(nint L)
    {
        var (type, name, isWritten) = (LuaTypes.All[LuaRead.Int32(L, 1)], LuaRead.Text(L, 2) ?? "", LuaRead.Boolean(L, 3));
        LuaPush.Text(L, SimilarNames.FormatHint(name, LuaTypes.GetMemberNames(type, isWritten)));
        return 1;
    }

    private static void PushFunctionOrNil(nint L, nint function)
    {
        if (function == 0)
            Lua.PushNil(L);
        else
            HostCall.PushFunction(L, (delegate*<nint, int>)function);
    }
}
