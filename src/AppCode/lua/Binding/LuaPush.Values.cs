using GameEngine.SceneNS;
using LuaInterface.Native;

namespace LuaInterface.Binding;

// Vectors, colors and rectangles.
internal static partial class LuaPush
{
    // If a function returns a single vector, it pushes only the components. Its Lua wrapper creates
    // the vector, which saves a call into Lua.

    public static int Numbers(nint L, Vector2 value) => Numbers(L, value.X, value.Y);

    public static int Numbers(nint L, Vector3 value)
    {
        Lua.PushNumber(L, value.X);
        Lua.PushNumber(L, value.Y);
        Lua.PushNumber(L, value.Z);
        return 3;
    }

    public static int Numbers(nint L, Vector4 value) => Numbers(L, value.X, value.Y, value.Z, value.W);

    public static int Numbers(nint L, Quaternion value) => Numbers(L, value.X, value.Y, value.Z, value.W);

    public static int Numbers(nint L, Color value) => Numbers(L, value.r, value.g, value.b, value.a);

    public static int Numbers(nint L, Rect value) => Numbers(L, value.x, value.y, value.width, value.height);

    public static void Vector2(nint L, Vector2 value) => Value(L, LuaResult.Vector2, value.X, value.Y);

    public static void Vector3(nint L, Vector3 value) => Value(L, LuaResult.Vector3, value.X, value.Y, value.Z);

    public static void Vector4(nint L, Vector4 value) => Value(L, LuaResult.Vector4, value.X, value.Y, value.Z, value.W);

    public static void Quaternion(nint L, Quaternion value) =>
        Value(L, LuaResult.Quaternion, value.X, value.Y, value.Z, value.W);

    public static void Color(nint L, Color value) => Value(L, LuaResult.Color, value.r, value.g, value.b, value.a);

    public static void Rect(nint L, Rect value) => Value(L, LuaResult.Rect, value.x, value.y, value.width, value.height);

    private static int Numbers(nint L, float a, float b)
    {
        Lua.PushNumber(L, a);
        Lua.PushNumber(L, b);
        return 2;
    }

    private static int Numbers(nint L, float a, float b, float c, float d)
    {
        Numbers(L, a, b);
        return Numbers(L, c, d) + 2;
    }

    /// <summary>Calls a Lua function to create the value, since the C API can't create cdata.</summary>
    private static void Value(nint L, LuaResult kind, float a, float b, float c = 0, float d = 0) =>
        LuaState.Current!.PushValue(L, kind, a, b, c, d);

    private static void AnyValue(nint L, object value)
    {
        switch (value)
        {
            case Vector2 vector:
                Vector2(L, vector);
                break;
            case Vector3 vector:
                Vector3(L, vector);
                break;
            case Vector4 vector:
                Vector4(L, vector);
                break;
            case Quaternion rotation:
                Quaternion(L, rotation);
                break;
            case Color color:
                Color(L, color);
                break;
            case Color32 color:
                Color(L, color);
                break;
            case Rect rect:
                Rect(L, rect);
                break;
            case Vector2i cell:
                Vector2(L, new Vector2(cell.x, cell.y));
                break;
            case Vector3i cell:
                Vector3(L, new Vector3(cell.x, cell.y, cell.z));
                break;
            case char character:
                Text(L, character.ToString());
                break;
            case Enum member:
                Int64(L, ((IConvertible)member).ToInt64(null));
                break;
            default:
                LuaObjects.Push(L, value);
                break;
        }
    }
}
