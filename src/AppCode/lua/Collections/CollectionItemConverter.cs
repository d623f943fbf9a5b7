/*
 * Converts values from scripts to the item, key or value type of a .NET collection, so that List
 * and Dictionary can store them or look them up. The entry points find the target type by
 * reflection and pass it to Convert, which picks a rule by the value's own type and leaves numbers
 * to ConvertNumber and vectors to ConvertVector. A value that no rule fits comes back unchanged,
 * and the collection then accepts or rejects it.
 */
using System.Collections;
using GameEngine.SceneNS;

namespace LuaInterface;

/// <summary>Converts Lua values to the item type of a collection.</summary>
internal static class CollectionItemConverter
{
    /// <summary>
    /// ConvertVector switches on the index in this array, so the order here and the cases there
    /// have to change together.
    /// </summary>
    private static readonly Type[] s_vectorTypes = [typeof(Vector2), typeof(Vector3), typeof(Vector4), typeof(Vector2i), typeof(Vector3i)];

    public static object? ConvertItem(IList list, object? value) =>
        Convert(value, list is Array ? list.GetType().GetElementType() : GetTypeArgument(list, 0));

    public static object? ConvertKey(IDictionary items, object? key) => Convert(key, GetTypeArgument(items, 0));

    public static object? ConvertValue(IDictionary items, object? value) => Convert(value, GetTypeArgument(items, 1));

    private static Type? GetTypeArgument(object collection, int index)
    {
        // Empty for a non-generic collection and for a class that merely derives from a generic
        // one; the resulting null turns the conversion off.
        var arguments = collection.GetType().GenericTypeArguments;
        return index < arguments.Length ? arguments[index] : null;
    }

    /// <summary>
    /// The order matters: a value that already fits is kept, so a double in a List&lt;object&gt;
    /// stays a double. A string can carry a long that a double would round, such as
    /// 9007199254740993.
    /// </summary>
    private static object? Convert(object? value, Type? targetType) => value switch
    {
        null => null,
        _ when targetType == null || targetType.IsInstanceOfType(value) => value,
        double number => ConvertNumber(number, targetType),
        string text when targetType == typeof(long) && long.TryParse(text, out var number) => number,
        string text when targetType == typeof(ulong) && ulong.TryParse(text, out var number) => number,
        string { Length: 1 } text when targetType == typeof(char) => text[0],
        Color color when targetType == typeof(Color32) => (Color32)color,
        Vector2 vector => ConvertVector(new Vector4(vector, 0, 0), targetType) ?? value,
        Vector3 vector => ConvertVector(new Vector4(vector, 0), targetType) ?? value,
        ILuaTable fields => ConvertVector(
            new Vector4(GetNumber(fields, "x"), GetNumber(fields, "y"), GetNumber(fields, "z"), GetNumber(fields, "w")), targetType)
            ?? value,
        _ => value,
    };

    /// <summary>
    /// A missing or non-numeric field counts as 0, so {x=1, y=2} becomes (1, 2, 0) for a Vector3.
    /// </summary>
    private static float GetNumber(ILuaTable fields, string name) => fields[name] is double number ? (float)number : 0;

    /// <summary>Returns null if the type isn't a vector.</summary>
    private static object? ConvertVector(Vector4 value, Type targetType) => Array.IndexOf(s_vectorTypes, targetType) switch
    {
        0 => new Vector2(value.X, value.Y),
        1 => new Vector3(value.X, value.Y, value.Z),
        2 => value,
        3 => new Vector2i(DeterministicMath.Truncate(value.X), DeterministicMath.Truncate(value.Y)),
        4 => new Vector3i(DeterministicMath.Truncate(value.X), DeterministicMath.Truncate(value.Y), DeterministicMath.Truncate(value.Z)),
        _ => null,
    };

    private static object ConvertNumber(double number, Type targetType)
    {
        // Enums come first because GetTypeCode reports their underlying type: for LuaArgType, 2.0
        // would otherwise become the byte 2 instead of String.
        if (targetType.IsEnum)
            return Enum.ToObject(targetType, (long)number);

        // Without the cast to object, the switch would convert all results to double.
        return Type.GetTypeCode(targetType) switch
        {
            TypeCode.Single => (object)(float)number,
            TypeCode.Int32 => DeterministicMath.Truncate(number),
            TypeCode.Int64 => (long)number,
            TypeCode.UInt64 => (ulong)number,
            TypeCode.UInt32 => (uint)number,
            TypeCode.Int16 => (short)number,
            TypeCode.UInt16 => (ushort)number,
            TypeCode.Byte => (byte)number,
            TypeCode.SByte => (sbyte)number,
            _ => number,
        };
    }
}
