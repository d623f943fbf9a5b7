/*
 * Turns a script's double into the numeric or enum type of a list's items or a dictionary's keys
 * and values, which it reads from the collection by reflection. Unlike CollectionItemConverter, it
 * passes strings, vectors and tables through unchanged.
 */
using System.Collections;

namespace LuaInterface;

/// <summary>Turns the doubles of scripts into the numbers that a collection holds.</summary>
internal static class ItemConverter
{
    /// <summary>
    /// An array has no generic type arguments, so its element type is used instead.
    /// </summary>
    public static object? ForList(IList list, object? value) =>
        Convert(value, list is Array ? list.GetType().GetElementType() : Argument(list, 0));

    public static object? ForKey(IDictionary items, object? key) => Convert(key, Argument(items, 0));

    public static object? ForValue(IDictionary items, object? value) => Convert(value, Argument(items, 1));

    private static Type? Argument(object collection, int index)
    {
        var arguments = collection.GetType().GenericTypeArguments;
        return index < arguments.Length ? arguments[index] : null;
    }

    private static object? Convert(object? value, Type? type)
    {
        if (value is not double number || type == null)
            return value;
        if (type.IsEnum)
            return Enum.ToObject(type, (long)number);

        // The last case has the type object, so each number is boxed as its own type; with the
        // double there, the other cases would become doubles too.
        return Type.GetTypeCode(type) switch
        {
            TypeCode.Single => (float)number,
            TypeCode.Int32 => Numbers.Truncate(number),
            TypeCode.Int64 => (long)number,
            TypeCode.UInt64 => (ulong)number,
            TypeCode.UInt32 => (uint)number,
            TypeCode.Int16 => (short)number,
            TypeCode.UInt16 => (ushort)number,
            TypeCode.Byte => (byte)number,
            TypeCode.SByte => (sbyte)number,
            _ => value,
        };
    }
}
