using Microsoft.CodeAnalysis;

namespace AppCode.Generators.Lua;

/// <summary>Generates the Lua binding of a class: a function for each member, and a lookup by name.</summary>
internal sealed class ClassWriter
{
    private readonly INamedTypeSymbol _type;
    private readonly INamedTypeSymbol? _baseType;
    private readonly CodeWriter _code = new();
    private readonly CallbackWriter _callbackWriter;
    private readonly ValueWriter _valueWriter;
    private readonly MethodWriter _methodWriter;
    private readonly List<string> _lookupCases = [];
    private readonly List<UnboundMethod> _unboundMethods = [];
    private readonly bool _hasPureGetters;

    private ClassWriter(INamedTypeSymbol type, VisibleTypes visible, string classPrefix, bool hasPureGetters)
    {
        _hasPureGetters = hasPureGetters;
        _type = type;
        _baseType = visible.FindBase(type);
        _callbackWriter = new CallbackWriter(classPrefix);
        _valueWriter = new ValueWriter(_callbackWriter);
        _methodWriter = new MethodWriter(_valueWriter, _code);
    }

    /// <param name="hasPureGetters">Whether the type's getters never run a script.</param>
    /// <param name="needsRequire">Whether scripts must load the type with "require".</param>
    public static TypeBinding Write(INamedTypeSymbol type, VisibleTypes visible, string classPrefix, bool hasPureGetters, bool needsRequire)
    {
        var writer = new ClassWriter(type, visible, classPrefix, hasPureGetters);
        writer.WriteMembers();
        return writer.CreateBinding(classPrefix, needsRequire ? "NeedsRequire = true" : "");
    }

    private void WriteMembers()
    {
        var members = GetMembersToBind().ToList();
        var written = new HashSet<string>();
        foreach (var group in members.OfType<IMethodSymbol>().GroupBy(method => method.MethodKind == MethodKind.Constructor ? "New" : method.Name))
        {
            if (_methodWriter.Write("Call_" + group.Key, [.. group]) is var (count, result) && written.Add(group.Key))
                _lookupCases.Add($"\"{group.Key}\" => LuaMember.Method(&Call_{group.Key}, {count}, LuaResultKind.{result}),");
        }

        _unboundMethods.AddRange(_type.GetMembers().OfType<IMethodSymbol>()
            .Where(method => method is { MethodKind: MethodKind.Ordinary, IsOverride: false, IsImplicitlyDeclared: false }
                && IsExposed(method) && !written.Contains(method.Name))
            .GroupBy(method => method.Name, (_, overloads) => UnboundMethod.Create(overloads.First())));

        foreach (var member in members)
        {
            if (member is IPropertySymbol { IsIndexer: false } property)
                WriteProperty(property, property.Type, property.GetMethod is { DeclaredAccessibility: Accessibility.Public }, IsWritable(property));
            else if (member is IFieldSymbol field)
                WriteProperty(field, field.Type, true, !field.IsConst && !field.IsReadOnly);
            else if (member is IEventSymbol eventSymbol)
                WriteEvent(eventSymbol);
        }
    }

    /// <summary>The public members of the type, and those of its base types that have no binding of their own.</summary>
    private IEnumerable<ISymbol> GetMembersToBind()
    {
        var names = new HashSet<string>();
        for (var type = _type; type != null && !SymbolEqualityComparer.Default.Equals(type, _baseType); type = type.BaseType)
        {
            if (type.SpecialType is SpecialType.System_Object or SpecialType.System_ValueType)
                yield break;

            foreach (var member in type.GetMembers())
            {
                var isOwn = SymbolEqualityComparer.Default.Equals(type, _type);
                if (IsVisible(member, isOwn) && (isOwn || !names.Contains(member.Name)))
                    yield return member;
            }

            // Overrides aren't bound themselves, so they must not hide the base member that scripts call instead.
            names.UnionWith(type.GetMembers().Where(member => !member.IsOverride).Select(member => member.Name));
        }
    }

    private bool IsVisible(ISymbol member, bool isOwn)
    {
        var isNamed = member.CanBeReferencedByName || member is IMethodSymbol { MethodKind: not MethodKind.Ordinary };
        if (!isNamed || !IsExposed(member))
            return false;

        return member switch
        {
            IMethodSymbol { MethodKind: MethodKind.Constructor } => isOwn && HasScriptConstructor(),
            IMethodSymbol method => !method.IsGenericMethod && !method.IsOverride && IsCallable(method),
            IPropertySymbol property => !property.IsOverride,
            IFieldSymbol or IEventSymbol => true,
            _ => false,
        };
    }

    private static bool IsExposed(ISymbol member) => member.DeclaredAccessibility == Accessibility.Public && member.IsLuaVisible() != false;

    /// <summary>
    /// Whether scripts can call the constructors. Components are created by their object, and scripts can't set required members.
    /// </summary>
    private bool HasScriptConstructor() => !_type.IsAbstract && !_type.DerivesFrom("Platform.Component")
        && !_type.GetMembers().Any(member => member is IPropertySymbol { IsRequired: true } or IFieldSymbol { IsRequired: true });

    /// <summary>Whether this is an ordinary method or the accessor of an indexer.</summary>
    private static bool IsCallable(IMethodSymbol method) =>
        method.MethodKind == MethodKind.Ordinary || method.AssociatedSymbol is IPropertySymbol { IsIndexer: true };

