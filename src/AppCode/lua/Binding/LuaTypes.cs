using System.Collections;
using LuaInterface.Wrappers;

namespace LuaInterface.Binding;

/// <summary>All types that scripts can reach, by their full name in the scripts. Filled from the generated lists.</summary>
internal static class LuaTypes
{
    private static readonly List<LuaType> s_all = [];
    private static readonly Dictionary<string, int> s_ids = [];

    static LuaTypes() => AppCodeLuaTypes.AddAll();

    public static IReadOnlyList<LuaType> All => s_all;

    /// <summary>Adds a type; its place in the list is its id.</summary>
    public static void Add(LuaType type)
    {
        if (s_ids.TryAdd(type.FullName, s_all.Count))
            s_all.Add(type);
    }

    /// <summary>The id of a type; -1 when scripts can't reach it.</summary>
    public static int Find(string? fullName) => fullName != null && s_ids.TryGetValue(fullName, out var id) ? id : -1;

    /// <summary>The id of the type that tells how an object of a runtime type behaves.</summary>
    public static int Describe(Type runtimeType)
    {
        for (var type = runtimeType; type != null; type = type.BaseType)
        {
            var id = type.IsGenericType || type.IsSubclassOf(typeof(Delegate))
                ? FindByType(type)
                : Find(type.FullName?.Replace('+', '.'));
            if (id >= 0)
                return id;
        }

        return Find(runtimeType switch
        {
            _ when typeof(IDictionary).IsAssignableFrom(runtimeType) => "LuaInterface.Dictionary",
            _ when typeof(IList).IsAssignableFrom(runtimeType) => "LuaInterface.List",
            _ => "LuaInterface.Any",
        });
    }

    private static unsafe int FindByType(Type runtimeType) => s_all.FindIndex(
        type => (type.IsGeneral || type.Kind == LuaType.Kinds.Callback) && type.RuntimeType() == runtimeType);
}
