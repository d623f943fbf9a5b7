using System.Runtime.InteropServices;
using SDL;
using static SDL.SDL3;

namespace Platform;

/// <summary>What SDL gets wrong about the mouse on an X desktop.</summary>
internal static unsafe partial class X11Mouse
{
    private const int ButtonPress = 4;
    private const int ButtonRelease = 5;
    private const int GenericEvent = 35;
    private const int ButtonCount = 3;

    /// <summary>Milliseconds for which a press may be held back.</summary>
    private const uint LongestDelay = 60_000;

    /// <summary>When the mouse itself has told its last press, in the desktop's milliseconds.</summary>
    private static uint s_lastPress;

    /// <summary>The same for the last one that SDL has left out.</summary>
    private static uint s_unheardPress;

    /// <summary>
    /// Tells SDL, as the desktop would, that the held buttons are up: their release may go to another window that takes the focus.
    /// SDL would go on waiting for it, and drop the next press.
    /// </summary>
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

    /// <summary>
    /// Whether an event is new. The mouse itself tells each press, and the desktop's pointer tells it again: a window manager may hold that
    /// back until the button is up, when SDL would take it for another click.
    /// </summary>
    public static bool TakeEvent(nint happened)
    {
        var input = (XInput*)happened;
        if (input->Head.Type != GenericEvent || input->Head.Kind != ButtonPress)
            return true;

        var press = input->Press;
        var time = (uint)press->Time;
        if (press->Device != press->Source)
            return time == s_unheardPress || s_lastPress - time > LongestDelay;

        // While another window has the focus, SDL hears only the desktop's pointer.
        if (SDL_GetKeyboardFocus() == null)
            s_unheardPress = time;
        else
            s_lastPress = time;
        return true;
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

    /// <summary>Xlib's record of what an input device tells.</summary>
    [StructLayout(LayoutKind.Sequential)]
    private readonly struct XInput
    {
        public readonly XHead Head;
        public readonly uint Cookie;
        public readonly XPress* Press;
    }

    /// <summary>The beginning of such a record about a button.</summary>
    [StructLayout(LayoutKind.Sequential)]
    private readonly struct XPress
    {
        public readonly XHead Head;
        public readonly nuint Time;
        public readonly int Device;
        public readonly int Source;
    }

    [StructLayout(LayoutKind.Sequential)]
    private readonly struct XHead
    {
        public readonly int Type;
        public readonly nuint Serial;
        public readonly int IsSent;
        public readonly nint Display;
        public readonly int Extension;
        public readonly int Kind;
    }
}
