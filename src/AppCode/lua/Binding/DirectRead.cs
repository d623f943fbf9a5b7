using System.Runtime.CompilerServices;
using System.Runtime.InteropServices;
using LuaInterface.Native;

namespace LuaInterface.Binding;

/// <summary>
/// A shorter way to read numbers and vectors, which compiled scripts take like a C function. Lua is not ready for calls
/// meanwhile, so it serves only members that run no script; one that tries fails here and is read the usual way.
/// </summary>
internal static unsafe class DirectRead
{
    /// <summary>Whether such a read is running: nothing may touch the scripts' state.</summary>
    public static bool IsRunning { get; private set; }

    public static void PushEntry(nint L) => Lua.PushAddress(L, (delegate* unmanaged[Cdecl]<void*, void*, void*, int>)&Run);

    public static void Write(void* target, double value) => *(double*)target = value;

    public static void Write(void* target, bool value) => *(double*)target = value ? 1 : 0;

    public static void Write(void* target, Vector2 value) => Fields(target, value.X, value.Y);

    public static void Write(void* target, Vector3 value)
    {
        Fields(target, value.X, value.Y);
        ((float*)target)[3] = value.Z;
    }

    public static void Write(void* target, Vector4 value) => Fields(target, value.X, value.Y, value.Z, value.W);

    public static void Write(void* target, Quaternion value) => Fields(target, value.X, value.Y, value.Z, value.W);

    public static void Write(void* target, Color value) => Fields(target, value.r, value.g, value.b, value.a);

    public static void Write(void* target, Rect value) => Fields(target, value.x, value.y, value.width, value.height);

    // The first four bytes hold the kind of the value.
    private static void Fields(void* target, float a, float b)
    {
        ((float*)target)[1] = a;
        ((float*)target)[2] = b;
    }

    private static void Fields(void* target, float a, float b, float c, float d)
    {
        Fields(target, a, b);
        ((float*)target)[3] = c;
        ((float*)target)[4] = d;
    }

    /// <returns>0 when the value was read.</returns>
    [UnmanagedCallersOnly(CallConvs = [typeof(CallConvCdecl)])]
    private static int Run(void* userData, void* read, void* target)
    {
        IsRunning = true;
        try
        {
            ((delegate*<object, void*, void>)read)(LuaObjects.Find(userData), target);
            return 0;
        }
        catch (Exception)
        {
            return 1;
        }
        finally
        {
            IsRunning = false;
        }
    }
}
