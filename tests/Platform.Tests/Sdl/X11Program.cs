using System.Diagnostics;
using System.Runtime.CompilerServices;
using System.Runtime.InteropServices;

namespace Platform.Tests.Sdl;

/// <summary>Simulates another program on a virtual X11 desktop. Windows that are opened meanwhile are on the same desktop.</summary>
internal sealed unsafe partial class X11Program : IDisposable
{
    private const int ButtonPress = 4;
    private const int SelectionRequest = 30;
    private const int SelectionNotify = 31;

    private static int s_errors;

    private readonly Process _desktop;
    private readonly nint _display;
    private readonly nint _window;
    private readonly nint _clipboard;

    public X11Program()
    {
        // The server exits with its last client.
        var start = new ProcessStartInfo("Xvfb", "-displayfd 1 -terminate -screen 0 960x540x24") { RedirectStandardOutput = true };
        _desktop = Process.Start(start)!;

        // .NET has its own copy of the environment variables, which native libraries don't see.
        setenv("DISPLAY", ":" + _desktop.StandardOutput.ReadLine(), 1);
        s_errors = 0;
        XSetErrorHandler(&CountError);
        _display = XOpenDisplay(null);
        _window = OpenWindow(_display, width: 1);
        _clipboard = XInternAtom(_display, "CLIPBOARD", 0);
    }

    /// <summary>The number of X11 errors. By default, each of them would end this process.</summary>
    public static int Errors => s_errors;

    /// <summary>Causes an error that is unrelated to the clipboard.</summary>
    public void Fail()
    {
        OpenWindow(_display, width: 0);
        XSync(_display, 0);
    }

    /// <summary>Requests the clipboard's text, and disconnects immediately.</summary>
    public void RequestAndDisconnect()
    {
        var display = XOpenDisplay(null);
        RequestText(display, OpenWindow(display, width: 1), XInternAtom(display, "MINE", 0));
        XCloseDisplay(display);
    }

    /// <summary>Requests the clipboard's text without naming a target property, as old programs do.</summary>
    public void RequestWithoutProperty() => RequestText(_display, _window, property: 0);

    /// <summary>Gives a window the keyboard focus; 0 takes it away from all windows.</summary>
    public void Focus(nint window)
    {
        XSetInputFocus(_display, window, 0, 0);
        XSync(_display, 0);
    }

    /// <summary>Presses the left mouse button over a window.</summary>
    public void Press(nint window)
    {
        var xEvent = stackalloc nint[24];
        new Span<nint>(xEvent, 24).Clear();
        xEvent[0] = ButtonPress;
        xEvent[4] = window;
        xEvent[10] = (nint)1 << 32;
        XSendEvent(_display, window, 0, 0, xEvent);
        XSync(_display, 0);
    }

    /// <summary>
    /// Clicks on a window with the left and the right button. Like some window managers, the program holds the left press back until the
    /// release.
    /// </summary>
    public void ClickLate(nint window)
    {
        const int left = 1, right = 3, anyModifier = 1 << 15, presses = 4, replay = 2;
        XWarpPointer(_display, 0, window, 0, 0, 0, 0, 10, 10);
        XGrabButton(_display, left, anyModifier, window, 0, presses, pointerMode: 0, keyboardMode: 1, 0, 0);
        Click(left);
        XAllowEvents(_display, replay, 0);
        Click(right);
    }

    /// <summary>
    /// Clicks on a window with the left button and then with the right. Like a window manager that moves a window or shows a menu, the
    /// program takes the first click for itself.
    /// </summary>
    public void ClickWhileGrabbed(nint window)
    {
        const int left = 1, right = 3, presses = 4;
        XWarpPointer(_display, 0, window, 0, 0, 0, 0, 10, 10);
        XGrabPointer(_display, XDefaultRootWindow(_display), 0, presses, pointerMode: 1, keyboardMode: 1, 0, 0, 0);
        Click(left);
        XUngrabPointer(_display, 0);
        Click(right);
    }

    /// <summary>Becomes the owner of the clipboard.</summary>
    public void TakeClipboard()
    {
        XSetSelectionOwner(_display, _clipboard, _window, 0);
        XSync(_display, 0);
    }

    public nint TypeOf(string name) => XInternAtom(_display, name, 0);

    /// <summary>Waits for a request for its clipboard text.</summary>
    public nint[] WaitForRequest(Action meanwhile) => WaitFor(SelectionRequest, meanwhile);

    public void WaitForResponse(Action meanwhile) => WaitFor(SelectionNotify, meanwhile);

    /// <summary>Responds with the types in which its text is available.</summary>
    public void RespondWithTypes(nint[] request, params ReadOnlySpan<nint> types)
    {
        fixed (void* values = types)
            XChangeProperty(_display, request[5], request[8], XInternAtom(_display, "ATOM", 0), 32, 0, values, types.Length);
        Respond(request);
    }

