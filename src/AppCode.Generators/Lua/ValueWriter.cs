/*
 * Maps C# types to snippets of generated code that read, push or test a Lua value. The snippets
 * are strings that refer to a variable L and to a stack index given as text, which is a number for
 * arguments and "i" inside the lambdas for collection items. Nullable types and collections are
 * handled by recursion into their type arguments, and a null result travels up to tell the caller
 * that a type isn't supported. Within each method the order of the checks matters, because many
 * types fit more than one of them.
 */
using Microsoft.CodeAnalysis;

namespace AppCode.Generators.Lua;

/// <summary>Generates code that reads values from the Lua stack, pushes them and checks their types.</summary>
internal sealed class ValueWriter(CallbackWriter callbackWriter)
{
    /// <summary>
    /// Each name here becomes part of generated calls: LuaRead.Color, LuaPush.Color and
    /// CDataKind.Color, for example. A new entry needs all three. Color32 shares the kind of Color.
    /// </summary>
    private static readonly Dictionary<string, string> s_cdataKindsByType = new()
    {
        ["System.Numerics.Vector2"] = "Vector2",
        ["System.Numerics.Vector3"] = "Vector3",
        ["System.Numerics.Vector4"] = "Vector4",
        ["System.Numerics.Quaternion"] = "Quaternion",
        ["Platform.Color"] = "Color",
        ["Platform.Color32"] = "Color",
        ["Platform.Rect"] = "Rect",
    };

    /// <summary>An expression that reads the value at a stack index, or null for types that scripts can't pass.</summary>
    public string? CreateReadExpression(ITypeSymbol type, string index)
    {
        // This comes before the array check so that byte[] is read by LuaRead.Bytes and not item
        // by item.
        if (FindReadFunction(type) is { } simple)
            return $"{simple}(L, {index})";
        if (type.TypeKind == TypeKind.Enum)
            return $"({type.ToCode()})LuaRead.EnumMember(L, {index}, \"{type.Name}\")";
        if (FindIntegerVectorFields(type) is { } fields)
            return CreateVectorReadExpression(type, fields, index);
        if (type is IArrayTypeSymbol { Rank: 1 } array)
            return CreateItemsReadExpression($"Array<{array.ElementType.ToCode()}>", array.ElementType, index);
        // Arrays with several dimensions, pointers, type parameters and ref structs end here.
        if (type is not INamedTypeSymbol named || type.IsRefLikeType)
            return null;
        if (type.TypeKind == TypeKind.Delegate)
            return callbackWriter.Read(named, index);
        // For int? at index 2 this gives LuaRead.IsNoneOrNil(L, 2) ? null : (int?)LuaRead.Int32(L,
        // 2). The cast gives the conditional expression its type.
        if (IsNullable(named))
            return CreateReadExpression(named.TypeArguments[0], index) is { } inner
                ? $"LuaRead.IsNoneOrNil(L, {index}) ? null : ({type.ToCode()}){inner}"
                : null;

        // The collection reader returns null both for types that aren't known collections and for
        // collections whose items can't be read. Both are then read as a whole struct or object.
        return CreateCollectionReadExpression(named, index)
            ?? (type.IsValueType ? $"LuaRead.Struct<{type.ToCode()}>(L, {index})" : $"LuaRead.Object<{type.ToCode()}>(L, {index})");
    }

    /// <summary>A function that reads one item of a collection, or null for types that scripts can't pass.</summary>
    public string? CreateItemReaderExpression(ITypeSymbol itemType) =>
        CreateReadExpression(itemType, "i") is { } read ? $"static (L, i) => {read}" : null;

