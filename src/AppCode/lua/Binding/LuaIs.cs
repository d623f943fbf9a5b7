using LuaInterface.Native;

namespace LuaInterface.Binding;

/// <summary>Checks the types of arguments, to choose between overloads.</summary>
internal static class LuaIs
{
    /// <summary>The number of arguments. Trailing nils beyond the longest overload don't count.</summary>
    public static int Count(nint L, int max)
    {
        var count = Lua.GetTop(L);
        while (count > max && Lua.Type(L, count) == LuaValueType.Nil)
            count--;
        return count;
    }

    public static bool Boolean(nint L, int index) => Lua.Type(L, index) == LuaValueType.Boolean;

    public static bool Number(nint L, int index) => Lua.Type(L, index) == LuaValueType.Number;

    /// <summary>Scripts pass integers as strings if a double can't represent them exactly.</summary>
    public static bool LongInteger(nint L, int index) => Lua.Type(L, index) is LuaValueType.Number or LuaValueType.String;

    public static bool Text(nint L, int index) => Lua.Type(L, index) is LuaValueType.String or LuaValueType.Nil;

    /// <summary>Scripts can also pass bytes as a string.</summary>
    public static bool Bytes(nint L, int index) => Lua.Type(L, index) == LuaValueType.String || Collection<byte[]>(L, index, Number);

    public static bool Function(nint L, int index) => Lua.Type(L, index) is LuaValueType.Function or LuaValueType.Nil;

    public static bool Table(nint L, int index) => Lua.Type(L, index) is LuaValueType.Table or LuaValueType.Nil;

    public static bool Type(nint L, int index) => Lua.Type(L, index) is LuaValueType.Table or LuaValueType.String or LuaValueType.Nil;

    public static bool Value(nint L, int index, CDataKind kind) =>
        Lua.Type(L, index) == LuaValueType.Table || LuaRead.IsValue(L, index, kind);

    public static bool Callback<T>(nint L, int index) where T : Delegate => Function(L, index) || LuaObjects.Find(L, index) is T;

    /// <param name="checkItemType">Checks the type of a table's first item; null accepts any type.</param>
    public static bool Collection<T>(nint L, int index, Func<nint, int, bool>? checkItemType = null)
    {
        if (Lua.Type(L, index) != LuaValueType.Table)
            return LuaRead.IsNoneOrNil(L, index) || LuaObjects.Find(L, index) is T;
        if (checkItemType == null)
            return true;

        Lua.RawGetI(L, index, 1);
        var isMatch = LuaRead.IsNoneOrNil(L, Lua.GetTop(L)) || checkItemType(L, Lua.GetTop(L));
        Lua.Pop(L, 1);
        return isMatch;
    }

    public static bool Object<T>(nint L, int index) =>
        LuaRead.IsNoneOrNil(L, index) || LuaObjects.Find(L, index) is T || LuaObjects.IsDestroyed(L, index);

    public static LuaArgumentException CreateOverloadError(nint L)
    {
        var kinds = Enumerable.Range(1, Lua.GetTop(L)).Select(index => LuaRead.DescribeType(L, index));
        return new LuaArgumentException($"no overload accepts ({string.Join(", ", kinds)})");
    }
}
