using System.Reflection;
using Plugins.Base;

// Finds and adds components by the names of their types.
public static partial class UGUITools
{
    private const string EngineNamespacePrefix = nameof(Platform) + ".";

    private static readonly Assembly s_gameAssembly = typeof(UGUITools).Assembly;
    private static readonly Assembly s_engineAssembly = typeof(Component).Assembly;

    /// <summary>Searches the game's types first, then the engine's UI types, then its other types.</summary>
    public static Type? GetTypeFromAssembly(string name) =>
        GetTypeFromAssemblyGame(name) ?? GetTypeFromAssemblyEngineUI(name) ?? GetTypeFromAssemblyEngine(name);

    /// <param name="name">Full name, including the namespace.</param>
    public static Type? GetTypeFromAssemblyGame(string name) => string.IsNullOrEmpty(name) ? null : s_gameAssembly.GetType(name);

    /// <param name="name">With or without the namespace.</param>
    public static Type? GetTypeFromAssemblyEngineUI(string name) => FindEngineType(name) is { } type && IsUIType(type) ? type : null;

    /// <param name="name">With or without the namespace.</param>
    public static Type? GetTypeFromAssemblyEngine(string name) => FindEngineType(name) is { } type && !IsUIType(type) ? type : null;

    /// <exception cref="ArgumentException">No component has this name.</exception>
    public static Component AddComponent(SceneObject go, string name) =>
        go.AddComponent(GetTypeFromAssembly(name) ?? throw new ArgumentException($"No component is called {name}", nameof(name)));

    /// <summary>Returns the object's component of that type, adding it if necessary.</summary>
    public static Component? AddMissingComponent(SceneObject go, string name)
    {
        if (FindComponent(go, name) is Component existing)
            return existing;
        if (GetTypeFromAssembly(name) is { IsAbstract: false } type && type.IsSubclassOf(typeof(Component)))
            return go.AddComponent(type);

        BaseLogger.Error("AddMissiongComponent {0} can't find type", name);
        return null;
    }

    /// <summary>Returns the object's component of that type, adding it if necessary.</summary>
    [LuaVisible(false)]
    public static T AddMissingComponent<T>(SceneObject go) where T : Component, new()
    {
        var component = go.GetComponent<T>();
        return component != null ? component : go.AddComponent<T>();
    }

    /// <summary>Returns the full name of the object's type, without the engine's namespace and without a leading "UI".</summary>
    public static string GetTypeName(object? obj)
    {
        if (IsNil(obj))
            return "Null";

        var name = obj!.GetType().FullName!;
        if (name.StartsWith("UI", StringComparison.Ordinal))
            return name[2..];
        return name.StartsWith(EngineNamespacePrefix, StringComparison.Ordinal) ? name[EngineNamespacePrefix.Length..] : name;
    }

    /// <summary>Returns the name of a method and its owner's type, for logs.</summary>
    public static string GetFuncName(object? obj, string? method)
    {
        if (IsNil(obj))
            return "<null>";

        var name = obj!.GetType().FullName!;
        var slash = name.LastIndexOf('/');
        if (slash > 0)
            name = name[(slash + 1)..];
        return string.IsNullOrEmpty(method) ? name : $"{name}/{method}";
    }

    private static Type? FindEngineType(string name) => string.IsNullOrEmpty(name)
        ? null
        : s_engineAssembly.GetType(name.StartsWith(EngineNamespacePrefix, StringComparison.Ordinal) ? name : EngineNamespacePrefix + name);

    private static bool IsUIType(Type type) => type.IsSubclassOf(typeof(UIComponent));

    /// <summary>Returns the object's first component whose type, or one of its base types, has that name.</summary>
    private static Component? FindComponent(SceneObject go, string typeName)
    {
        foreach (var component in go.Components)
        {
            for (var type = component.GetType(); type != typeof(object); type = type.BaseType!)
            {
                if (type.Name == typeName || type.FullName == typeName)
                    return component;
            }
        }

        return null;
    }
}
