using Microsoft.CodeAnalysis;

namespace AppCode.Generators.Lua;

/// <summary>The types that scripts can see: those with [LuaVisible], and the listed platform types.</summary>
internal sealed class VisibleTypes
{
    private readonly HashSet<ISymbol> _platformTypes = new(SymbolEqualityComparer.Default);

    public VisibleTypes(Compilation compilation)
    {
        AddListedTypes(compilation.Assembly);
        if (compilation.GetTypeByMetadataName(SymbolExtensions.PlatformClassAttribute)?.ContainingAssembly is { } appCode)
            AddListedTypes(appCode);
    }

    public bool Contains(ITypeSymbol type) => type.IsLuaVisible() == true || _platformTypes.Contains(type);

    /// <summary>The nearest base type that scripts can see, or null.</summary>
    public INamedTypeSymbol? FindBase(ITypeSymbol type)
    {
        var current = type.BaseType;
        while (current != null && !Contains(current))
            current = current.BaseType;
        return current;
    }

    private void AddListedTypes(IAssemblySymbol assembly)
    {
        foreach (var attribute in assembly.GetAttributes())
        {
            if (attribute.AttributeClass is { Name: "LuaPlatformClassAttribute" } && attribute.FindType() is { } type)
                _platformTypes.Add(type);
        }
    }
}
