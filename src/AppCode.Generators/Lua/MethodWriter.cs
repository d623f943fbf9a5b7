/*
 * Turns C# methods, constructors and indexer accessors into the text of static functions that take
 * a Lua state. Write passes the overloads to WriteOverload one by one, which collects statements,
 * arguments and type tests in local lists and appends a function to the shared CodeWriter only
 * once the whole signature has proved convertible. For a method with several overloads, Write then
 * adds a function under the requested name that picks one of the numbered functions at run time.
 * That choice rests on the argument counts and type tests in the Overload records, so these must
 * stay in step with the stack indexes that the generated code reads.
 */
using Microsoft.CodeAnalysis;
using Microsoft.CodeAnalysis.CSharp;

namespace AppCode.Generators.Lua;

/// <summary>
/// Generates functions that scripts call: they read the arguments from the Lua stack, call the method and push its results.
/// </summary>
internal sealed class MethodWriter(ValueWriter valueWriter, CodeWriter code)
{
    /// <summary>
    /// This is text to paste into generated code, not a number. It stands in for the count when the
    /// function checks the count itself or takes a params array.
    /// </summary>
    public const string AnyArgumentCount = "LuaMember.AnyArgumentCount";

    /// <summary>Generates one function for all overloads of a method.</summary>
    /// <returns>The number of arguments and the kind of result, or null if scripts can't call any overload.</returns>
    public (string Count, string Result)? Write(string functionName, IReadOnlyList<IMethodSymbol> overloads)
    {
        // Lua can only assemble a vector from plain numbers if all overloads return the same type of vector.
        var result = overloads.Select(GetResultKind).Distinct().Count() == 1 ? GetResultKind(overloads[0]) : "Any";
        var written = new List<Overload>();
        foreach (var method in overloads)
        {
            // The number comes from the overloads written so far, so a skipped overload leaves no
            // gap: if the second of three fails, the names start with Overload0_ and Overload1_.
            var name = overloads.Count == 1 ? functionName : $"Overload{written.Count}_{functionName}";
            if (WriteOverload(name, method, result) is { } overload)
                written.Add(overload);
        }

        // Nothing has been appended to the code at this point, because WriteOverload writes only
        // when it succeeds.
        if (written.Count == 0)
            return null;
        // A method with one overload already has its function under the requested name, so it
        // needs no resolution and can report its exact count. The count includes the object
        // itself.
        if (overloads.Count == 1)
            return (written[0].HasParamsArray ? AnyArgumentCount : written[0].MaxArgumentCount.ToString(), written[0].Result);

        // The check for the object is only possible if every overload expects a class instance at
        // index 1. One static method, constructor or struct method among them rules it out.
        var hasSelf = overloads.All(static method =>
            method is { IsStatic: false, MethodKind: not MethodKind.Constructor, ContainingType.IsValueType: false });
        WriteOverloadResolution(functionName, written, hasSelf ? overloads[0].ContainingType : null);
        return (AnyArgumentCount, written[0].Result);
    }

