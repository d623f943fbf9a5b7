using Microsoft.CodeAnalysis;

namespace AppCode.Generators.Lua;

/// <summary>Generates functions that convert script functions to C# delegates.</summary>
/// <param name="classPrefix">The prefix for the names of the assembly's generated classes.</param>
internal sealed class CallbackWriter(string classPrefix)
{
    private readonly Dictionary<string, CallbackBinding> _callbacksByName = [];

    public IReadOnlyList<CallbackBinding> Written => [.. _callbacksByName.Values];

    /// <summary>Returns an expression that reads a delegate, or null if scripts can't provide this type.</summary>
    public string? Read(INamedTypeSymbol type, string index) =>
        Write(type) is { } name ? $"LuaCallbacks.Read<{type.ToCode()}>(L, {index}, &{classPrefix}Callbacks.Create_{name})" : null;

    /// <summary>
    /// Generates the factory of a delegate type. Returns the suffix for the generated names, or null if scripts can't provide this type.
    /// </summary>
    public string? Write(INamedTypeSymbol type)
    {
        var name = SymbolExtensions.ToIdentifier(type.ToCode().Replace("global::", ""));
        if (_callbacksByName.ContainsKey(name))
            return name;

        var invoke = type.DelegateInvokeMethod;
        if (invoke == null || invoke.Parameters.Any(parameter => parameter.RefKind != RefKind.None))
            return null;

        // Add the delegate before its parameters are checked, since it may take itself as a parameter.
        _callbacksByName[name] = new CallbackBinding(name, "", "");
        if (CreateFactoryCode(type, invoke, name) is not { } code)
        {
            _callbacksByName.Remove(name);
            return null;
        }

        _callbacksByName[name] = new CallbackBinding(name, code, CreateRegistration(type, name));
        return name;
    }

    private string? CreateFactoryCode(INamedTypeSymbol type, IMethodSymbol invoke, string name)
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
            if (values.CreatePushStatement(itemType, isParamsArray ? "value" : names[i]) is not { } push)
                return null;
            code.WriteLine(isParamsArray ? $"foreach (var value in {names[i]}) {push};" : $"{push};");
        }

        code.WriteLine($"callback.{(invoke.ReturnsVoid ? "InvokeAction" : "InvokeFunc")}(call, {count});");
        if (!invoke.ReturnsVoid)
        {
            if (values.CreateReadExpression(invoke.ReturnType, "top") is not { } read)
                return null;
            code.WriteLine("var top = Lua.GetTop(L);");
            code.WriteLine($"return {read};");
        }

        code.CloseBlock("});");
        code.WriteLine($"public static Type Type_{name}() => typeof({type.ToCode()});");
        WriteInvokeMethod(values, code, invoke, name);
        return code.ToString();
    }

    /// <summary>Lets scripts call delegates that they receive from the game.</summary>
    private static void WriteInvokeMethod(ValueWriter valueWriter, CodeWriter code, IMethodSymbol invoke, string name)
    {
        var member = new MethodWriter(valueWriter, code).Write("Call_" + name, [invoke]) is var (count, result)
            ? $"name == \"Invoke\" ? LuaMember.Method(&Call_{name}, {count}, LuaResultKind.{result}) : default"
            : "default";
        code.WriteLine($"public static LuaMember Find_{name}(string name) => {member};");
    }

    /// <summary>
    /// Returns code that registers a constructor for scripts. Only delegates with [LuaVisible] and those in the System namespace have one.
    /// </summary>
    private string CreateRegistration(INamedTypeSymbol type, string name)
    {
        if (type.IsLuaVisible() != true && type.GetModule() != "System")
            return "";

        return $"new LuaType(LuaType.Kinds.Callback, \"{type.GetModule()}\", \"{type.GetScriptName()}\") "
            + $"{{ CreateDelegate = &{classPrefix}Callbacks.Create_{name}, GetRuntimeType = &{classPrefix}Callbacks.Type_{name}, "
            + $"Find = &{classPrefix}Callbacks.Find_{name} }}";
    }
}
