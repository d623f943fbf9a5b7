using System.Collections;
using System.Reflection;
using LuaInterface.Wrappers;

namespace LuaInterface.Binding;

/// <summary>All types that scripts can use, by their full name. Generated code registers them.</summary>
internal static class LuaTypes
{
    private const BindingFlags AllMembers =
        BindingFlags.Public | BindingFlags.Instance | BindingFlags.Static | BindingFlags.FlattenHierarchy;

    private static readonly List<LuaType> s_types = [];
    private static readonly Dictionary<string, int> s_idsByFullName = [];

    static LuaTypes() => AppCodeLuaTypes.AddAll();

    public static IReadOnlyList<LuaType> All => s_types;

    /// <summary>Adds a type. Its ID is its index in <see cref="All"/>.</summary>
    public static void Add(LuaType type)
    {
        if (s_idsByFullName.TryAdd(type.FullName, s_types.Count))
            s_types.Add(type);
    }

    /// <summary>The ID of a type; -1 if scripts can't use it.</summary>
    public static int FindId(string? fullName) => fullName != null && s_idsByFullName.TryGetValue(fullName, out var id) ? id : -1;

    /// <summary>
    /// The ID of the type that provides the members of an object: the nearest base class that
    /// scripts can use, or a general collection type.
    /// </summary>
    public static int FindNearestId(Type runtimeType)
    {
        for (var type = runtimeType; type != null; type = type.BaseType)
        {
            var id = type.IsGenericType || type.IsSubclassOf(typeof(Delegate))
                ? FindIdByType(type)
                : FindId(type.FullName?.Replace('+', '.'));
            if (id >= 0)
                return id;
        }

        return FindId(runtimeType switch
        {
            _ when typeof(IDictionary).IsAssignableFrom(runtimeType) => "LuaInterface.Dictionary",
            _ when typeof(IList).IsAssignableFrom(runtimeType) => "LuaInterface.List",
            _ => "LuaInterface.Any",
        });
    }

    /// <summary>
    /// The names of all members that scripts can use or, if <paramref name="onlyWritable"/> is true, of those that they can set.
    /// </summary>
    public static unsafe IEnumerable<string> GetMemberNames(LuaType type, bool onlyWritable)
    {
        var names = type.GetRuntimeType == null ? [] : type.GetRuntimeType().GetMembers(AllMembers).Select(static member => member.Name);
        return names.Where(name => FindMember(type, name) is var member
            && (onlyWritable ? member.Setter != 0 : member.Kind != LuaMember.MemberKind.None));
    }

    private static unsafe LuaMember FindMember(LuaType? type, string name)
    {
        for (; type?.Find != null; type = FindId(type.Base) is var id and >= 0 ? s_types[id] : null)
        {
            if (type.Find(name) is { Kind: not LuaMember.MemberKind.None } member)
                return member;
        }

        return default;
    }

    private static unsafe int FindIdByType(Type runtimeType) => s_types.FindIndex(
        type => (type.IsGeneric || type.Kind == LuaType.Kinds.Callback) && type.GetRuntimeType() == runtimeType);
}