    /// <summary>A statement that pushes a value, or null for types that scripts can't receive.</summary>
    public string? CreatePushStatement(ITypeSymbol type, string value)
    {
        if (type.IsRefLikeType || type.TypeKind is TypeKind.Pointer or TypeKind.FunctionPointer or TypeKind.TypeParameter)
            return null;
        // Integer vectors are structs, so without this check they would reach the last case below
        // and be pushed with LuaPush.Any.
        if (FindIntegerVectorFields(type) is { } fields)
            return $"LuaPush.Vector{fields.Count}(L, {CreateVectorExpression(fields, value)})";
        // The cast applies only to what directly follows it, so the value should be a simple
        // expression such as a variable name.
        if (type.TypeKind == TypeKind.Enum)
            return $"LuaPush.Int64(L, (long){value})";

        // Integers of up to 32 bits and both floating-point types fit into a double exactly, and
        // they share LuaPush.Number. 64-bit integers can exceed 2^53, where a double loses digits,
        // and have their own functions. Types without a case, such as char, go by whether they are
        // value types.
        return type.SpecialType switch
        {
            SpecialType.System_Boolean => $"LuaPush.Boolean(L, {value})",
            SpecialType.System_String => $"LuaPush.Text(L, {value})",
            SpecialType.System_Int64 => $"LuaPush.Int64(L, {value})",
            SpecialType.System_UInt64 => $"LuaPush.UInt64(L, {value})",
            SpecialType.System_Single or SpecialType.System_Double or SpecialType.System_Int32 or SpecialType.System_UInt32
                or SpecialType.System_Int16 or SpecialType.System_UInt16 or SpecialType.System_Byte or SpecialType.System_SByte
                => $"LuaPush.Number(L, {value})",
            SpecialType.System_Object => $"LuaPush.Any(L, {value})",
            _ when s_cdataKindsByType.TryGetValue(type.ToDottedName(), out var name) => $"LuaPush.{name}(L, {value})",
            _ when type.Is("LuaInterface.LuaByteBuffer") => $"LuaPush.Buffer(L, {value})",
            _ when type.Is("LuaInterface.LuaSequence") => $"LuaPush.Sequence(L, {value})",
            _ => type.IsValueType ? $"LuaPush.Any(L, {value})" : $"LuaPush.Object(L, {value})",
        };
    }

    /// <summary>
    /// An expression that pushes a method's only result as plain numbers, and the type that Lua assembles from them. Null for types that
    /// can't be pushed as numbers.
    /// </summary>
    public (string Push, string Result)? CreatePushNumbersExpression(ITypeSymbol type, string value)
    {
        // The second part names the floating-point vector with as many fields, so a struct of the
        // integers x and y is reported as Vector2.
        if (FindIntegerVectorFields(type) is { } fields)
            return ($"LuaPush.Numbers(L, {CreateVectorExpression(fields, value)})", $"Vector{fields.Count}");
        return s_cdataKindsByType.TryGetValue(type.ToDottedName(), out var name) ? ($"LuaPush.Numbers(L, {value})", name) : null;
    }

    /// <summary>
    /// An expression for the value that a member's FFI getter writes. Null for types that can only be pushed with the Lua state.
    /// </summary>
    public static string? CreateFfiValueExpression(ITypeSymbol type, string value)
    {
        // IsNumber is also true for 64-bit integers, so they have to be turned away before the
        // last check.
        if (type.SpecialType is SpecialType.System_Int64 or SpecialType.System_UInt64)
            return null;
        if (type.TypeKind == TypeKind.Enum)
            return $"(double){value}";
        if (FindIntegerVectorFields(type) is { } fields)
            return CreateVectorExpression(fields, value);
        // Color32 is in the table as well, so this must precede the lookup, which would pass the
        // value on without the conversion.
        if (type.Is("Platform.Color32"))
            return $"(Color){value}";
        return type.SpecialType == SpecialType.System_Boolean || IsNumber(type) || s_cdataKindsByType.ContainsKey(type.ToDottedName())
            ? value
            : null;
    }

    /// <summary>A condition for overload resolution: whether the value at a stack index has the type.</summary>
    public string Test(ITypeSymbol type, string index)
    {
        // A nullable parameter accepts nil or a missing argument, and otherwise whatever its inner
        // type accepts.
        if (type is INamedTypeSymbol named && IsNullable(named))
            return $"(LuaRead.IsNoneOrNil(L, {index}) || {Test(named.TypeArguments[0], index)})";
        // This must come before the number check, which would match 64-bit integers too.
        if (type.SpecialType is SpecialType.System_Int64 or SpecialType.System_UInt64)
            return $"LuaIs.LongInteger(L, {index})";
        if (type.TypeKind == TypeKind.Enum || IsNumber(type))
            return $"LuaIs.Number(L, {index})";
        if (s_cdataKindsByType.TryGetValue(type.ToDottedName(), out var name))
            return $"LuaIs.Value(L, {index}, CDataKind.{name})";
        if (FindIntegerVectorFields(type) is { } fields)
            return $"LuaIs.Value(L, {index}, CDataKind.Vector{fields.Count})";

        // The special cases stand before the general ones. Delegates come before generic types
        // because Action<int> has one type argument and would otherwise be tested as a collection
        // of int. Likewise, byte[] comes before other arrays. Generic types with several type
        // arguments, such as dictionaries, are tested without looking at their items.
        return type switch
        {
            { SpecialType: SpecialType.System_Boolean } => $"LuaIs.Boolean(L, {index})",
            { SpecialType: SpecialType.System_String } => $"LuaIs.Text(L, {index})",
            { SpecialType: SpecialType.System_Object } => "true",
            { TypeKind: TypeKind.Delegate } => $"LuaIs.Callback<{type.ToCode()}>(L, {index})",
            _ when type.Is("LuaInterface.ILuaFunction") => $"LuaIs.Function(L, {index})",
            _ when type.Is("LuaInterface.ILuaTable") => $"LuaIs.Table(L, {index})",
            _ when type.Is("LuaInterface.LuaByteBuffer") || type.Is("System.Type") => $"LuaIs.Text(L, {index})",
            IArrayTypeSymbol { Rank: 1, ElementType.SpecialType: SpecialType.System_Byte } => $"LuaIs.Bytes(L, {index})",
            IArrayTypeSymbol array => CreateCollectionTest(type, array.ElementType, index),
            INamedTypeSymbol { TypeArguments.Length: 1 } items => CreateCollectionTest(type, items.TypeArguments[0], index),
            INamedTypeSymbol { IsGenericType: true } => $"LuaIs.Collection<{type.ToCode()}>(L, {index})",
            _ => $"LuaIs.Object<{type.ToCode()}>(L, {index})",
        };
    }