    private static bool IsWritable(IPropertySymbol property) =>
        property.SetMethod is { DeclaredAccessibility: Accessibility.Public, IsInitOnly: false };

    private void WriteProperty(ISymbol member, ITypeSymbol type, bool canRead, bool canWrite)
    {
        var target = CreateMemberExpression(member, out var self);
        var result = "Nothing";
        var getter = "null";
        var setter = "null";
        if (canRead && _valueWriter.CreatePushStatement(type, "result") is { } push)
        {
            getter = "&Get_" + member.Name;
            var numbers = _valueWriter.CreatePushNumbersExpression(type, "result");
            result = numbers?.Result ?? (type.SpecialType == SpecialType.System_Boolean ? "Boolean" : "Value");
            _code.OpenBlock($"private static int Get_{member.Name}(nint L)");
            _code.WriteLine($"{self}var result = {target};");
            _code.WriteLine(numbers != null ? $"return {numbers.Value.Push};" : $"{push}; return 1;");
            _code.CloseBlock();
        }

        if (canWrite && _valueWriter.CreateReadExpression(type, member.IsStatic ? "1" : "2") is { } read)
        {
            setter = "&Set_" + member.Name;
            _code.OpenBlock($"private static int Set_{member.Name}(nint L)");
            _code.WriteLine($"{self}{target} = {read};");
            _code.WriteLine("return 0;");
            _code.CloseBlock();
        }

        if (getter == "null" && setter == "null")
            return;

        var ffiGetter = getter != "null" && TryWriteFfiGetter(member, type) ? $", &Read_{member.Name}" : "";
        var kind = member.IsStatic ? "StaticProperty" : "Property";
        _lookupCases.Add($"\"{member.Name}\" => LuaMember.{kind}({getter}, {setter}, LuaResultKind.{result}{ffiGetter}),");
    }

    /// <summary>
    /// Generates a second, faster getter that scripts call through FFI. Returns false if
    /// the type doesn't support that, or if the member's own getter may run a script.
    /// </summary>
    private bool TryWriteFfiGetter(ISymbol member, ITypeSymbol type)
    {
        var isPlain = _hasPureGetters || member is IFieldSymbol || (!member.IsVirtual && !member.IsAbstract && _type.GetMembers()
            .OfType<IFieldSymbol>().Any(field => SymbolEqualityComparer.Default.Equals(field.AssociatedSymbol, member)));
        if (member.IsStatic || _type.IsValueType || !isPlain || ValueWriter.CreateFfiValueExpression(type, "value") is not { } write)
            return false;

        _code.OpenBlock($"private static void Read_{member.Name}(object self, void* target)");
        _code.WriteLine($"var value = (({_type.ToCode()})self).@{member.Name};");
        _code.WriteLine($"FfiGetter.Write(target, {write});");
        _code.CloseBlock();
        return true;
    }

    /// <summary>Generates the two functions with which scripts add and remove listeners.</summary>
    private void WriteEvent(IEventSymbol eventSymbol)
    {
        var index = eventSymbol.IsStatic ? 1 : 2;
        if (_valueWriter.CreateReadExpression(eventSymbol.Type, index.ToString()) is not { } read)
            return;

        var target = CreateMemberExpression(eventSymbol, out var self);
        foreach (var (name, assignment) in new[] { ("add_", "+="), ("remove_", "-=") })
        {
            _code.OpenBlock($"private static int Call_{name}{eventSymbol.Name}(nint L)");
            _code.WriteLine($"{self}{target} {assignment} {read};");
            _code.WriteLine("return 0;");
            _code.CloseBlock();
            _lookupCases.Add(
                $"\"{name}{eventSymbol.Name}\" => LuaMember.Method(&Call_{name}{eventSymbol.Name}, {index}, LuaResultKind.Nothing),");
        }
    }

    /// <param name="selfDeclaration">Code that declares the object for the expression; empty for static members.</param>
    private string CreateMemberExpression(ISymbol member, out string selfDeclaration)
    {
        selfDeclaration = member.IsStatic ? "" : _type.IsValueType
            ? $"ref var self = ref LuaRead.Struct<{_type.ToCode()}>(L, 1); "
            : $"var self = LuaRead.Self<{_type.ToCode()}>(L); ";
        return $"{(member.IsStatic ? _type.ToCode() : "self")}.@{member.Name}";
    }

    private TypeBinding CreateBinding(string classPrefix, string extraInitializer)
    {
        var name = classPrefix + "_" + SymbolExtensions.ToIdentifier(_type.GetFullScriptName());
        var code = $$"""
            internal static unsafe class {{name}}
            {
                public static Type GetRuntimeType() => typeof({{_type.ToCode()}});

                public static LuaMember Find(string name) => name switch
                {
                    {{string.Join("\n        ", _lookupCases)}}
                    _ => default,
                };

            {{_code}}}
            """;

        var baseName = _baseType == null ? "null" : $"\"{_baseType.GetFullScriptName()}\"";
        var registration = $"new LuaType(LuaType.Kinds.Class, \"{_type.GetModule()}\", \"{_type.GetScriptName()}\") "
            + $"{{ Base = {baseName}, Find = &{name}.Find, GetRuntimeType = &{name}.GetRuntimeType, "
            + $"IsGeneric = {(_type.IsGenericType ? "true" : "false")}, {extraInitializer} }}";
        return new TypeBinding(name, code, registration, new(_callbackWriter.Written), new(_unboundMethods));
    }
}
