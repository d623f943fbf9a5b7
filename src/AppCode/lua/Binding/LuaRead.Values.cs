using System.Runtime.CompilerServices;
using System.Text;
using LuaInterface.Native;

namespace LuaInterface.Binding;

// Vectors, colors and rectangles. Scripts can also pass a table with the same fields.
internal static unsafe partial class LuaRead
{
    public static Vector2 Vector2(nint L, int index) =>
        FindComponents(L, index, CDataKind.Vector2) is var fields && fields != null
            ? new Vector2(fields[0], fields[1])
            : new Vector2(ReadField(L, index, "x"u8), ReadField(L, index, "y"u8));

    public static Vector3 Vector3(nint L, int index) =>
        FindComponents(L, index, CDataKind.Vector3) is var fields && fields != null
            ? new Vector3(fields[0], fields[1], fields[2])
            : new Vector3(ReadField(L, index, "x"u8), ReadField(L, index, "y"u8), ReadField(L, index, "z"u8));

    public static Vector4 Vector4(nint L, int index) =>
        FindComponents(L, index, CDataKind.Vector4) is var fields && fields != null
            ? new Vector4(fields[0], fields[1], fields[2], fields[3])
            : new Vector4(ReadField(L, index, "x"u8), ReadField(L, index, "y"u8), ReadField(L, index, "z"u8), ReadField(L, index, "w"u8));

    public static Quaternion Quaternion(nint L, int index) =>
        FindComponents(L, index, CDataKind.Quaternion) is var fields && fields != null
            ? new Quaternion(fields[0], fields[1], fields[2], fields[3])
            : new Quaternion(
                ReadField(L, index, "x"u8), ReadField(L, index, "y"u8), ReadField(L, index, "z"u8), ReadField(L, index, "w"u8));

    public static Color Color(nint L, int index) =>
        FindComponents(L, index, CDataKind.Color) is var fields && fields != null
            ? new Color(fields[0], fields[1], fields[2], fields[3])
            : new Color(ReadField(L, index, "r"u8), ReadField(L, index, "g"u8), ReadField(L, index, "b"u8), ReadField(L, index, "a"u8, 1));

    public static Rect Rect(nint L, int index) =>
        FindComponents(L, index, CDataKind.Rect) is var fields && fields != null
            ? new Rect(fields[0], fields[1], fields[2], fields[3])
            : new Rect(
                ReadField(L, index, "x"u8), ReadField(L, index, "y"u8), ReadField(L, index, "width"u8), ReadField(L, index, "height"u8));

    /// <summary>Whether the value is a cdata value of this kind.</summary>
    public static bool IsValue(nint L, int index, CDataKind kind) => FindComponents(L, index, kind) != null;

    /// <summary>Points to the components of a cdata value; null if the value is of another kind.</summary>
    private static float* FindComponents(nint L, int index, CDataKind kind)
    {
        if (Lua.Type(L, index) != LuaValueType.CData)
            return null;

        var value = (uint*)Lua.ToPointer(L, index);
        return *value == (uint)kind ? (float*)(value + 1) : null;
    }

    private static object? ReadCData(nint L, int index)
    {
        var value = (uint*)Lua.ToPointer(L, index);
        return (CDataKind)(*value) switch
        {
            CDataKind.Vector2 => Vector2(L, index),
            CDataKind.Vector3 => Vector3(L, index),
            CDataKind.Vector4 => Vector4(L, index),
            CDataKind.Quaternion => Quaternion(L, index),
            CDataKind.Color => Color(L, index),
            CDataKind.Rect => Rect(L, index),
            _ => null,
        };
    }

    private static string DescribeCData(nint L, int index)
    {
        var kind = *(CDataKind*)Lua.ToPointer(L, index);
        return Enum.IsDefined(kind) ? kind.ToString() : "value";
    }

    private static float ReadField(
        nint L, int index, ReadOnlySpan<byte> fieldName, float? defaultValue = null, [CallerMemberName] string typeName = "")
    {
        if (Lua.Type(L, index) != LuaValueType.Table)
            throw CreateTypeError(L, index, typeName);

        Lua.PushValue(L, index);
        LuaPush.Text(L, fieldName);
        Lua.RawGet(L, -2);
        var isMissing = IsNoneOrNil(L, -1);
        if (isMissing && defaultValue == null)
            throw new LuaArgumentException(
                $"value {index}: {typeName} expected, got table without the field {Encoding.UTF8.GetString(fieldName)}");

        var value = isMissing ? defaultValue!.Value : Single(L, -1);
        Lua.Pop(L, 2);
        return value;
    }
}