    /// <summary>How specific a type is. The overload with the highest sum is tried first.</summary>
    public static int GetSpecificity(ITypeSymbol type)
    {
        // The test for object accepts any value, so an overload with it should be tried late.
        // M(object) scores -10, M(int) 0 and M(string) 1.
        if (type.SpecialType == SpecialType.System_Object)
            return -10;

        // Lua numbers can have fractions, so overloads that keep the fraction are tried first.
        if (IsNumber(type))
            return type.SpecialType is SpecialType.System_Single or SpecialType.System_Double ? 1 : 0;

        // The number of base types ranks a derived class above its base: a class directly below
        // object scores 1, a class derived from it 2. Interfaces have no base type and score 0.
        var depth = 0;
        for (var current = type.BaseType; current != null; current = current.BaseType)
            depth++;
        return depth;
    }

    /// <summary>
    /// Returns the text in front of the argument list, which may start with a cast: for uint the
    /// full expression is (uint)LuaRead.Int64(L, 2). It goes through Int64 because the upper half
    /// of the uint range doesn't fit into an int.
    /// </summary>
    private static string? FindReadFunction(ITypeSymbol type) => type.SpecialType switch
    {
        SpecialType.System_Boolean => "LuaRead.Boolean",
        SpecialType.System_Double => "LuaRead.Number",
        SpecialType.System_Single => "LuaRead.Single",
        SpecialType.System_Int32 => "LuaRead.Int32",
        SpecialType.System_Int64 => "LuaRead.Int64",
        SpecialType.System_UInt64 => "LuaRead.UInt64",
        SpecialType.System_UInt32 => "(uint)LuaRead.Int64",
        SpecialType.System_Int16 or SpecialType.System_UInt16 or SpecialType.System_Byte or SpecialType.System_SByte
            => $"({type.ToCode()})LuaRead.Int32",
        SpecialType.System_Char => "LuaRead.Character",
        SpecialType.System_String => "LuaRead.Text",
        SpecialType.System_Object => "LuaRead.Any",
        _ when s_cdataKindsByType.TryGetValue(type.ToDottedName(), out var name) => "LuaRead." + name,
        _ when type.Is("LuaInterface.ILuaFunction") => "LuaRead.Function",
        _ when type.Is("LuaInterface.ILuaTable") => "LuaRead.Table",
        _ when type.Is("LuaInterface.LuaByteBuffer") => "LuaRead.Buffer",
        _ when type.Is("System.Type") => "LuaRead.RuntimeType",
        _ when type is IArrayTypeSymbol { Rank: 1, ElementType.SpecialType: SpecialType.System_Byte } => "LuaRead.Bytes",
        _ => null,
    };

    private string? CreateCollectionReadExpression(INamedTypeSymbol type, string index)
    {
        if (!type.IsGenericType)
            return null;

        // The dotted name leaves out type arguments, so one case covers a collection with any type
        // of item.
        switch (type.ConstructedFrom.ToDottedName())
        {
            case "System.Collections.Generic.List":
                return CreateItemsReadExpression($"List<{type.TypeArguments[0].ToCode()}>", type.TypeArguments[0], index);
            // LuaRead.Sequence gets the interface as well as the item type, unlike the other
            // collections, whose method name already tells which collection to build.
            case "System.Collections.Generic.IList" or "System.Collections.Generic.IReadOnlyList"
                or "System.Collections.Generic.ICollection" or "System.Collections.Generic.IReadOnlyCollection"
                or "System.Collections.Generic.IEnumerable":
                return CreateItemsReadExpression(
                    $"Sequence<{type.ToCode()}, {type.TypeArguments[0].ToCode()}>", type.TypeArguments[0], index);
            case "System.Collections.Generic.HashSet":
                return CreateItemsReadExpression($"Set<{type.TypeArguments[0].ToCode()}>", type.TypeArguments[0], index);
            case "System.Collections.Generic.Dictionary":
                // Keys and values each need a reader; if either type can't be read, there is no
                // expression for the dictionary.
                return CreateItemReaderExpression(type.TypeArguments[0]) is { } key
                    && CreateItemReaderExpression(type.TypeArguments[1]) is { } value
                    ? $"LuaRead.Dictionary<{type.TypeArguments[0].ToCode()}, {type.TypeArguments[1].ToCode()}>(L, {index}, {key}, {value})"
                    : null;
            default:
                return null;
        }
    }

