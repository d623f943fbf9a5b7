using System.Runtime.CompilerServices;
using System.Text;
using LuaInterface.Native;

namespace LuaInterface.Binding;

/// <summary>Reads values that scripts pass to C# or return to it. Throws if a value has the wrong type.</summary>
internal static unsafe partial class LuaRead
{
    [MethodImpl(MethodImplOptions.AggressiveInlining)]
    public static double Number(nint L, int index)
    {
        // lua_tonumber returns 0 for invalid values, so only a 0 needs a second call.
        var value = Lua.ToNumber(L, index);
        return value != 0 || Lua.Type(L, index) == LuaValueType.Number ? value : CheckedNumber(L, index);
    }

    public static float Single(nint L, int index) => (float)Number(L, index);

    /// <summary>Truncates toward zero, like all integer conversions. NaN and numbers out of range throw.</summary>
    public static int Int32(nint L, int index)
    {
        var value = DeterministicMath.Truncate(Number(L, index));
        return value != int.MinValue ? value : CheckedInt32(L, index);
    }

    /// <summary>Scripts pass the value as a string if a double can't represent it exactly.</summary>
    public static long Int64(nint L, int index)
    {
        if (Lua.Type(L, index) != LuaValueType.String)
            return (long)Number(L, index);
        return long.TryParse(Text(L, index), out var value) ? value : throw CreateTypeError(L, index, "integer");
    }

    public static ulong UInt64(nint L, int index)
    {
        if (Lua.Type(L, index) != LuaValueType.String)
            return (ulong)Number(L, index);
        return ulong.TryParse(Text(L, index), out var value) ? value : throw CreateTypeError(L, index, "positive integer");
    }

    /// <param name="enumName">The name of the enum, for errors.</param>
    public static long EnumMember(nint L, int index, string enumName)
    {
        if (Lua.Type(L, index) == LuaValueType.Number)
            return (long)Lua.ToNumber(L, index);
        return Lua.Type(L, index) == LuaValueType.String && long.TryParse(Text(L, index), out var value)
            ? value
            : throw CreateTypeError(L, index, $"member of {enumName}");
    }

    /// <summary>Returns false for nil and false, and true for all other values.</summary>
    public static bool Boolean(nint L, int index) => Lua.ToBoolean(L, index) != 0;

    public static char Character(nint L, int index) =>
        Text(L, index) is { Length: 1 } text ? text[0] : throw CreateTypeError(L, index, "single character");

    public static string? Text(nint L, int index) => Lua.Type(L, index) switch
    {
        LuaValueType.String => Encoding.UTF8.GetString(GetStringBytes(L, index)),
        LuaValueType.Number => ConvertNumberToString(L, index),
        LuaValueType.Nil or LuaValueType.None => null,
        _ => throw CreateTypeError(L, index, "text"),
    };

    public static LuaByteBuffer Buffer(nint L, int index) => new(Bytes(L, index));

    public static byte[]? Bytes(nint L, int index)
    {
        if (Lua.Type(L, index) == LuaValueType.String)
            return GetStringBytes(L, index).ToArray();
        return IsNoneOrNil(L, index) ? null : Array(L, index, static (L, index) => (byte)Int32(L, index));
    }

    public static ILuaFunction? Function(nint L, int index) => Lua.Type(L, index) switch
    {
        LuaValueType.Function => new LuaFunction(L, index),
        LuaValueType.Nil or LuaValueType.None => null,
        _ => throw CreateTypeError(L, index, "function"),
    };

    public static ILuaTable? Table(nint L, int index) => Lua.Type(L, index) switch
    {
        LuaValueType.Table => new LuaTable(L, index),
        LuaValueType.Nil or LuaValueType.None => null,
        _ => throw CreateTypeError(L, index, "table"),
    };

    /// <summary>Returns null for nil. For a destroyed object, the result is null or compares equal to null.</summary>
    [MethodImpl(MethodImplOptions.AggressiveInlining)]
    public static T? Object<T>(nint L, int index) where T : class =>
        LuaObjects.Find(L, index) is T value ? value : ConvertToObject<T>(L, index);

    /// <summary>Reads the object whose member is accessed.</summary>
    [MethodImpl(MethodImplOptions.AggressiveInlining)]
    public static T Self<T>(nint L) where T : class =>
        LuaObjects.Find(L, 1) is T value ? value : throw CreateSelfError<T>(L);

    /// <summary>Returns a reference to the boxed struct that the script holds, so changes affect the original.</summary>
    public static ref T Struct<T>(nint L, int index) where T : struct
    {
        // Don't declare a pattern variable of type T here, since it would be a copy.
        var box = LuaObjects.Find(L, index);
        if (box is T)
            return ref Unsafe.Unbox<T>(box);
        throw CreateTypeError(L, index, typeof(T).Name);
    }

