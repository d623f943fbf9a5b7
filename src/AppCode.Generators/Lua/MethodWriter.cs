using Microsoft.CodeAnalysis;
using Microsoft.CodeAnalysis.CSharp;

namespace AppCode.Generators.Lua;

/// <summary>
/// Generates functions that scripts call: they read the arguments from the Lua stack, call the method and push its results.
/// </summary>
internal sealed class MethodWriter(ValueWriter values, CodeWriter code)
{
    public const string AnyCount = "LuaMember.AnyCount";

    /// <summary>Generates one function for all overloads of a method.</summary>
    /// <returns>The number of arguments and the kind of result, or null if scripts can't call any overload.</returns>
    public (string Count, string Result)? Write(string function, IReadOnlyList<IMethodSymbol> overloads)
    {
        // Lua can only assemble a vector from plain numbers if all overloads return the same type of vector.
        var result = overloads.Select(FindResult).Distinct().Count() == 1 ? FindResult(overloads[0]) : "Any";
        var written = new List<Overload>();
        foreach (var method in overloads)
        {
            var name = overloads.Count == 1 ? function : $"Overload{written.Count}_{function}";
            if (WriteOverload(name, method, result) is { } overload)
                written.Add(overload);
        }

        if (written.Count == 0)
            return null;
        if (overloads.Count == 1)
            return (written[0].HasParamsArray ? AnyCount : written[0].MaxCount.ToString(), written[0].Result);

        WriteOverloadResolution(function, written);
        return (AnyCount, written[0].Result);
    }

    private Overload? WriteOverload(string function, IMethodSymbol method, string result)
    {
        var type = method.ContainingType;
        var isNew = method.MethodKind == MethodKind.Constructor;
        var hasSelf = !method.IsStatic && !isNew;
        var body = new List<string>();
        var arguments = new List<string>();
        var tests = new List<string>();
        var outs = new List<(ITypeSymbol Type, string Name)>();
        var index = 1;
        var min = 0;
        var hasParamsArray = false;
        if (hasSelf)
        {
            body.Add(type.IsValueType ? $"ref var self = ref LuaRead.Struct<{type.ToCode()}>(L, 1);" : $"var self = LuaRead.Self<{type.ToCode()}>(L);");
            tests.Add($"LuaIs.Object<{type.ToCode()}>(L, 1)");
            index = 2;
            min = 1;
        }

        foreach (var parameter in method.Parameters)
        {
            var name = "a" + parameter.Ordinal;
            if (parameter.RefKind == RefKind.Out)
            {
                arguments.Add($"out {parameter.Type.ToCode()} {name}");
                outs.Add((parameter.Type, name));
                continue;
            }

            if (parameter.IsParams)
            {
                if (FindItemType(parameter.Type) is not { } item || values.WriteReader(item) is not { } reader)
                    return null;
                body.Add($"var {name} = LuaRead.ParamsArray<{item.ToCode()}>(L, {index}, {reader});");
                arguments.Add(name);
                hasParamsArray = true;
                continue;
            }

            if (values.Read(parameter.Type, index.ToString()) is not { } read)
                return null;

            var value = parameter.HasExplicitDefaultValue ? $"LuaRead.IsNoneOrNil(L, {index}) ? {WriteDefault(parameter)} : {read}" : read;
            body.Add($"{parameter.Type.ToCode()} {name} = {value};");
            arguments.Add(parameter.RefKind == RefKind.Ref ? "ref " + name : name);
            if (parameter.RefKind == RefKind.Ref)
                outs.Add((parameter.Type, name));
            if (!parameter.IsOptional)
                min = index;
            tests.Add(values.Test(parameter.Type, index.ToString()));
            index++;
        }

        if (!WriteResult(body, isNew ? type : method.ReturnType, WriteCall(method, arguments), outs, result == "Any"))
            return null;

        code.OpenBlock($"private static int {function}(nint L)");
        foreach (var line in body)
            code.WriteLine(line);
        code.CloseBlock();
        var rank = method.Parameters.Sum(parameter => ValueWriter.GetSpecificity(parameter.Type));
        return new Overload(function, min, index - 1, hasParamsArray, tests, result, rank);
    }

