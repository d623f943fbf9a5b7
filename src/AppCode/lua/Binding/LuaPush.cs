using System.Buffers;
using System.Text;
using GameEngine.SceneNS;
using LuaInterface.Native;

namespace LuaInterface.Binding;

/// <summary>Passes values to scripts by pushing them onto the Lua stack.</summary>
internal static unsafe class LuaPush
{
    /// <summary>Longer strings are encoded in a rented array instead of a stackalloc buffer.</summary>
    private const int MaxStackAllocBytes = 256;

    /// <summary>A double represents all integers from minus this value to this value exactly.</summary>
    private const long MaxExactInteger = 1L << 53;

    public static void Number(nint L, double value) => Lua.PushNumber(L, value);

    /// <summary>Pushes a string if a double can't represent the value exactly.</summary>
    public static void Int64(nint L, long value)
    {
        if (value is >= -MaxExactInteger and <= MaxExactInteger)
            Lua.PushNumber(L, value);
        else
            Text(L, value.ToString());
    }

    public static void UInt64(nint L, ulong value)
    {
        if (value <= MaxExactInteger)
            Lua.PushNumber(L, value);
        else
            Text(L, value.ToString());
    }

    public static void Boolean(nint L, bool value) => Lua.PushBoolean(L, value ? 1 : 0);

    public static void Text(nint L, string? value)
    {
        if (value == null)
            Lua.PushNil(L);
        else
            Text(L, value.AsSpan());
    }

    public static void Text(nint L, ReadOnlySpan<char> value)
    {
        var size = Encoding.UTF8.GetMaxByteCount(value.Length);
        if (size <= MaxStackAllocBytes)
        {
            Span<byte> bytes = stackalloc byte[MaxStackAllocBytes];
            Text(L, bytes[..Encoding.UTF8.GetBytes(value, bytes)]);
            return;
        }

        var rented = ArrayPool<byte>.Shared.Rent(size);
        Text(L, rented.AsSpan(0, Encoding.UTF8.GetBytes(value, rented)));
        ArrayPool<byte>.Shared.Return(rented);
    }

    /// <summary>The string contains exactly these bytes, including zeros.</summary>
    public static void Text(nint L, ReadOnlySpan<byte> value)
    {
        fixed (byte* bytes = value)
            Lua.PushString(L, bytes, (nuint)value.Length);
    }

    public static void Buffer(nint L, LuaByteBuffer value) => Text(L, value.Span);

    /// <summary>Pushes nil for null and for destroyed objects.</summary>
    public static void Object(nint L, object? value)
    {
        if (value is null or EngineObject { IsDestroyed: true })
            Lua.PushNil(L);
        else if (value is LuaHandle handle)
            handle.Push(L);
        else
            LuaObjects.Push(L, value);
    }

    /// <summary>
    /// Pushes a value of unknown type. Numbers, strings, booleans and vectors become Lua values, anything else an object.
    /// </summary>
    public static void Any(nint L, object? value)
    {
        switch (value)
        {
            case null:
                Lua.PushNil(L);
                break;
            case string text:
                Text(L, text);
                break;
            case bool boolean:
                Boolean(L, boolean);
                break;
            case double or float or int or uint or short or ushort or byte or sbyte:
                Lua.PushNumber(L, ((IConvertible)value).ToDouble(null));
                break;
            case long number:
                Int64(L, number);
                break;
            case ulong number:
                UInt64(L, number);
                break;
            case LuaByteBuffer buffer:
                Buffer(L, buffer);
                break;
            case ValueType:
                PushValueType(L, value);
                break;
            default:
                Object(L, value);
                break;
        }
    }

    /// <summary>Pushes the items as a Lua table, starting at index 1.</summary>
    public static void Sequence(nint L, LuaSequence items)
    {
        if (items.Values == null)
        {
            Lua.PushNil(L);
            return;
        }

        Lua.NewTable(L, 0, 0);
        var key = 0;
        foreach (var item in items.Values)
        {
            Any(L, item);
            Lua.RawSetI(L, -2, ++key);
        }
    }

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

    public static void Vector2(nint L, Vector2 value) => PushCData(L, LuaResultKind.Vector2, value.X, value.Y);

    public static void Vector3(nint L, Vector3 value) => PushCData(L, LuaResultKind.Vector3, value.X, value.Y, value.Z);

    public static void Vector4(nint L, Vector4 value) => PushCData(L, LuaResultKind.Vector4, value.X, value.Y, value.Z, value.W);

    public static void Quaternion(nint L, Quaternion value) =>
        PushCData(L, LuaResultKind.Quaternion, value.X, value.Y, value.Z, value.W);

    public static void Color(nint L, Color value) => PushCData(L, LuaResultKind.Color, value.r, value.g, value.b, value.a);

    public static void Rect(nint L, Rect value) => PushCData(L, LuaResultKind.Rect, value.x, value.y, value.width, value.height);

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
    private static void PushCData(nint L, LuaResultKind kind, float a, float b, float c = 0, float d = 0) =>
        LuaState.Current!.PushCData(L, kind, a, b, c, d);

    private static void PushValueType(nint L, object value)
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
