using System.Runtime.InteropServices;
using SDL;
using static SDL.SDL3;

namespace Platform;

/// <summary>
/// Notices when the Wayland desktop ends, as on logout. SDL would then wait for it forever, and may already do so before the game can quit.
/// </summary>
internal sealed unsafe partial class WaylandConnection : IDisposable
{
    /// <summary>Number of seconds after which the process is ended if the game hasn't quit.</summary>
    private const int MaxSecondsToQuit = 5;

    private readonly nint _display;
    private readonly int _socket;
    private readonly Timer _timer;
    private int _secondsSinceEnd;

    private WaylandConnection(nint display)
    {
        _display = display;
        _socket = GetSocket(display);
        _timer = new Timer(_ => EndHangingProcess(), null, 1000, 1000);
    }

    public bool HasEnded => GetError(_display) != 0;

    /// <summary>Returns null if the window doesn't use Wayland.</summary>
    public static WaylandConnection? Find(SDL_Window* window)
    {
        var display = SDL_GetPointerProperty(SDL_GetWindowProperties(window), SDL_PROP_WINDOW_WAYLAND_DISPLAY_POINTER, 0);
        return display == 0 ? null : new WaylandConnection(display);
    }

    public void Dispose() => _timer.Dispose();

    private void EndHangingProcess()
    {
        // No events are requested, so only a closed connection is reported.
        var socket = new PolledFile { Descriptor = _socket };
        if (Poll(ref socket, 1, 0) > 0 && ++_secondsSinceEnd > MaxSecondsToQuit)
            Exit(1);
    }

    [LibraryImport("libwayland-client.so.0", EntryPoint = "wl_display_get_error")]
    private static partial int GetError(nint display);

    [LibraryImport("libwayland-client.so.0", EntryPoint = "wl_display_get_fd")]
    private static partial int GetSocket(nint display);

    [LibraryImport("libc", EntryPoint = "poll")]
    private static partial int Poll(ref PolledFile files, nuint count, int timeout);

    /// <summary>Ends the process without the cleanup of libraries, which would wait for the desktop, too.</summary>
    [LibraryImport("libc", EntryPoint = "_exit")]
    private static partial void Exit(int code);

    /// <summary>The C library's pollfd.</summary>
    private struct PolledFile
    {
        public int Descriptor;
        public short RequestedEvents;
        public short Events;
    }
}