    private static string WriteCall(IMethodSymbol method, List<string> arguments)
    {
        var type = method.ContainingType.ToCode();
        if (method.MethodKind == MethodKind.Constructor)
            return $"new {type}({string.Join(", ", arguments)})";
        if (method.MethodKind == MethodKind.PropertyGet)
            return $"self[{string.Join(", ", arguments)}]";
        if (method.MethodKind == MethodKind.PropertySet)
            return $"self[{string.Join(", ", arguments.Take(arguments.Count - 1))}] = {arguments.Last()}";
        return $"{(method.IsStatic ? type : "self")}.{Escape(method.Name)}({string.Join(", ", arguments)})";
    }

    /// <summary>The kind of a method's result: a member of LuaResult, plus the number of out and ref parameters.</summary>
    private string FindResult(IMethodSymbol method)
    {
        var outs = method.Parameters.Count(parameter => parameter.RefKind is RefKind.Out or RefKind.Ref);
        if (method.MethodKind != MethodKind.Constructor && method.ReturnsVoid)
            return $"Nothing + {outs}";
        if (outs == 0 && method.MethodKind != MethodKind.Constructor && values.PushNumbers(method.ReturnType, "") is { } numbers)
            return numbers.Result;
        return $"Value + {outs}";
    }

    /// <summary>Adds the call, and statements that return its result, followed by the out and ref parameters.</summary>
    private bool WriteResult(
        List<string> body, ITypeSymbol type, string call, List<(ITypeSymbol Type, string Name)> outs, bool isAny)
    {
        var isVoid = type.SpecialType == SpecialType.System_Void;
        body.Add(isVoid ? call + ";" : $"var result = {call};");
        if (!isVoid && !isAny && outs.Count == 0 && values.PushNumbers(type, "result") is { } numbers)
        {
            body.Add($"return {numbers.Push};");
            return true;
        }

        if (!isVoid)
            outs.Insert(0, (type, "result"));
        foreach (var (outType, name) in outs)
        {
            if (values.Push(outType, name) is not { } push)
                return false;
            body.Add(push + ";");
        }

        body.Add($"return {outs.Count};");
        return true;
    }

    /// <summary>Generates the overload resolution, first by the number of arguments, then by their types.</summary>
    private void WriteOverloadResolution(string function, List<Overload> overloads)
    {
        code.OpenBlock($"private static int {function}(nint L)");
        code.WriteLine($"var count = LuaIs.Count(L, {overloads.Max(overload => overload.HasParamsArray ? int.MaxValue : overload.MaxCount)});");
        foreach (var overload in overloads.OrderByDescending(overload => overload.Rank))
        {
            var counts = overload.HasParamsArray ? $"count >= {overload.MinCount}" : $"count is >= {overload.MinCount} and <= {overload.MaxCount}";

            // If no other overload takes this number of arguments, skip the type checks: the call itself reports wrong arguments.
            var isAlone = overloads.All(other => other == overload || !other.Overlaps(overload));
            var tests = isAlone ? [] : overload.Tests.Select((test, i) => i < overload.MinCount ? test : $"(count < {i + 1} || {test})");
            code.WriteLine($"if ({string.Join(" && ", new[] { counts }.Concat(tests))}) return {overload.Function}(L);");
        }

        code.WriteLine("throw LuaIs.NoOverload(L);");
        code.CloseBlock();
    }

    private static ITypeSymbol? FindItemType(ITypeSymbol type) => type switch
    {
        IArrayTypeSymbol array => array.ElementType,
        INamedTypeSymbol { Name: "ReadOnlySpan" } span => span.TypeArguments[0],
        _ => null,
    };

    private static string WriteDefault(IParameterSymbol parameter)
    {
        var type = parameter.Type.ToCode();
        if (parameter.ExplicitDefaultValue is float or double && Convert.ToDouble(parameter.ExplicitDefaultValue) is var number
            && (double.IsInfinity(number) || double.IsNaN(number)))
            return $"({type})({(double.IsNaN(number) ? 0 : Math.Sign(number))}.0 / 0.0)";

        return parameter.ExplicitDefaultValue is { } value && SymbolDisplay.FormatPrimitive(value, true, false) is { } text
            ? $"({type})({text})"
            : $"default({type})";
    }

    private static string Escape(string name) => SyntaxFacts.GetKeywordKind(name) == SyntaxKind.None ? name : "@" + name;

    /// <param name="MinCount">The minimum number of arguments, including the object itself.</param>
    private sealed record Overload(
        string Function, int MinCount, int MaxCount, bool HasParamsArray, IReadOnlyList<string> Tests, string Result, int Rank)
    {
        public bool Overlaps(Overload other) =>
            (HasParamsArray || other.MinCount <= MaxCount) && (other.HasParamsArray || MinCount <= other.MaxCount);
    }
}
