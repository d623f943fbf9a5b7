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

    public static void PushEntryPoint(nint L) => Lua.PushLightUserData(L, (delegate* unmanaged[Cdecl]<void*, void*, void*, int>)&RunGetter);

    public static void Write(void* destination, double value) => *(double*)destination = value;

    public static void Write(void* destination, bool value) => *(double*)destination = value ? 1 : 0;

    public static void Write(void* destination, Vector2 value) => WriteComponents(destination, value.X, value.Y);

    public static void Write(void* destination, Vector3 value)
    {
        WriteComponents(destination, value.X, value.Y);
        ((float*)destination)[3] = value.Z;
    }

    public static void Write(void* destination, Vector4 value) => WriteComponents(destination, value.X, value.Y, value.Z, value.W);

    public static void Write(void* destination, Quaternion value) => WriteComponents(destination, value.X, value.Y, value.Z, value.W);

    public static void Write(void* destination, Color value) => WriteComponents(destination, value.r, value.g, value.b, value.a);

    public static void Write(void* destination, Rect value) => WriteComponents(destination, value.x, value.y, value.width, value.height);

    // The first four bytes contain the CDataKind.
    private static void WriteComponents(void* destination, float a, float b)
    {
        ((float*)destination)[1] = a;
        ((float*)destination)[2] = b;
    }

    private static void WriteComponents(void* destination, float a, float b, float c, float d)
    {
        WriteComponents(destination, a, b);
        ((float*)destination)[3] = c;
        ((float*)destination)[4] = d;
    }

    /// <summary>Runs a getter, which writes the value to the destination.</summary>
    /// <returns>0 on success.</returns>
    [UnmanagedCallersOnly(CallConvs = [typeof(CallConvCdecl)])]
    private static int RunGetter(void* userData, void* getter, void* destination)
    {
        IsRunning = true;
        try
        {
            ((delegate*<object, void*, void>)getter)(LuaObjects.Find(userData), destination);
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
