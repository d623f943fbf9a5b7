using System.Runtime.CompilerServices;
using System.Text;
using LuaInterface.Native;

namespace LuaInterface.Binding;

// Vectors, colors and rectangles. Scripts can also pass a table with the same fields.
internal static unsafe partial class LuaRead
{
    public static Vector2 Vector2(nint L, int index) =>
        FindComponents(L, index, ValueKind.Vector2) is var fields && fields != null
            ? new Vector2(fields[0], fields[1])
            : new Vector2(Field(L, index, "x"u8), Field(L, index, "y"u8));

    public static Vector3 Vector3(nint L, int index) =>
        FindComponents(L, index, ValueKind.Vector3) is var fields && fields != null
            ? new Vector3(fields[0], fields[1], fields[2])
            : new Vector3(Field(L, index, "x"u8), Field(L, index, "y"u8), Field(L, index, "z"u8));

    public static Vector4 Vector4(nint L, int index) =>
        FindComponents(L, index, ValueKind.Vector4) is var fields && fields != null
            ? new Vector4(fields[0], fields[1], fields[2], fields[3])
            : new Vector4(Field(L, index, "x"u8), Field(L, index, "y"u8), Field(L, index, "z"u8), Field(L, index, "w"u8));

    public static Quaternion Quaternion(nint L, int index) =>
        FindComponents(L, index, ValueKind.Quaternion) is var fields && fields != null
            ? new Quaternion(fields[0], fields[1], fields[2], fields[3])
            : new Quaternion(Field(L, index, "x"u8), Field(L, index, "y"u8), Field(L, index, "z"u8), Field(L, index, "w"u8));

    public static Color Color(nint L, int index) =>
        FindComponents(L, index, ValueKind.Color) is var fields && fields != null
            ? new Color(fields[0], fields[1], fields[2], fields[3])
            : new Color(Field(L, index, "r"u8), Field(L, index, "g"u8), Field(L, index, "b"u8), Field(L, index, "a"u8, 1));

    public static Rect Rect(nint L, int index) =>
        FindComponents(L, index, ValueKind.Rect) is var fields && fields != null
            ? new Rect(fields[0], fields[1], fields[2], fields[3])
            : new Rect(Field(L, index, "x"u8), Field(L, index, "y"u8), Field(L, index, "width"u8), Field(L, index, "height"u8));

    /// <summary>Whether the value is a cdata value of this kind.</summary>
    public static bool IsValue(nint L, int index, ValueKind kind) => FindComponents(L, index, kind) != null;

    /// <summary>Points to the components of a cdata value; null if the value is of another kind.</summary>
    private static float* FindComponents(nint L, int index, ValueKind kind)
    {
        if (Lua.Type(L, index) != LuaValueType.CData)
            return null;

        var value = (uint*)Lua.ToPointer(L, index);
        return *value == (uint)kind ? (float*)(value + 1) : null;
    }

    private static object? AnyValue(nint L, int index)
    {
        var value = (uint*)Lua.ToPointer(L, index);
        return (ValueKind)(*value) switch
        {
            ValueKind.Vector2 => Vector2(L, index),
            ValueKind.Vector3 => Vector3(L, index),
            ValueKind.Vector4 => Vector4(L, index),
            ValueKind.Quaternion => Quaternion(L, index),
            ValueKind.Color => Color(L, index),
            ValueKind.Rect => Rect(L, index),
            _ => null,
        };
    }

    private static string DescribeValue(nint L, int index)
    {
        var kind = *(ValueKind*)Lua.ToPointer(L, index);
        return Enum.IsDefined(kind) ? kind.ToString() : "value";
    }

    private static float Field(nint L, int index, ReadOnlySpan<byte> name, float? defaultValue = null, [CallerMemberName] string type = "")
    {
        if (Lua.Type(L, index) != LuaValueType.Table)
            throw WrongType(L, index, type);

        Lua.PushValue(L, index);
        LuaPush.Text(L, name);
        Lua.RawGet(L, -2);
        var isMissing = IsNoneOrNil(L, -1);
        if (isMissing && defaultValue == null)
            throw new LuaArgumentException($"value {index}: {type} expected, got table without the field {Encoding.UTF8.GetString(name)}");

        var value = isMissing ? defaultValue!.Value : Single(L, -1);
        Lua.Pop(L, 2);
        return value;
    }
}
