using Microsoft.CodeAnalysis;

namespace AppCode.Generators.Lua;

/// <summary>Extensions for the types and members that are bound to Lua.</summary>
internal static class SymbolExtensions
{
    public const string VisibleAttribute = "LuaInterface.LuaVisibleAttribute";
    public const string PlatformClassAttribute = "LuaInterface.LuaPlatformClassAttribute";

    private static readonly SymbolDisplayFormat s_dottedFormat = new(
        typeQualificationStyle: SymbolDisplayTypeQualificationStyle.NameAndContainingTypesAndNamespaces);

    /// <summary>The type's name for use in code.</summary>
    public static string ToCode(this ITypeSymbol type) => type.ToDisplayString(SymbolDisplayFormat.FullyQualifiedFormat);

    /// <summary>The full name with dots: namespace, containing types and name.</summary>
    public static string ToDottedName(this ITypeSymbol type) => type.ToDisplayString(s_dottedFormat);

    /// <summary>The type's name for scripts. For generic types it includes the type arguments, as in Action_int_string.</summary>
    public static string GetScriptName(this INamedTypeSymbol type)
    {
        var arguments = type.TypeArguments.Select(argument =>
            ToIdentifier(argument.ToDisplayString(SymbolDisplayFormat.MinimallyQualifiedFormat)));
        return string.Join("_", new[] { type.Name }.Concat(arguments));
    }

    /// <summary>The full name in Lua, with all tables that contain the type.</summary>
    public static string GetFullScriptName(this INamedTypeSymbol type) =>
        type.GetModule() is { Length: > 0 } module ? $"{module}.{type.GetScriptName()}" : type.GetScriptName();

    /// <summary>The full name of the namespace or type that contains the type. Empty for the global namespace.</summary>
    public static string GetModule(this ITypeSymbol type)
    {
        var name = type.ToDottedName();
        var dot = name.LastIndexOf('.');
        return dot < 0 ? "" : name.Substring(0, dot);
    }

    /// <summary>The value of the [LuaVisible] attribute, or null without the attribute.</summary>
    public static bool? IsLuaVisible(this ISymbol symbol)
    {
        foreach (var attribute in symbol.GetAttributes())
        {
            if (attribute.AttributeClass is { Name: "LuaVisibleAttribute" })
                return attribute.ConstructorArguments.Length == 0 || attribute.ConstructorArguments[0].Value is not false;
        }

        return null;
    }

    /// <summary>The type in the first argument of an attribute.</summary>
    public static INamedTypeSymbol? FindType(this AttributeData attribute) =>
        attribute.ConstructorArguments.FirstOrDefault().Value as INamedTypeSymbol;

    public static bool Is(this ITypeSymbol type, string fullName) => type.ToDottedName() == fullName;

    public static bool DerivesFrom(this ITypeSymbol type, string fullName)
    {
        for (var current = type; current != null; current = current.BaseType)
        {
            if (current.Is(fullName))
                return true;
        }

        return false;
    }

    /// <summary>Replaces all characters that aren't allowed in an identifier.</summary>
    public static string ToIdentifier(string name)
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
