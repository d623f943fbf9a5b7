using System.Runtime.CompilerServices;
using System.Runtime.InteropServices;
using SDL;
using static SDL.SDL3;

namespace Platform;

/// <summary>
/// Keeps other programs of an X desktop from ending this one through the clipboard. SDL has mended most of it after our version:
/// its issues 16231 and 16245.
/// </summary>
internal static unsafe partial class X11Guard
{
    private const int BadWindow = 3;
    private const int BadAtom = 5;
    private const int SelectionClear = 29;
    private const int SelectionNotify = 31;

    private static nint s_window;
    private static delegate* unmanaged[Cdecl]<nint, XError*, int> s_formerHandler;

    /// <summary>Whether the clipboard's text is ours: set with each text, and taken back when another program sets one.</summary>
    public static bool OwnsClipboard { get; set; }

    public static void Start(SDL_Window* window)
    {
        if (SDL_GetCurrentVideoDriver() != "x11")
            return;

        s_window = (nint)SDL_GetNumberProperty(SDL_GetWindowProperties(window), SDL_PROP_WINDOW_X11_WINDOW_NUMBER, 0);
        s_formerHandler = XSetErrorHandler(&TakeError);
        SDL_SetX11EventHook(&TakeEvent, 0);
    }

    public static void Stop()
    {
        if (s_window != 0)
            XSetErrorHandler(s_formerHandler);
        (s_window, OwnsClipboard) = (0, false);
    }

    /// <summary>
    /// Xlib would end the program when one that has asked for our text is gone before the answer, or has named no place for it.
    /// </summary>
    [UnmanagedCallersOnly(CallConvs = [typeof(CallConvCdecl)])]
    private static int TakeError(nint display, XError* error)
    {
        var isOfOthers = error->Code is BadWindow or BadAtom && error->Resource != s_window;
        return isOfOthers ? 0 : s_formerHandler(display, error);
    }

    /// <summary>
    /// Drops what the last owner of the clipboard tells too late: SDL would free our text for it, but go on handing it out.
    /// Answers to the window itself are about things dragged into it.
    /// </summary>
    [UnmanagedCallersOnly(CallConvs = [typeof(CallConvCdecl)])]
    private static SDLBool TakeEvent(nint data, nint happened)
    {
        var selection = (XSelection*)happened;
        if (selection->Type == SelectionClear)
            OwnsClipboard = false;
        return selection->Type != SelectionNotify || !OwnsClipboard || selection->Requestor == s_window;
    }

    [LibraryImport("libX11.so.6")]
    private static partial delegate* unmanaged[Cdecl]<nint, XError*, int> XSetErrorHandler(delegate* unmanaged[Cdecl]<nint, XError*, int> handler);

    /// <summary>The beginning of Xlib's record of an error.</summary>
    [StructLayout(LayoutKind.Sequential)]
    private readonly struct XError
    {
        public readonly int Type;
        public readonly nint Display;
        public readonly nint Resource;
        public readonly nuint Serial;
        public readonly byte Code;
    }

    /// <summary>The beginning of Xlib's record of an answer about the clipboard. Of other events only the type is valid.</summary>
    [StructLayout(LayoutKind.Sequential)]
    private readonly struct XSelection
    {
        public readonly int Type;
        public readonly nuint Serial;
        public readonly int IsSent;
        public readonly nint Display;
        public readonly nint Requestor;
    }
}
