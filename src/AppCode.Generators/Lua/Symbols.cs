using Microsoft.CodeAnalysis;

namespace AppCode.Generators.Lua;

/// <summary>What the generator asks of types and members.</summary>
internal static class Symbols
{
    public const string VisibleAttribute = "LuaInterface.LuaVisibleAttribute";
    public const string PlatformClassAttribute = "LuaInterface.LuaPlatformClassAttribute";

    private static readonly SymbolDisplayFormat s_dotted = new(
        typeQualificationStyle: SymbolDisplayTypeQualificationStyle.NameAndContainingTypesAndNamespaces);

    /// <summary>The name for use in code.</summary>
    public static string Code(this ITypeSymbol type) => type.ToDisplayString(SymbolDisplayFormat.FullyQualifiedFormat);

    /// <summary>The name that scripts use: namespace, declaring types and name with dots.</summary>
    public static string Dotted(this ITypeSymbol type) => type.ToDisplayString(s_dotted);

    /// <summary>The name in the scripts' table: general types are named after their values too, such as Action_int_string.</summary>
    public static string ScriptName(this INamedTypeSymbol type)
    {
        var arguments = type.TypeArguments.Select(argument =>
            Identifier(argument.ToDisplayString(SymbolDisplayFormat.MinimallyQualifiedFormat)));
        return string.Join("_", new[] { type.Name }.Concat(arguments));
    }

    /// <summary>The scripts' name with its tables.</summary>
    public static string FullScriptName(this INamedTypeSymbol type) =>
        type.Module() is { Length: > 0 } module ? $"{module}.{type.ScriptName()}" : type.ScriptName();

    /// <summary>The dotted name of what declares the type; empty for the global namespace.</summary>
    public static string Module(this ITypeSymbol type)
    {
        var name = type.Dotted();
        var dot = name.LastIndexOf('.');
        return dot < 0 ? "" : name.Substring(0, dot);
    }

    /// <summary>What the attribute on a type or member says; none when there is no attribute.</summary>
    public static bool? LuaVisible(this ISymbol symbol)
    {
        foreach (var attribute in symbol.GetAttributes())
        {
            if (attribute.AttributeClass is { Name: "LuaVisibleAttribute" })
                return attribute.ConstructorArguments.Length == 0 || attribute.ConstructorArguments[0].Value is not false;
        }

        return null;
    }

    /// <summary>The type that an attribute names first.</summary>
    public static INamedTypeSymbol? FindType(this AttributeData attribute) =>
        attribute.ConstructorArguments.FirstOrDefault().Value as INamedTypeSymbol;

    public static bool Is(this ITypeSymbol type, string fullName) => type.Dotted() == fullName;

    public static bool DerivesFrom(this ITypeSymbol type, string fullName)
    {
        for (var current = type; current != null; current = current.BaseType)
        {
            if (current.Is(fullName))
                return true;
        }

        return false;
    }

    /// <summary>A name that can stand in an identifier.</summary>
    public static string Identifier(string name)
    {
        var characters = name.ToCharArray();
        for (var i = 0; i < characters.Length; i++)
        {
            if (!char.IsLetterOrDigit(characters[i]))
                characters[i] = '_';
        }

        return new string(characters);
    }
}
