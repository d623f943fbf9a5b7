using System.Runtime.InteropServices;
using SDL;
using static SDL.SDL3;

namespace Platform;

/// <summary>
/// Ends what the mouse does when another window of an X desktop takes the focus. The release may go to that window: SDL would go on
/// waiting for it, and drop the next press.
/// </summary>
internal static unsafe partial class X11Mouse
{
    private const int ButtonRelease = 5;
    private const int ButtonCount = 3;

    /// <summary>Tells SDL, as the desktop would, that the held buttons are up.</summary>
    public static void ReleaseButtons(SDL_Window* window)
    {
        var properties = SDL_GetWindowProperties(window);
        var display = SDL_GetPointerProperty(properties, SDL_PROP_WINDOW_X11_DISPLAY_POINTER, 0);
        if (display == 0)
            return;

        var target = (nint)SDL_GetNumberProperty(properties, SDL_PROP_WINDOW_X11_WINDOW_NUMBER, 0);
        var held = (int)SDL_GetMouseState(null, null);
        for (var button = 1; button <= ButtonCount; button++)
        {
            if ((held & 1 << (button - 1)) == 0)
                continue;

            var released = new XButton { Type = ButtonRelease, Window = target, Button = button };
            XSendEvent(display, target, 0, 0, &released);
        }
    }

    [LibraryImport("libX11.so.6")]
    private static partial int XSendEvent(nint display, nint window, int propagate, nint mask, XButton* happened);

    /// <summary>Xlib's record of a button, as long as that of any event.</summary>
    [StructLayout(LayoutKind.Sequential, Size = 192)]
    private struct XButton
    {
        public int Type;
        public nuint Serial;
        public int IsSent;
        public nint Display;
        public nint Window;
        public nint Root;
        public nint Child;
        public nuint Time;
        public fixed int Positions[4];
        public uint State;
        public int Button;
    }
}
