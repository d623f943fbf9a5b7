using System.Reflection;

namespace Platform;

/// <summary>Copies stored values of one type. The method is chosen once per type, so copying needs no reflection.</summary>
internal static class ValueCopier<T>
{
    public static readonly Func<T, CopyMap, T> Copy = (Func<T, CopyMap, T>)ValueCopier.Create(typeof(T));
}

/// <summary>Creates the copy function for a type.</summary>
internal static class ValueCopier
{
    public static Delegate Create(Type type) => SavedTypes.GetKind(type) switch
    {
        SavedKind.Reference => Bind(nameof(CopyReference), type, type),
        SavedKind.Array => Bind(nameof(CopyArray), type, type.GetElementType()!),
        SavedKind.List => Bind(nameof(CopyList), type, type.GetGenericArguments()[0]),
        SavedKind.Record when type.IsValueType => Bind(nameof(CopyStructure), type, type),
        SavedKind.Plain => Bind(nameof(ReturnUnchanged), type, type),
        _ => Bind(nameof(CopyRecord), type, type),
    };

    private static Delegate Bind(string methodName, Type valueType, Type typeArgument)
    {
        var method = typeof(ValueCopier).GetMethod(methodName, BindingFlags.Static | BindingFlags.NonPublic)!;
        return method.MakeGenericMethod(typeArgument)
            .CreateDelegate(typeof(Func<,,>).MakeGenericType(valueType, typeof(CopyMap), valueType));
    }

    private static T ReturnUnchanged<T>(T value, CopyMap map) => value;

    private static T? CopyReference<T>(T? value, CopyMap map) where T : EngineObject => map.GetCopyOrOriginal(value);

    private static T[]? CopyArray<T>(T[]? values, CopyMap map)
    {
        if (values == null)
            return null;

        var copies = new T[values.Length];
        var copy = ValueCopier<T>.Copy;
        for (var i = 0; i < copies.Length; i++)
            copies[i] = copy(values[i], map);
        return copies;
    }

    private static List<T>? CopyList<T>(List<T>? values, CopyMap map)
    {
        if (values == null)
            return null;

        var copies = new List<T>(values.Count);
        var copy = ValueCopier<T>.Copy;
        foreach (var value in values)
            copies.Add(copy(value, map));
        return copies;
    }

    private static T CopyStructure<T>(T value, CopyMap map) where T : struct
    {
        object copy = value;
        TypeCopier.Get(typeof(T)).CopyMembers(value, copy, map);
        return (T)copy;
    }

    private static T? CopyRecord<T>(T? value, CopyMap map) where T : class
    {
        if (value == null)
            return null;

        if (map.FindRecordCopy(value) is { } known)
            return (T)known;

        var copier = TypeCopier.Get(value.GetType());
        var copy = copier.CreateInstance();
        map.AddRecord(value, copy);
        copier.CopyMembers(value, copy, map);
        return (T)copy;
    }
}
