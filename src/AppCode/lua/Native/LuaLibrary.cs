using System.Runtime.InteropServices;

namespace LuaInterface.Native;

/// <summary>
/// Opens the Lua library once, with its names visible to the C modules. Its compiler can only use memory within one
/// gigabyte of the library, and the runtime's heap often lies right beside the place where libraries go. The library is
/// therefore led into the middle of four free gigabytes.
/// </summary>
internal static unsafe partial class LuaLibrary
{
    private const int ResolveNow = 2;
    private const int NamesForAll = 0x100;
    private const long Gigabyte = 1L << 30;

    /// <summary>Larger than the library.</summary>
    private const long GapSize = 2L << 20;

    /// <summary>Smaller than the library.</summary>
    private const long SmallestPlug = 256L << 10;

    private static nint s_library;

    /// <summary>Whether the system has it. Where it lies in the memory is for <see cref="Open"/> to choose.</summary>
    public static bool IsInstalled
    {
        get
        {
            if (!NativeLibrary.TryLoad(Lua.Library, out var library))
                return false;
            NativeLibrary.Free(library);
            return true;
        }
    }

    public static void Open()
    {
        if (s_library == 0)
            s_library = OpenInFreeSpace();
    }

    /// <summary>Opens a further library; 0 when there is none at the path.</summary>
    public static nint OpenModule(string path) => dlopen(path, ResolveNow | NamesForAll);

    /// <summary>The address of a function; 0 when the library has none of that name.</summary>
    public static nint Find(nint library, string name) => dlsym(library, name);

    public static nint FindInLua(string name) => dlsym(s_library, name);

    private static nint OpenInFreeSpace()
    {
        // The system fills the highest gap that fits. With all higher ones plugged, that is the one in the free space.
        using var plugs = new ReservedSpace();
        if (plugs.Take(4 * Gigabyte) is var space && space != 0)
        {
            var gap = space + 2 * Gigabyte;
            plugs.GiveBack(gap, GapSize);
            for (var size = Gigabyte; size >= SmallestPlug; size /= 4)
                PlugAbove(plugs, gap + GapSize, size);
        }

        var library = dlopen(Lua.Library, ResolveNow | NamesForAll);
        if (library == 0)
            throw new DllNotFoundException($"{Lua.Library} is missing; the package libluajit-5.1-2 has it.");
        return library;
    }

    private static void PlugAbove(ReservedSpace plugs, long end, long size)
    {
        for (var place = plugs.Take(size); place != 0; place = plugs.Take(size))
        {
            if (place >= end)
                continue;

            plugs.GiveBack(place, size);
            return;
        }
    }

    [LibraryImport("libc", StringMarshalling = StringMarshalling.Utf8)]
    private static partial nint dlopen(string path, int flags);

    [LibraryImport("libc", StringMarshalling = StringMarshalling.Utf8)]
    private static partial nint dlsym(nint library, string name);
}
