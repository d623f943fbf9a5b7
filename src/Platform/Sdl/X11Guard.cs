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
    private const int BitsOfAtoms = 32;

    /// <summary>In units of four bytes: all that there is.</summary>
    private const int AnyLength = int.MaxValue / 4;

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
        if (!X11Mouse.TakeEvent(happened))
            return false;

        var selection = (XSelection*)happened;
        if (selection->Type == SelectionClear)
            OwnsClipboard = false;
        return selection->Type != SelectionNotify || selection->Requestor == s_window || (!OwnsClipboard && HasNamedTypes(selection));
    }

    /// <summary>Whether the types of an answer are there. SDL looks at their names, and would end the program without one.</summary>
    private static bool HasNamedTypes(XSelection* answer)
    {
        if (answer->Target != XInternAtom(answer->Display, "TARGETS", 0) || answer->Property == 0)
            return true;

        XGetWindowProperty(
            answer->Display, answer->Requestor, answer->Property, 0, AnyLength, 0, 0, out _, out var bits, out var count, out _, out var types);
        var areNamed = bits == BitsOfAtoms;
        for (nuint i = 0; i < count && areNamed; i++)
        {
            var name = XGetAtomName(answer->Display, types[i]);
            areNamed = name != 0;
            XFree(name);
        }

        XFree((nint)types);
        return areNamed;
    }

    [LibraryImport("libX11.so.6")]
    private static partial delegate* unmanaged[Cdecl]<nint, XError*, int> XSetErrorHandler(delegate* unmanaged[Cdecl]<nint, XError*, int> handler);

    [LibraryImport("libX11.so.6", StringMarshalling = StringMarshalling.Utf8)]
    private static partial nint XInternAtom(nint display, string name, int onlyIfExists);

    [LibraryImport("libX11.so.6")]
    private static partial nint XGetAtomName(nint display, nint atom);

    [LibraryImport("libX11.so.6")]
    private static partial int XGetWindowProperty(
        nint display, nint window, nint property, nint offset, nint length, int delete, nint wantedType,
        out nint type, out int bits, out nuint count, out nuint bytesLeft, out nint* values);

    [LibraryImport("libX11.so.6")]
    private static partial int XFree(nint data);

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
        public readonly nint Selection;
        public readonly nint Target;
        public readonly nint Property;
    }
}
