using System.Reflection;

namespace Platform;

/// <summary>Finds component types by the names in content files.</summary>
public static class ComponentTypes
{
    private static readonly Assembly s_platformAssembly = typeof(ComponentTypes).Assembly;
    private static readonly Dictionary<string, Type?> s_typesByName = [];

    /// <summary>Searches this assembly and all loaded ones that reference it. Returns null for an unknown name.</summary>
    public static Type? FindByName(string name)
    {
        lock (s_typesByName)
        {
            if (!s_typesByName.TryGetValue(name, out var type) || type == null)
                s_typesByName[name] = type = SearchAssemblies(name);
            return type;
        }
    }

    /// <summary>Names of all component types, without namespaces.</summary>
    internal static IEnumerable<string> GetComponentNames() =>
        GetDependentAssemblies().Prepend(s_platformAssembly)
            .SelectMany(static assembly => assembly.GetTypes()).Where(IsComponent).Select(static type => type.Name);

    private static Type? SearchAssemblies(string name)
    {
        if (s_platformAssembly.GetType($"{nameof(Platform)}.{name}") is { } own && IsComponent(own))
            return own;

        var assemblies = GetDependentAssemblies().ToArray();
        foreach (var assembly in assemblies)
        {
            if (assembly.GetType(name) is { } exact && IsComponent(exact))
                return exact;
        }

        var matches = assemblies.SelectMany(static assembly => assembly.GetTypes())
            .Where(type => type.Name == name && IsComponent(type)).ToArray();
        if (matches.Length > 1)
            throw new ContentException(name, $"is ambiguous: {string.Join(" or ", matches.Select(static type => type.FullName))}");
        return matches.FirstOrDefault();
    }

    private static bool IsComponent(Type type) => type.IsSubclassOf(typeof(Component)) && !type.IsAbstract;

    private static IEnumerable<Assembly> GetDependentAssemblies() => AppDomain.CurrentDomain.GetAssemblies().Where(static assembly =>
        !assembly.IsDynamic && assembly.GetReferencedAssemblies().Any(static name => name.Name == s_platformAssembly.GetName().Name));
}
