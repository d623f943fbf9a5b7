using System.Runtime.InteropServices;

namespace LuaInterface.Native;

/// <summary>
/// Loads the Lua library once, with its symbols visible to C modules. The JIT compiler can only use memory within 1 GB of the library, but
/// the .NET heap often occupies that range. The library is therefore placed in the middle of 4 GB of free address space.
/// </summary>
internal static unsafe partial class LuaLibrary
{
    private const int ResolveNow = 2;
    private const int GlobalSymbols = 0x100;
    private const long Gigabyte = 1L << 30;

    /// <summary>Must be larger than the library.</summary>
    private const long LibraryGapSize = 2L << 20;

    /// <summary>Smaller gaps stay open. Must be smaller than the library so that it doesn't fit into them.</summary>
    private const long MinPlugSize = 256L << 10;

    private static nint s_libraryHandle;

    /// <summary>Whether the library can be loaded. Unloads it again, since <see cref="Open"/> has to choose its address.</summary>
    public static bool IsInstalled
    {
        get
        {
            if (!TryLoad(out var library))
                return false;
            NativeLibrary.Free(library);
            return true;
        }
    }

    public static void Open()
    {
        if (s_libraryHandle == 0)
            s_libraryHandle = LoadAtFreeAddress();
    }

    /// <summary>Loads the library of a C module. Returns 0 if that fails.</summary>
    public static nint LoadModuleLibrary(string path) => dlopen(path, ResolveNow | GlobalSymbols);

    /// <summary>Returns a function's address, or 0 if the library doesn't export it.</summary>
    public static nint FindSymbol(nint library, string name) => dlsym(library, name);

    public static nint FindLuaSymbol(string name) => dlsym(s_libraryHandle, name);

    private static nint LoadAtFreeAddress()
    {
        // The system loads the library into the highest gap that fits. So leave a gap in the middle of the reserved space and plug all
        // higher gaps.
        using var plugs = new ReservedAddressSpace();
        if (plugs.Reserve(4 * Gigabyte) is var space && space != 0)
        {
            var gap = space + 2 * Gigabyte;
            plugs.Release(gap, LibraryGapSize);
            for (var size = Gigabyte; size >= MinPlugSize; size /= 4)
                PlugGapsAbove(plugs, gap + LibraryGapSize, size);
        }

        if (!TryLoad(out _))
            throw new DllNotFoundException($"{Lua.LibraryName} is missing; the package libluajit-5.1-2 has it.");

        // Returns the loaded library and makes its symbols visible.
        return dlopen(Lua.LibraryName, ResolveNow | GlobalSymbols);
    }

    /// <summary>Searches the program's own folder first, as the functions in <see cref="Lua"/> do.</summary>
    private static bool TryLoad(out nint library) => NativeLibrary.TryLoad(Lua.LibraryName, typeof(Lua).Assembly, null, out library);

    /// <summary>Reserves blocks above the gap until no more of this size fit there, so that the system returns a lower address.</summary>
    private static void PlugGapsAbove(ReservedAddressSpace plugs, long gapEnd, long plugSize)
    {
        for (var address = plugs.Reserve(plugSize); address != 0; address = plugs.Reserve(plugSize))
        {
            if (address >= gapEnd)
                continue;

            plugs.Release(address, plugSize);
            return;
        }
    }

    [LibraryImport("libc", StringMarshalling = StringMarshalling.Utf8)]
    private static partial nint dlopen(string path, int flags);

    [LibraryImport("libc", StringMarshalling = StringMarshalling.Utf8)]
    private static partial nint dlsym(nint library, string name);
}
