using System.Buffers;
using System.Text;
using LuaInterface.Native;

namespace LuaInterface.Binding;

/// <summary>Passes values to scripts by pushing them onto the Lua stack.</summary>
internal static unsafe partial class LuaPush
{
    private const int MaxStackText = 256;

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
        if (size <= MaxStackText)
        {
            Span<byte> bytes = stackalloc byte[MaxStackText];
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
            Lua.PushText(L, bytes, (nuint)value.Length);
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
                AnyValue(L, value);
                break;
            default:
                Object(L, value);
                break;
        }
    }

    /// <summary>Pushes the items as a Lua table, starting at index 1.</summary>
    public static void Items(nint L, LuaItems items)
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
            Lua.SetItem(L, -2, ++key);
        }
    }
}
