using System.Runtime.InteropServices;
using SDL;
using static SDL.SDL3;

namespace Platform;

/// <summary>Works around SDL's mouse bugs on X11.</summary>
internal static unsafe partial class X11Mouse
{
    private const int ButtonPress = 4;
    private const int ButtonRelease = 5;
    private const int GenericEvent = 35;
    private const int MouseButtonCount = 3;
    private const int AllDevices = 0;
    private const int ValuatorClass = 2;

    /// <summary>
    /// Sends SDL a release of each held button, as the X server would. The real release may go to
    /// another window that gets the focus. SDL would keep waiting for it and drop the next press.
    /// </summary>
    public static void ReleaseButtons(SDL_Window* window)
    {
        var properties = SDL_GetWindowProperties(window);
        var display = SDL_GetPointerProperty(properties, SDL_PROP_WINDOW_X11_DISPLAY_POINTER, 0);
        if (display == 0)
            return;

        var target = (nint)SDL_GetNumberProperty(properties, SDL_PROP_WINDOW_X11_WINDOW_NUMBER, 0);
        var heldButtons = (int)SDL_GetMouseState(null, null);
        for (var button = 1; button <= MouseButtonCount; button++)
        {
            if ((heldButtons & 1 << (button - 1)) == 0)
                continue;

            var released = new XButtonEvent { Type = ButtonRelease, Window = target, Button = button };
            XSendEvent(display, target, 0, 0, &released);
        }
    }

    /// <summary>
    /// Whether SDL should handle an event. X11 reports each press twice, for the mouse itself and for the desktop's pointer. Only the
    /// second report counts: it is missing if the press belongs to the window manager, which may be moving the window or showing a menu.
    /// </summary>
    public static bool ShouldHandleEvent(nint xEvent)
    {
        var cookie = (XGenericEventCookie*)xEvent;
        if (cookie->Header.Type != GenericEvent || cookie->Header.EventType != ButtonPress)
            return true;

        // SDL reads pens and the wheel, whose directions are the next buttons, directly from the device.
        var press = cookie->DeviceEvent;
        return press->DeviceId != press->SourceId || press->Button > MouseButtonCount || IsPen(cookie->Header.Display, press->DeviceId);
    }

    /// <summary>Whether a device is a pen. Like SDL, this recognizes pens by their pressure.</summary>
    private static bool IsPen(nint display, int deviceId)
    {
        // Asking for a single device would be an error if it has just been unplugged.
        var devices = XIQueryDevice(display, AllDevices, out var deviceCount);
        if (devices == null)
            return false;

        var pressure = XInternAtom(display, "Abs Pressure", 0);
        var isPen = false;
        foreach (ref readonly var device in new ReadOnlySpan<XIDeviceInfo>(devices, deviceCount))
        {
            for (var i = 0; device.Id == deviceId && i < device.ClassCount; i++)
                isPen |= device.Classes[i]->Type == ValuatorClass && device.Classes[i]->Label == pressure;
        }

        XIFreeDeviceInfo(devices);
        return isPen;
    }

    [LibraryImport("libX11.so.6")]
    private static partial int XSendEvent(nint display, nint window, int propagate, nint mask, XButtonEvent* xEvent);

    [LibraryImport("libX11.so.6", StringMarshalling = StringMarshalling.Utf8)]
    private static partial nint XInternAtom(nint display, string name, int onlyIfExists);

    [LibraryImport("libXi.so.6")]
    private static partial XIDeviceInfo* XIQueryDevice(nint display, int deviceId, out int count);

    [LibraryImport("libXi.so.6")]
    private static partial void XIFreeDeviceInfo(XIDeviceInfo* devices);

    /// <summary>Xlib's XButtonEvent, with the size of its XEvent.</summary>
    [StructLayout(LayoutKind.Sequential, Size = 192)]
    private struct XButtonEvent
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

    /// <summary>Xlib's XGenericEventCookie.</summary>
    [StructLayout(LayoutKind.Sequential)]
    private readonly struct XGenericEventCookie
    {
        public readonly XEventHeader Header;
        public readonly uint Cookie;
        public readonly XIDeviceEvent* DeviceEvent;
    }

    /// <summary>Fields of XInput's XIDeviceEvent.</summary>
    [StructLayout(LayoutKind.Explicit)]
    private readonly struct XIDeviceEvent
    {
        [FieldOffset(48)]
        public readonly int DeviceId;

        [FieldOffset(52)]
        public readonly int SourceId;

        [FieldOffset(56)]
        public readonly int Button;
    }

    /// <summary>XInput's XIDeviceInfo.</summary>
    [StructLayout(LayoutKind.Sequential)]
    private readonly struct XIDeviceInfo
    {
        public readonly int Id;
        public readonly nint Name;
        public readonly int Use;
        public readonly int Attachment;
        public readonly int IsEnabled;
        public readonly int ClassCount;
        public readonly XIValuatorClassInfo** Classes;
    }

    /// <summary>The start of XInput's XIValuatorClassInfo. Other classes only share the type.</summary>
    [StructLayout(LayoutKind.Sequential)]
    private readonly struct XIValuatorClassInfo
    {
        public readonly int Type;
        public readonly int SourceId;
        public readonly int Number;
        public readonly nint Label;
    }

    [StructLayout(LayoutKind.Sequential)]
    private readonly struct XEventHeader
    {
        public readonly int Type;
        public readonly nuint Serial;
        public readonly int IsSent;
        public readonly nint Display;
        public readonly int Extension;
        public readonly int EventType;
    }
}
