using Microsoft.CodeAnalysis;

namespace AppCode.Generators.Lua;

/// <summary>Tells which types scripts see: those with the attribute and the platform's in the list.</summary>
internal sealed class VisibleTypes
{
    private readonly HashSet<ISymbol> _platformTypes = new(SymbolEqualityComparer.Default);

    public VisibleTypes(Compilation compilation)
    {
        AddListed(compilation.Assembly);
        if (compilation.GetTypeByMetadataName(Symbols.PlatformClassAttribute)?.ContainingAssembly is { } client)
            AddListed(client);
    }

    public bool Contains(ITypeSymbol type) => type.LuaVisible() == true || _platformTypes.Contains(type);

    /// <summary>The nearest base that scripts see; none when there is none.</summary>
    public INamedTypeSymbol? FindBase(ITypeSymbol type)
    {
        var current = type.BaseType;
        while (current != null && !Contains(current))
            current = current.BaseType;
        return current;
    }

    private void AddListed(IAssemblySymbol assembly)
    {
        foreach (var attribute in assembly.GetAttributes())
        {
            if (attribute.AttributeClass is { Name: "LuaPlatformClassAttribute" } && attribute.FindType() is { } type)
                _platformTypes.Add(type);
        }
    }
}
