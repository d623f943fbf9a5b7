using SDL;

namespace Platform.Tests.Sdl;

/// <summary>A window next to another program on an X11 desktop, where errors end a process by default.</summary>
public sealed class X11WindowTests : IDisposable
{
    private readonly X11Program _program = new();
    private readonly IWindow _window;

    public X11WindowTests()
    {
        SDL3.SDL_SetHint(SDL3.SDL_HINT_VIDEO_DRIVER, "x11"u8);
        SDL3.SDL_SetHint(SDL3.SDL_HINT_VIDEO_X11_SCALING_FACTOR, "1"u8);
        _window = NativeWindow.Open("", 200, 100);
    }

    public void Dispose()
    {
        _window.Dispose();
        _program.Dispose();
        SDL3.SDL_ResetHint(SDL3.SDL_HINT_VIDEO_DRIVER);
        SDL3.SDL_ResetHint(SDL3.SDL_HINT_VIDEO_X11_SCALING_FACTOR);
    }

    [Theory]
    [InlineData(200, 100, 300, 150)]
    [InlineData(900, 500, 816, 453)]        // would be larger than the screen
    public void Open_AppliesDesktopScale_IfWindowFits(int width, int height, int scaledWidth, int scaledHeight)
    {
        _window.Dispose();
        SDL3.SDL_SetHint(SDL3.SDL_HINT_VIDEO_X11_SCALING_FACTOR, "1.5"u8);
        using var window = NativeWindow.Open("", width, height);

        Assert.Equal((scaledWidth, scaledHeight), (window.Width, window.Height));
    }

    [Fact]
    public void UnanswerableClipboardRequests_DoNotEndGame()
    {
        _window.Clipboard = "ours";
        Pump();
        _program.RequestAndDisconnect();
        _program.RequestWithoutProperty();
        _program.WaitForResponse(Pump);
        Pump();
        Assert.Equal(0, X11Program.Errors);

        _program.Fail();
        Assert.Equal(1, X11Program.Errors);
    }

    [Fact]
    public void LateClipboardResponse_DoesNotReplaceOwnText()
    {
        _program.TakeClipboard();
        var request = _program.WaitForRequest(Pump);
        _window.Clipboard = "ours";
        _program.Respond(request);
        Pump();

        Assert.Equal("ours", _window.Clipboard);
    }

    [Fact]
    public void Clipboard_ReturnsTextOfAnotherProgram()
    {
        _program.TakeClipboard();
        var text = _program.TypeOf("UTF8_STRING");
        _program.RespondWithTypes(_program.WaitForRequest(Pump), text);
        Pump();
        var responding = Task.Run(() => _program.RespondWithText(_program.WaitForRequest(static () => Thread.Yield()), "theirs"u8));

        Assert.Equal("theirs", _window.Clipboard);

        // Not awaited, since the window has to be closed on the thread that opened it.
        Assert.True(SpinWait.SpinUntil(() => responding.IsCompletedSuccessfully, 10_000));
    }

    [Fact]
    public void UnknownClipboardType_DoesNotEndGame()
    {
        _program.TakeClipboard();
        _program.RespondWithTypes(_program.WaitForRequest(Pump), 1 << 28);
        Pump();

        Assert.Equal(0, X11Program.Errors);
    }

    [Fact]
    public void ImpossibleWindowSize_DoesNotEndGame()
    {
        _window.Resize(1 << 16, 100, fullScreen: false);

        Assert.Equal(0, X11Program.Errors);
        Assert.InRange(_window.Width, 4000, 1 << 15);
    }

    [Fact]
    public void LostFocus_EndsDrag_AndNextPressCounts()
    {
        var input = new GameInput();
        var window = FindWindow();
        _program.Focus(window);
        _program.Press(window);
        PumpUntil(input, () => input.IsButtonHeld(0));

        _program.Focus(0);
        PumpUntil(input, () => !input.IsButtonHeld(0));
        Assert.True(input.IsPressCanceled);

        _program.Focus(window);
        _program.Press(window);
        PumpUntil(input, () => input.IsButtonHeld(0));
    }

    /// <summary>
    /// The window has already read the click directly from the mouse, but such a click only counts if the window has the focus.
    /// </summary>
    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void ClickDelayedByWindowManager_CountsOnce(bool isFocused)
    {
        var input = new GameInput();
        _program.Focus(isFocused ? FindWindow() : 0);
        PumpUntil(input, () => _window.IsFocused == isFocused);
        _program.ClickLate(FindWindow());

        Assert.Equal(1, CountLeftPresses(input));
    }

    [Fact]
    public void ClickTakenByWindowManager_IsIgnored()
    {
        var input = new GameInput();
        _program.Focus(FindWindow());
        PumpUntil(input, () => _window.IsFocused);
        _program.ClickWhileGrabbed(FindWindow());

        Assert.Equal(0, CountLeftPresses(input));
    }

    [Fact]
    public unsafe void RestingPointer_FollowsAResizedWindow()
    {
        var input = new GameInput();
        using (var windows = SDL3.SDL_GetWindows())
            SDL3.SDL_WarpMouseInWindow(windows![0], 30, 10);
        PumpUntil(input, () => input.PointerPosition == new Vector2(30, 89));

        _window.Resize(200, 150, fullScreen: false);
        PumpUntil(input, () => input.PointerPosition == new Vector2(30, 139));
    }

    [Fact]
    public unsafe void Pointer_CanLeaveWindow_AndReturnToSamePosition()
    {
        var input = new GameInput();
        using var windows = SDL3.SDL_GetWindows();
        for (var i = 0; i < 2; i++)
        {
            SDL3.SDL_WarpMouseInWindow(windows![0], 30, 10);
            PumpUntil(input, () => input.IsPointerInside && input.PointerPosition == new Vector2(30, 89));
            SDL3.SDL_WarpMouseGlobal(1, 1);
            PumpUntil(input, () => !input.IsPointerInside);
        }
    }

    private static unsafe nint FindWindow()
    {
        using var windows = SDL3.SDL_GetWindows();
        return (nint)SDL3.SDL_GetNumberProperty(SDL3.SDL_GetWindowProperties(windows![0]), SDL3.SDL_PROP_WINDOW_X11_WINDOW_NUMBER, 0);
    }

    /// <summary>Counts the left button's presses until the right one is pressed.</summary>
    private int CountLeftPresses(GameInput input)
    {
        var presses = 0;
        PumpUntil(input, () =>
        {
            presses += input.WasButtonPressed(0) ? 1 : 0;
            return input.WasButtonPressed(1);
        });
        return presses;
    }

    private void PumpUntil(GameInput input, Func<bool> condition) => Assert.True(SpinWait.SpinUntil(
        () =>
        {
            input.BeginFrame();
            _window.PumpEvents(input);
            return condition();
        },
        10_000));

    private void Pump() => _window.PumpEvents(new GameInput());
}