    /// <summary>
    /// For int[] at index 2 this gives a call of LuaIs.Collection with the item test static (L, i)
    /// =&gt; LuaIs.Number(L, i). The item test uses "i" because the lambda's own parameter takes
    /// the place of the index.
    /// </summary>
    private string CreateCollectionTest(ITypeSymbol type, ITypeSymbol itemType, string index) =>
        $"LuaIs.Collection<{type.ToCode()}>(L, {index}, static (L, i) => {Test(itemType, "i")})";

    /// <summary>
    /// For int[] at index 2 this gives LuaRead.Array&lt;int&gt;(L, 2, static (L, i) =&gt;
    /// LuaRead.Int32(L, i)).
    /// </summary>
    private string? CreateItemsReadExpression(string method, ITypeSymbol itemType, string index) =>
        CreateItemReaderExpression(itemType) is { } reader ? $"LuaRead.{method}(L, {index}, {reader})" : null;

    /// <summary>
    /// Relies on the order of Roslyn's SpecialType members. The range includes the 64-bit integers
    /// and decimal, while bool and char lie before it and string after it. Enums have no special
    /// type and need their own check.
    /// </summary>
    private static bool IsNumber(ITypeSymbol type) =>
        type.SpecialType is >= SpecialType.System_SByte and <= SpecialType.System_Double;

    private static bool IsNullable(INamedTypeSymbol type) => type.OriginalDefinition.SpecialType == SpecialType.System_Nullable_T;

    /// <summary>
    /// Returns the fields of an integer vector: a struct with only the integers x and y, or x, y and z. Scripts see it as a vector. Returns
    /// null for other types.
    /// </summary>
    private static List<string>? FindIntegerVectorFields(ITypeSymbol type)
    {
        // Marking a struct with [LuaVisible] opts it out: it is then handled as a struct with its
        // own members and not as a vector.
        if (type is not INamedTypeSymbol { TypeKind: TypeKind.Struct, SpecialType: SpecialType.None } || type.IsLuaVisible() == true)
            return null;

        var fields = new List<string>();
        foreach (var member in type.GetMembers())
        {
            if (member.IsStatic || member is not IFieldSymbol { Type.SpecialType: SpecialType.System_Int32 } field)
            {
                // One instance field of another type rules the struct out, since its value would
                // be lost in a vector. Methods, properties and static fields don't matter.
                if (member is IFieldSymbol { IsStatic: false })
                    return null;
                continue;
            }

            // The backing field of an auto-property has a generated name, so the property's name
            // is used instead.
            fields.Add((field.AssociatedSymbol ?? field).Name);
        }

        // The names are joined in declared order and compared without case: X and Y match, while y
        // before x gives "yx" and doesn't. The returned list keeps the original case, which the
        // generated code needs.
        var names = string.Concat(fields).ToLowerInvariant();
        return names is "xy" or "xyz" ? fields : null;
    }

    private static string CreateVectorReadExpression(ITypeSymbol type, List<string> fields, string index)
    {
        // Including the index in the name keeps variables apart when one function reads several
        // vectors: index 2 gives v2 and index i gives vi.
        var variable = "v" + SymbolExtensions.ToIdentifier(index);
        var values = fields.Select(field => $"{field} = DeterministicMath.Truncate({variable}.{field.ToUpperInvariant()})");
        // The pattern "is var" always matches; it stores the vector so that the stack is read once
        // for all fields. The outer parentheses let callers put a cast in front or use the text
        // inside another conditional expression.
        return $"(LuaRead.Vector{fields.Count}(L, {index}) is var {variable} ? new {type.ToCode()} {{ {string.Join(", ", values)} }} : default)";
    }

    /// <summary>
    /// The value's text is repeated for each field, as in new Vector2(result.x, result.y), so it
    /// should be a variable and not a call that would run several times.
    /// </summary>
    private static string CreateVectorExpression(List<string> fields, string value) =>
        $"new Vector{fields.Count}({string.Join(", ", fields.Select(field => $"{value}.{field}"))})";
}
