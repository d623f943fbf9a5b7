using Microsoft.CodeAnalysis;

namespace AppCode.Generators.Lua;

/// <summary>Generates functions that convert script functions to C# delegates.</summary>
/// <param name="prefix">The prefix for the names of the assembly's generated classes.</param>
internal sealed class CallbackWriter(string prefix)
{
    private readonly Dictionary<string, CallbackCode> _written = [];

    public IReadOnlyList<CallbackCode> Written => [.. _written.Values];

    /// <summary>Returns an expression that reads a delegate, or null if scripts can't provide this type.</summary>
    public string? Read(INamedTypeSymbol type, string index) =>
        Write(type) is { } name ? $"LuaCallbacks.Read<{type.ToCode()}>(L, {index}, &{prefix}Callbacks.Create_{name})" : null;

    /// <summary>
    /// Generates the factory of a delegate type. Returns the suffix for the generated names, or null if scripts can't provide this type.
    /// </summary>
    public string? Write(INamedTypeSymbol type)
    {
        var name = SymbolExtensions.ToIdentifier(type.ToCode().Replace("global::", ""));
        if (_written.ContainsKey(name))
            return name;

        var invoke = type.DelegateInvokeMethod;
        if (invoke == null || invoke.Parameters.Any(parameter => parameter.RefKind != RefKind.None))
            return null;

        // Add the delegate before its parameters are checked, since it may take itself as a parameter.
        _written[name] = new CallbackCode(name, "", "");
        if (WriteFactory(type, invoke, name) is not { } code)
        {
            _written.Remove(name);
            return null;
        }

        _written[name] = new CallbackCode(name, code, WriteRegistration(type, name));
        return name;
    }

    private string? WriteFactory(INamedTypeSymbol type, IMethodSymbol invoke, string name)
    {
        var values = new ValueWriter(this);
        var code = new CodeWriter();
        var names = invoke.Parameters.Select((_, i) => "p" + i).ToArray();
        var paramsArray = invoke.Parameters.LastOrDefault() is { IsParams: true, Type: IArrayTypeSymbol } last ? last : null;
        var count = paramsArray == null ? names.Length.ToString() : $"{names.Length - 1} + {names.Last()}.Length";

        code.OpenBlock($"public static Delegate Create_{name}(LuaCallback callback) => new {type.ToCode()}(({string.Join(", ", names)}) =>");
        code.WriteLine(invoke.ReturnsVoid ? "if (callback.IsReleased) return;" : "if (callback.IsReleased) return default;");
        code.WriteLine($"using var call = callback.Begin({count});");
        code.WriteLine("var L = call.L;");
        for (var i = 0; i < names.Length; i++)
        {
            var parameter = invoke.Parameters[i];
            var isParamsArray = SymbolEqualityComparer.Default.Equals(parameter, paramsArray);
            var itemType = isParamsArray ? ((IArrayTypeSymbol)parameter.Type).ElementType : parameter.Type;
            if (values.Push(itemType, isParamsArray ? "value" : names[i]) is not { } push)
                return null;
            code.WriteLine(isParamsArray ? $"foreach (var value in {names[i]}) {push};" : $"{push};");
        }

        code.WriteLine($"callback.{(invoke.ReturnsVoid ? "InvokeAction" : "InvokeFunc")}(call, {count});");
        if (!invoke.ReturnsVoid)
        {
            if (values.Read(invoke.ReturnType, "top") is not { } read)
                return null;
            code.WriteLine("var top = Lua.GetTop(L);");
            code.WriteLine($"return {read};");
        }

        code.CloseBlock("});");
        code.WriteLine($"public static Type Type_{name}() => typeof({type.ToCode()});");
        WriteInvoke(values, code, invoke, name);
        return code.ToString();
    }

    /// <summary>Lets scripts call delegates that they receive from the game.</summary>
    private static void WriteInvoke(ValueWriter values, CodeWriter code, IMethodSymbol invoke, string name)
    {
        var member = new MethodWriter(values, code).Write("Call_" + name, [invoke]) is var (count, result)
            ? $"name == \"Invoke\" ? LuaMember.Method(&Call_{name}, {count}, LuaResult.{result}) : default"
            : "default";
        code.WriteLine($"public static LuaMember Find_{name}(string name) => {member};");
    }

    /// <summary>
    /// Returns code that registers a constructor for scripts. Only delegates with [LuaVisible] and those in the System namespace have one.
    /// </summary>
    private string WriteRegistration(INamedTypeSymbol type, string name)
    {
        if (type.IsLuaVisible() != true && type.GetModule() != "System")
            return "";

        return $"new LuaType(LuaType.Kinds.Callback, \"{type.GetModule()}\", \"{type.GetScriptName()}\") "
            + $"{{ CreateDelegate = &{prefix}Callbacks.Create_{name}, RuntimeType = &{prefix}Callbacks.Type_{name}, Find = &{prefix}Callbacks.Find_{name} }}";
    }
}