    /// <summary>
    /// Returns null as soon as a parameter or result can't be converted. For an instance method
    /// bool TryGet(int key, out string value) of a class, the object is at index 1 and key at index
    /// 2, the out parameter takes no index, and both counts are 2.
    /// </summary>
    private Overload? WriteOverload(string functionName, IMethodSymbol method, string result)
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
            // A struct is taken by reference, so the method runs on the struct that LuaRead.Struct
            // refers to and not on a local copy.
            body.Add(type.IsValueType ? $"ref var self = ref LuaRead.Struct<{type.ToCode()}>(L, 1);" : $"var self = LuaRead.Self<{type.ToCode()}>(L);");
            tests.Add($"LuaIs.Object<{type.ToCode()}>(L, 1)");
            index = 2;
            min = 1;
        }

        foreach (var parameter in method.Parameters)
        {
            var name = "a" + parameter.Ordinal;
            // Scripts don't pass out parameters; they get them as extra results. So the index, the
            // minimum count and the tests stay unchanged.
            if (parameter.RefKind == RefKind.Out)
            {
                arguments.Add($"out {parameter.Type.ToCode()} {name}");
                outs.Add((parameter.Type, name));
                continue;
            }

            // A params array reads from the current index onwards. It adds no test and doesn't
            // raise the minimum, so a call without any of its items still matches.
            if (parameter.IsParams)
            {
                if (FindElementType(parameter.Type) is not { } item || valueWriter.CreateItemReaderExpression(item) is not { } reader)
                    return null;
                body.Add($"var {name} = LuaRead.ParamsArray<{item.ToCode()}>(L, {index}, {reader});");
                arguments.Add(name);
                hasParamsArray = true;
                continue;
            }

            if (valueWriter.CreateReadExpression(parameter.Type, index.ToString()) is not { } read)
                return null;

            // A missing or nil argument takes the default value, so scripts can skip an optional
            // argument in the middle by passing nil.
            var value = parameter.HasExplicitDefaultValue
                ? $"LuaRead.IsNoneOrNil(L, {index}) ? {CreateDefaultExpression(parameter)} : {read}"
                : read;
            body.Add($"{parameter.Type.ToCode()} {name} = {value};");
            arguments.Add(parameter.RefKind == RefKind.Ref ? "ref " + name : name);
            // A ref parameter is both read from the stack and returned: its local variable holds
            // the new value after the call.
            if (parameter.RefKind == RefKind.Ref)
                outs.Add((parameter.Type, name));
            // The minimum is the index of the last required parameter, so an optional parameter in
            // front of a required one counts as well.
            if (!parameter.IsOptional)
                min = index;
            // The test at position i of the list belongs to stack index i + 1.
            // WriteOverloadResolution relies on this, so each step that advances the index must
            // add exactly one test.
            tests.Add(valueWriter.Test(parameter.Type, index.ToString()));
            index++;
        }

        // This must come before the block is opened: after a failure here, the caller goes on with
        // the next overload and no half-written function may remain.
        if (!TryWriteResult(body, isNew ? type : method.ReturnType, CreateCallExpression(method, arguments), outs, result == "Any"))
            return null;

        code.OpenBlock($"private static int {functionName}(nint L)");
        foreach (var line in body)
            code.WriteLine(line);
        code.CloseBlock();
        var rank = method.Parameters.Sum(parameter => ValueWriter.GetSpecificity(parameter.Type));
        // The index is now one past the last argument that was read, so the maximum is index - 1.
        // Items of a params array aren't part of it.
        return new Overload(functionName, min, index - 1, hasParamsArray, tests, result, rank);
    }

    /// <summary>
    /// Accessors can't be called by name in C#, so they become indexer expressions. For a setter,
    /// the last argument is the assigned value and the ones before it are the keys, as in self[a0]
    /// = a1.
    /// </summary>
    private static string CreateCallExpression(IMethodSymbol method, List<string> arguments)
    {
        var type = method.ContainingType.ToCode();
        if (method.MethodKind == MethodKind.Constructor)
            return $"new {type}({string.Join(", ", arguments)})";
        if (method.MethodKind == MethodKind.PropertyGet)
            return $"self[{string.Join(", ", arguments)}]";
        if (method.MethodKind == MethodKind.PropertySet)
            return $"self[{string.Join(", ", arguments.Take(arguments.Count - 1))}] = {arguments.Last()}";
        return $"{(method.IsStatic ? type : "self")}.{EscapeKeyword(method.Name)}({string.Join(", ", arguments)})";
    }

    /// <summary>The kind of a method's result: a member of LuaResultKind, plus the number of out and ref parameters.</summary>
    private string GetResultKind(IMethodSymbol method)
    {
        var outs = method.Parameters.Count(parameter => parameter.RefKind is RefKind.Out or RefKind.Ref);
        if (method.MethodKind != MethodKind.Constructor && method.ReturnsVoid)
            return $"Nothing + {outs}";
        // Only the name of the vector type is used here, so the value expression can be empty.
        // With out or ref parameters the result is pushed as an ordinary value, as in
        // TryWriteResult.
        if (outs == 0 && method.MethodKind != MethodKind.Constructor
            && valueWriter.CreatePushNumbersExpression(method.ReturnType, "") is { } numbers)
            return numbers.Result;
        return $"Value + {outs}";
    }

    /// <summary>
    /// Adds statements that call the method and return its result and its out
    /// and ref parameters. Returns false if scripts can't receive one of them.
    /// </summary>
    private bool TryWriteResult(
        List<string> statements, ITypeSymbol type, string callExpression,
        List<(ITypeSymbol Type, string Name)> outValues, bool hasVariableResult)
    {
        var isVoid = type.SpecialType == SpecialType.System_Void;
        statements.Add(isVoid ? callExpression + ";" : $"var result = {callExpression};");
        // Plain numbers are only possible for a single result of a kind known in advance. If the
        // overloads differ, the kind is "Any" and the value is pushed whole.
        if (!isVoid && !hasVariableResult && outValues.Count == 0 && valueWriter.CreatePushNumbersExpression(type, "result") is { } numbers)
        {
            statements.Add($"return {numbers.Push};");
            return true;
        }

        // The return value goes first, followed by the out and ref parameters in their declared
        // order. For bool TryGet(out int value) the function pushes result and a0 and returns 2.
        if (!isVoid)
            outValues.Insert(0, (type, "result"));
        foreach (var (outType, name) in outValues)
        {
            // The list may already hold some statements when this fails; the caller then drops it
            // as a whole.
            if (valueWriter.CreatePushStatement(outType, name) is not { } push)
                return false;
            statements.Add(push + ";");
        }

        statements.Add($"return {outValues.Count};");
        return true;
    }

    /// <summary>Generates the overload resolution, first by the number of arguments, then by their types.</summary>
    private void WriteOverloadResolution(string functionName, List<Overload> overloads, ITypeSymbol? selfType)
    {
        code.OpenBlock($"private static int {functionName}(nint L)");
        var maxCount = overloads.Max(overload => overload.HasParamsArray ? int.MaxValue : overload.MaxArgumentCount);
        code.WriteLine($"var count = LuaIs.Count(L, {maxCount});");
        // The first condition that holds wins, so the order matters. Overloads with equal
        // specificity keep their given order, as the sort is stable.
        foreach (var overload in overloads.OrderByDescending(overload => overload.Specificity))
        {
            var counts = overload.HasParamsArray
                ? $"count >= {overload.MinArgumentCount}"
                : $"count is >= {overload.MinArgumentCount} and <= {overload.MaxArgumentCount}";

            // If no other overload takes this number of arguments, skip the type checks: the call itself reports wrong arguments.
            var isAlone = overloads.All(other => other == overload || !other.Overlaps(overload));
            // Arguments beyond the minimum are tested only if the script passed them. With a
            // minimum of 1 and two tests, the second becomes (count < 2 || test).
            var tests = isAlone
                ? []
                : overload.TypeTests.Select((test, i) => i < overload.MinArgumentCount ? test : $"(count < {i + 1} || {test})");
            code.WriteLine($"if ({string.Join(" && ", new[] { counts }.Concat(tests))}) return {overload.FunctionName}(L);");
        }

        // This throws if the script used '.' instead of ':'.
        if (selfType != null)
            code.WriteLine($"LuaRead.Self<{selfType.ToCode()}>(L);");
        code.WriteLine("throw LuaIs.CreateOverloadError(L);");
        code.CloseBlock();
    }

    /// <summary>
    /// Other params types give null, which makes WriteOverload skip the overload.
    /// </summary>
    private static ITypeSymbol? FindElementType(ITypeSymbol type) => type switch
    {
        IArrayTypeSymbol array => array.ElementType,
        INamedTypeSymbol { Name: "ReadOnlySpan" } span => span.TypeArguments[0],
        _ => null,
    };

    private static string CreateDefaultExpression(IParameterSymbol parameter)
    {
        var type = parameter.Type.ToCode();
        // Infinity and NaN have no literal in C#, so they are written as divisions: 1.0 / 0.0,
        // -1.0 / 0.0 and 0.0 / 0.0. NaN is tested first because Math.Sign throws for it.
        if (parameter.ExplicitDefaultValue is float or double && Convert.ToDouble(parameter.ExplicitDefaultValue) is var number
            && (double.IsInfinity(number) || double.IsNaN(number)))
            return $"({type})({(double.IsNaN(number) ? 0 : Math.Sign(number))}.0 / 0.0)";

        // The cast turns the underlying number of an enum default back into the enum, and the
        // parentheses keep (Type)(-1) from being parsed as a subtraction. A null default becomes
        // default(type).
        return parameter.ExplicitDefaultValue is { } value && SymbolDisplay.FormatPrimitive(value, true, false) is { } text
            ? $"({type})({text})"
            : $"default({type})";
    }

    private static string EscapeKeyword(string name) => SyntaxFacts.GetKeywordKind(name) == SyntaxKind.None ? name : "@" + name;

    /// <param name="MinArgumentCount">The minimum number of arguments, including the object itself.</param>
    private sealed record Overload(
        string FunctionName, int MinArgumentCount, int MaxArgumentCount, bool HasParamsArray,
        IReadOnlyList<string> TypeTests, string Result, int Specificity)
    {
        /// <summary>
        /// Tests whether two ranges of argument counts share a number, where a params array has no
        /// upper limit. 1 to 2 and 2 to 3 overlap at 2; 1 to 1 and 2 to 3 don't.
        /// </summary>
        public bool Overlaps(Overload other) =>
            (HasParamsArray || other.MinArgumentCount <= MaxArgumentCount)
            && (other.HasParamsArray || MinArgumentCount <= other.MaxArgumentCount);
    }
}
