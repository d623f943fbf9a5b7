using System.Collections.Concurrent;
using System.Reflection;
using System.Runtime.CompilerServices;

namespace Platform;

/// <summary>Determines which types and members templates store.</summary>
internal static class SavedTypes
{
    private const BindingFlags DeclaredMemberFlags =
        BindingFlags.Instance | BindingFlags.Public | BindingFlags.NonPublic | BindingFlags.DeclaredOnly;

    private static readonly ConcurrentDictionary<Type, SavedKind> s_kindsByType = [];
    private static readonly ConcurrentDictionary<Type, SavedMember[]> s_membersByType = [];

    public static SavedKind GetKind(Type type) =>
        s_kindsByType.TryGetValue(type, out var kind) ? kind : s_kindsByType[type] = FindKind(type);

    /// <summary>Returns the stored members: base classes first, and within a class fields before properties.</summary>
    public static SavedMember[] GetMembers(Type type) => s_membersByType.GetOrAdd(type, static type => FindMembers(type));

    private static SavedKind FindKind(Type type)
    {
        if (type.IsPrimitive || type.IsEnum || type == typeof(string) || type == typeof(Curve) || type.IsAssignableTo(typeof(Asset)))
            return SavedKind.Plain;
        if (type.IsAssignableTo(typeof(EngineObject)))
            return SavedKind.Reference;
        if (type.IsArray)
            return GetCollectionKind(type.GetElementType()!, SavedKind.Array);
        if (type.IsGenericType && type.GetGenericTypeDefinition() == typeof(List<>))
            return GetCollectionKind(type.GetGenericArguments()[0], SavedKind.List);
        if (type.IsValueType)
            return IsPlainStructure(type) ? SavedKind.Plain : SavedKind.Record;
        return IsPlainData(type) ? SavedKind.Record : SavedKind.None;
    }

    /// <summary>
    /// Whether all fields of a class can be stored. Other classes, such as those with delegates, are stored only in members with a
    /// <see cref="SavedAttribute"/>.
    /// </summary>
    private static bool IsPlainData(Type type)
    {
        if (type.Namespace?.StartsWith(nameof(System), StringComparison.Ordinal) == true || type.GetConstructor([]) == null)
            return false;

        // Set before checking the fields, since a field may lead back to this type.
        s_kindsByType[type] = SavedKind.Record;
        for (var current = type; current != typeof(object); current = current.BaseType!)
        {
            if (current.GetFields(DeclaredMemberFlags).Any(static field => GetKind(field.FieldType) == SavedKind.None))
                return false;
        }

        return true;
    }

    private static SavedKind GetCollectionKind(Type elementType, SavedKind collectionKind) =>
        GetKind(elementType) == SavedKind.None ? SavedKind.None : collectionKind;

    private static bool IsPlainStructure(Type type)
    {
        foreach (var field in type.GetFields(BindingFlags.Instance | BindingFlags.Public | BindingFlags.NonPublic))
        {
            if (GetKind(field.FieldType) != SavedKind.Plain)
                return false;
        }

        return true;
    }

    private static SavedMember[] FindMembers(Type type)
    {
        var members = new List<SavedMember>();
        if (type.BaseType is { } parent && parent != typeof(object) && parent != typeof(ValueType))
            members.AddRange(GetMembers(parent));

        var ownMembers = type.GetMembers(DeclaredMemberFlags).Where(IsSaved).Select(static member => new SavedMember(member));
        members.AddRange(ownMembers.OrderBy(static member => member.Info.MetadataToken));
        return [.. members];
    }

    private static bool IsSaved(MemberInfo member)
    {
        if (member is not (FieldInfo or PropertyInfo) || member.IsDefined(typeof(CompilerGeneratedAttribute)))
            return false;

        var isMarkedSaved = member.GetCustomAttribute<SavedAttribute>()?.IsSaved;
        if (member is FieldInfo field)
        {
            return isMarkedSaved ?? field is { IsPublic: true, IsInitOnly: false }
                && GetKind(field.FieldType) != SavedKind.None;
        }

        return isMarkedSaved ?? false;
    }
}