    public void RespondWithText(nint[] request, ReadOnlySpan<byte> text)
    {
        fixed (void* values = text)
            XChangeProperty(_display, request[5], request[8], request[7], 8, 0, values, text.Length);
        Respond(request);
    }

    public void Respond(nint[] request)
    {
        // The response leaves out the owner, which is the fifth field.
        var response = stackalloc nint[24];
        request.AsSpan(5).CopyTo(new Span<nint>(response + 4, 5));
        response[0] = SelectionNotify;
        XSendEvent(_display, request[5], 0, 0, response);
        XSync(_display, 0);
    }

    public void Dispose()
    {
        XCloseDisplay(_display);
        XSetErrorHandler(null);
        _desktop.Dispose();
    }

    [UnmanagedCallersOnly(CallConvs = [typeof(CallConvCdecl)])]
    private static int CountError(nint display, nint error) => ++s_errors;

    private static nint OpenWindow(nint display, uint width) =>
        XCreateSimpleWindow(display, XDefaultRootWindow(display), 0, 0, width, 1, 0, 0, 0);

    private void RequestText(nint display, nint window, nint property)
    {
        XConvertSelection(display, _clipboard, XInternAtom(display, "UTF8_STRING", 0), property, window, 0);
        XSync(display, 0);
    }

    private void Click(uint button)
    {
        XTestFakeButtonEvent(_display, button, isDown: 1, 0);
        XTestFakeButtonEvent(_display, button, isDown: 0, 0);
        XSync(_display, 0);
    }

    private nint[] WaitFor(int type, Action meanwhile)
    {
        var xEvent = stackalloc nint[24];
        for (var waiting = Stopwatch.StartNew(); waiting.Elapsed.TotalSeconds < 10; meanwhile())
        {
            while (XPending(_display) > 0)
            {
                XNextEvent(_display, xEvent);
                if ((int)xEvent[0] == type)
                    return new ReadOnlySpan<nint>(xEvent, 10).ToArray();
            }
        }

        throw new TimeoutException("The window does not answer.");
    }

    [LibraryImport("libc", StringMarshalling = StringMarshalling.Utf8)]
    private static partial int setenv(string name, string value, int replace);

    [LibraryImport("libX11.so.6")]
    private static partial nint XSetErrorHandler(delegate* unmanaged[Cdecl]<nint, nint, int> handler);

    [LibraryImport("libX11.so.6", StringMarshalling = StringMarshalling.Utf8)]
    private static partial nint XOpenDisplay(string? name);

    [LibraryImport("libX11.so.6")]
    private static partial int XCloseDisplay(nint display);

    [LibraryImport("libX11.so.6")]
    private static partial nint XDefaultRootWindow(nint display);

    [LibraryImport("libX11.so.6")]
    private static partial nint XCreateSimpleWindow(nint display, nint parent, int x, int y, uint width, uint height, uint border, nuint borderColor, nuint color);

    [LibraryImport("libX11.so.6", StringMarshalling = StringMarshalling.Utf8)]
    private static partial nint XInternAtom(nint display, string name, int onlyIfExists);

    [LibraryImport("libX11.so.6")]
    private static partial int XConvertSelection(nint display, nint selection, nint target, nint property, nint requestor, nint time);

    [LibraryImport("libX11.so.6")]
    private static partial int XChangeProperty(nint display, nint window, nint property, nint type, int bits, int mode, void* values, int count);

    [LibraryImport("libX11.so.6")]
    private static partial int XSetSelectionOwner(nint display, nint selection, nint owner, nint time);

    [LibraryImport("libX11.so.6")]
    private static partial int XSetInputFocus(nint display, nint window, int revertTo, nint time);

    [LibraryImport("libX11.so.6")]
    private static partial int XWarpPointer(nint display, nint from, nint to, int fromX, int fromY, uint width, uint height, int x, int y);

    [LibraryImport("libX11.so.6")]
    private static partial int XGrabButton(
        nint display, uint button, uint modifiers, nint window, int ownerToo, uint events, int pointerMode, int keyboardMode, nint area, nint cursor);

    [LibraryImport("libX11.so.6")]
    private static partial int XGrabPointer(
        nint display, nint window, int ownerToo, uint events, int pointerMode, int keyboardMode, nint area, nint cursor, nint time);

    [LibraryImport("libX11.so.6")]
    private static partial int XUngrabPointer(nint display, nint time);

    [LibraryImport("libX11.so.6")]
    private static partial int XAllowEvents(nint display, int mode, nint time);

    [LibraryImport("libXtst.so.6")]
    private static partial int XTestFakeButtonEvent(nint display, uint button, int isDown, nuint delay);

    [LibraryImport("libX11.so.6")]
    private static partial int XPending(nint display);

    [LibraryImport("libX11.so.6")]
    private static partial int XNextEvent(nint display, nint* xEvent);

    [LibraryImport("libX11.so.6")]
    private static partial int XSendEvent(nint display, nint window, int propagate, nint mask, nint* xEvent);

    [LibraryImport("libX11.so.6")]
    private static partial int XSync(nint display, int discard);
}
