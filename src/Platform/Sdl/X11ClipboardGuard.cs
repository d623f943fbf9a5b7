using System.Runtime.CompilerServices;
using System.Runtime.InteropServices;
using SDL;
using static SDL.SDL3;

namespace Platform;

/// <summary>
/// Keeps clipboard requests of other X11 programs from terminating this program.
/// Newer versions of SDL have fixed most of this, see its issues 16231 and 16245.
/// </summary>
internal static unsafe partial class X11ClipboardGuard
{
    private const int BadWindow = 3;
    private const int BadAtom = 5;
    private const int SelectionClear = 29;
    private const int SelectionNotify = 31;
    private const int AtomBits = 32;

    /// <summary>Enough to read any property. In units of four bytes.</summary>
    private const int MaxPropertyLength = int.MaxValue / 4;

    private static nint s_window;
    private static delegate* unmanaged[Cdecl]<nint, XErrorEvent*, int> s_previousErrorHandler;

    /// <summary>Whether the clipboard contains our text. Set when the game copies text, and reset when another program does.</summary>
    public static bool OwnsClipboard { get; set; }

    public static void Start(SDL_Window* window)
    {
        if (SDL_GetCurrentVideoDriver() != "x11")
            return;

        s_window = (nint)SDL_GetNumberProperty(SDL_GetWindowProperties(window), SDL_PROP_WINDOW_X11_WINDOW_NUMBER, 0);
        s_previousErrorHandler = XSetErrorHandler(&HandleError);
        SDL_SetX11EventHook(&ShouldHandleEvent, 0);
    }

    public static void Stop()
    {
        if (s_window != 0)
            XSetErrorHandler(s_previousErrorHandler);
        (s_window, OwnsClipboard) = (0, false);
    }

    /// <summary>
    /// Ignores errors about programs that requested our clipboard text, but were closed before they received it or named no valid property
    /// for it. By default, Xlib would terminate this program.
    /// </summary>
    [UnmanagedCallersOnly(CallConvs = [typeof(CallConvCdecl)])]
    private static int HandleError(nint display, XErrorEvent* error)
    {
        var isAboutOtherPrograms = error->Code is BadWindow or BadAtom && error->ResourceId != s_window;
        return isAboutOtherPrograms ? 0 : s_previousErrorHandler(display, error);
    }

    /// <summary>
    /// Drops late replies from the clipboard's previous owner. They would make SDL free our text but still
    /// send it to other programs. Replies to our own window are kept, since they belong to drag and drop.
    /// </summary>
    [UnmanagedCallersOnly(CallConvs = [typeof(CallConvCdecl)])]
    private static SDLBool ShouldHandleEvent(nint data, nint xEvent)
    {
        if (!X11Mouse.ShouldHandleEvent(xEvent))
            return false;

        var selection = (XSelectionEvent*)xEvent;
        if (selection->Type == SelectionClear)
            OwnsClipboard = false;
        return selection->Type != SelectionNotify || selection->Requestor == s_window || (!OwnsClipboard && HasNamedTypes(selection));
    }

    /// <summary>Whether all types in a reply have names. SDL reads the names, and a missing one would terminate the program.</summary>
    private static bool HasNamedTypes(XSelectionEvent* reply)
    {
        if (reply->Target != XInternAtom(reply->Display, "TARGETS", 0) || reply->Property == 0)
            return true;

        XGetWindowProperty(
            reply->Display, reply->Requestor, reply->Property, 0, MaxPropertyLength, 0, 0, out _, out var bits, out var count, out _, out var types);
        var areNamed = bits == AtomBits;
        for (nuint i = 0; i < count && areNamed; i++)
        {
            var name = XGetAtomName(reply->Display, types[i]);
            areNamed = name != 0;
            XFree(name);
        }

        XFree((nint)types);
        return areNamed;
    }

    [LibraryImport("libX11.so.6")]
    private static partial delegate* unmanaged[Cdecl]<nint, XErrorEvent*, int> XSetErrorHandler(
        delegate* unmanaged[Cdecl]<nint, XErrorEvent*, int> handler);

    [LibraryImport("libX11.so.6", StringMarshalling = StringMarshalling.Utf8)]
    private static partial nint XInternAtom(nint display, string name, int onlyIfExists);

    [LibraryImport("libX11.so.6")]
    private static partial nint XGetAtomName(nint display, nint atom);

    [LibraryImport("libX11.so.6")]
    private static partial int XGetWindowProperty(
        nint display, nint window, nint property, nint offset, nint length, int delete, nint requestedType,
        out nint type, out int bits, out nuint count, out nuint bytesLeft, out nint* values);

    [LibraryImport("libX11.so.6")]
    private static partial int XFree(nint data);

    /// <summary>The start of Xlib's XErrorEvent.</summary>
    [StructLayout(LayoutKind.Sequential)]
    private readonly struct XErrorEvent
    {
        public readonly int Type;
        public readonly nint Display;
        public readonly nint ResourceId;
        public readonly nuint Serial;
        public readonly byte Code;
    }

    /// <summary>The start of Xlib's XSelectionEvent. For other events, only the type is valid.</summary>
    [StructLayout(LayoutKind.Sequential)]
    private readonly struct XSelectionEvent
    {
        public readonly int Type;
        public readonly nuint Serial;
        public readonly int IsSent;
        public readonly nint Display;
        public readonly nint Requestor;
        public readonly nint Selection;
        public readonly nint Target;
        public readonly nint Property;
    }
}