    /// <summary>Reads a type, which scripts pass as its table or full name.</summary>
    public static Type? RuntimeType(nint L, int index)
    {
        if (IsNoneOrNil(L, index))
            return null;

        var id = Lua.Type(L, index) switch
        {
            LuaValueType.String => FindTypeId(L, index),
            LuaValueType.Table => LuaState.Current!.FindTypeId(L, index),
            _ => -1,
        };
        if (id == -1)
            return LuaObjects.Find(L, index) as Type ?? throw CreateTypeError(L, index, "type");
        return LuaTypes.All[id].GetRuntimeType();
    }

    /// <summary>Reads a value of any type. Numbers become doubles, tables and functions become handles.</summary>
    public static object? Any(nint L, int index)
    {
        if (LuaObjects.Find(L, index) is { } value)
            return value;

        switch (Lua.Type(L, index))
        {
            case LuaValueType.Boolean:
                return Boolean(L, index);
            case LuaValueType.Number:
                return Lua.ToNumber(L, index);
            case LuaValueType.String:
                return Text(L, index);
            case LuaValueType.Table:
                return new LuaTable(L, index);
            case LuaValueType.Function:
                return new LuaFunction(L, index);
            case LuaValueType.CData:
                return ReadCData(L, index);
            default:
                return null;
        }
    }

    public static bool IsNoneOrNil(nint L, int index) => Lua.Type(L, index) is LuaValueType.Nil or LuaValueType.None;

    public static LuaArgumentException CreateTypeError(nint L, int index, string expected) =>
        new($"value {index}: {expected} expected, got {DescribeType(L, index)}");

    public static string DescribeType(nint L, int index) => Lua.Type(L, index) switch
    {
        LuaValueType.Nil or LuaValueType.None => "nil",
        LuaValueType.String => "text",
        LuaValueType.CData => DescribeCData(L, index),
        LuaValueType.Table when LuaState.Current!.FindTypeId(L, index) is >= 0 and var id => "the type " + LuaTypes.All[id].Name,
        LuaValueType.UserData when LuaObjects.IsDestroyed(L, index) => "destroyed object",
        LuaValueType.UserData => LuaObjects.Find(L, index)?.GetType().Name ?? "userdata",
        var kind => kind.ToString().ToLowerInvariant(),
    };

    /// <summary>Returns a type's name for error messages. For callbacks, it is the name in scripts, such as System.Action_bool.</summary>
    private static string GetScriptName(Type type)
    {
        var known = LuaTypes.All[LuaTypes.FindNearestId(type)];
        return known.Kind == LuaType.Kinds.Callback ? known.FullName : type.Name;
    }

    private static LuaArgumentException CreateSelfError<T>(nint L) =>
        new($"{CreateTypeError(L, 1, typeof(T).Name).Message}; methods are called on an object, with ':'");

    private static int FindTypeId(nint L, int index)
    {
        var name = Text(L, index)!;
        var id = LuaTypes.FindId(name);
        return id >= 0
            ? id
            : throw new LuaArgumentException(
                $"value {index}: there is no type '{name}'{SimilarNames.FormatHint(name, LuaTypes.All.Select(static type => type.FullName))}");
    }

    private static T? ConvertToObject<T>(nint L, int index) where T : class
    {
        if (IsNoneOrNil(L, index) || LuaObjects.IsDestroyed(L, index))
            return null;

        // Accept strings and numbers for parameters of types such as object and IComparable.
        return Any(L, index) as T ?? throw CreateTypeError(L, index, GetScriptName(typeof(T)));
    }

    private static double CheckedNumber(nint L, int index)
    {
        // A result of 0 is correct for strings such as "0".
        if (Lua.Type(L, index) == LuaValueType.String && double.TryParse(Text(L, index), out var value))
            return value;
        throw CreateTypeError(L, index, "number");
    }

    private static int CheckedInt32(nint L, int index)
    {
        var number = Number(L, index);
        return number is > -2147483649.0 and <= int.MinValue
            ? int.MinValue
            : throw new LuaArgumentException($"value {index}: {number} is not a 32-bit integer");
    }

    private static ReadOnlySpan<byte> GetStringBytes(nint L, int index)
    {
        var text = Lua.GetString(L, index, out var length);
        return new ReadOnlySpan<byte>(text, (int)length);
    }

    /// <summary>
    /// Copies the value first, because lua_tolstring converts a number in place, which would break an iteration with lua_next.
    /// </summary>
    private static string ConvertNumberToString(nint L, int index)
    {
        // Lua writes only 14 digits, which isn't enough for long IDs.
        var number = Lua.ToNumber(L, index);
        if ((long)number == number)
            return ((long)number).ToString();

        Lua.PushValue(L, index);
        var text = Encoding.UTF8.GetString(Lua.ConvertToString(L, -1, out var length), (int)length);
        Lua.Pop(L, 1);
        return text;
    }
}

/// <summary>The exception for invalid arguments in a call from a script.</summary>
internal sealed class LuaArgumentException(string message) : Exception(message);
