using System.Runtime.CompilerServices;
using System.Runtime.InteropServices;
using LuaInterface.Native;

namespace LuaInterface.Binding;

/// <summary>
/// Getters for numbers and vectors that JIT-compiled scripts call through the FFI, which is faster than a C function. The Lua state can't
/// be used during such a call, so only members that never run scripts have such a getter. If it fails, the script calls the normal getter.
/// </summary>
internal static unsafe class FfiGetter
{
    /// <summary>Whether an FFI getter is running. The Lua state must not be used until it returns.</summary>
    public static bool IsRunning { get; private set; }

    /// <summary>Pushes the address of <see cref="Run"/>.</summary>
    public static void PushEntry(nint L) => Lua.PushLightUserData(L, (delegate* unmanaged[Cdecl]<void*, void*, void*, int>)&Run);

    public static void Write(void* target, double value) => *(double*)target = value;

    public static void Write(void* target, bool value) => *(double*)target = value ? 1 : 0;

    public static void Write(void* target, Vector2 value) => WriteFields(target, value.X, value.Y);

    public static void Write(void* target, Vector3 value)
    {
        WriteFields(target, value.X, value.Y);
        ((float*)target)[3] = value.Z;
    }

    public static void Write(void* target, Vector4 value) => WriteFields(target, value.X, value.Y, value.Z, value.W);

    public static void Write(void* target, Quaternion value) => WriteFields(target, value.X, value.Y, value.Z, value.W);

    public static void Write(void* target, Color value) => WriteFields(target, value.r, value.g, value.b, value.a);

    public static void Write(void* target, Rect value) => WriteFields(target, value.x, value.y, value.width, value.height);

    // The first four bytes contain the ValueKind.
    private static void WriteFields(void* target, float a, float b)
    {
        ((float*)target)[1] = a;
        ((float*)target)[2] = b;
    }

    private static void WriteFields(void* target, float a, float b, float c, float d)
    {
        WriteFields(target, a, b);
        ((float*)target)[3] = c;
        ((float*)target)[4] = d;
    }

    /// <summary>Runs a getter, which writes the value to the target.</summary>
    /// <returns>0 on success.</returns>
    [UnmanagedCallersOnly(CallConvs = [typeof(CallConvCdecl)])]
    private static int Run(void* userData, void* getter, void* target)
    {
        IsRunning = true;
        try
        {
            ((delegate*<object, void*, void>)getter)(LuaObjects.Find(userData), target);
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
