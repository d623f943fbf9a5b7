using SDL;

namespace Platform.Tests.Sdl;

public sealed unsafe class SdlWindowTests
{
    [Fact]
    public void Pump_ReportsPointerKeysAndText_FromLowerLeft()
    {
        using var window = NativeWindow.OpenHidden(200, 100);
        var input = new GameInput();
        window.PumpEvents(input);

        fixed (byte* text = "攻"u8)
        {
            Push(new SDL_Event { motion = new() { type = SDL_EventType.SDL_EVENT_MOUSE_MOTION, x = 30, y = 10 } });
            Push(new SDL_Event { button = new() { type = SDL_EventType.SDL_EVENT_MOUSE_BUTTON_DOWN, button = 3, down = true, x = 30, y = 10 } });
            var direction = SDL_MouseWheelDirection.SDL_MOUSEWHEEL_FLIPPED;
            Push(new SDL_Event { wheel = new() { type = SDL_EventType.SDL_EVENT_MOUSE_WHEEL, y = 2, direction = direction } });
            Push(new SDL_Event { tfinger = new() { type = SDL_EventType.SDL_EVENT_FINGER_DOWN, fingerID = (SDL_FingerID)7, x = 0.5f, y = 0.25f } });
            Push(new SDL_Event { key = new() { type = SDL_EventType.SDL_EVENT_KEY_DOWN, key = SDL_Keycode.SDLK_F10, down = true } });
            Push(new SDL_Event { text = new() { type = SDL_EventType.SDL_EVENT_TEXT_INPUT, text = text } });
            window.PumpEvents(input);
        }

        Assert.Equal(new Vector2(30, 89), input.PointerPosition);
        Assert.True(input.WasButtonPressed(1));
        Assert.Equal(new Vector2(0, 2), input.ScrollDelta);
        Assert.Equal(new Touch(7, TouchPhase.Began, new Vector2(100, 75)), Assert.Single(input.Touches));

        // What follows a press is reported in the next frame.
        input.BeginFrame();
        Assert.True(input.WasKeyPressed(Key.F10));
        Assert.Equal("攻", input.TypedText);
        Assert.False(window.IsCloseRequested);
    }

    /// <summary>The input method continues. If the text were committed here, it would be typed twice.</summary>
    [Fact]
    public void CanceledTouch_CancelsPress_ButNotComposition()
    {
        using var window = NativeWindow.OpenHidden(200, 100);
        var input = new GameInput();
        fixed (byte* text = "攻"u8)
        {
            Push(new SDL_Event { edit = new() { type = SDL_EventType.SDL_EVENT_TEXT_EDITING, text = text } });
            Push(new SDL_Event { tfinger = new() { type = SDL_EventType.SDL_EVENT_FINGER_CANCELED, fingerID = (SDL_FingerID)7 } });
            window.PumpEvents(input);
        }

        Assert.True(input.IsPressCanceled);
        Assert.Equal(("攻", ""), (input.CompositionText, input.TypedText));
    }

    [Fact]
    public void Keypad_SendsNavigationKeys_WithoutNumLock()
    {
        using var window = NativeWindow.OpenHidden(200, 100);
        var pressed = SDL3.SDL_GetKeyFromScancode(SDL_Scancode.SDL_SCANCODE_KP_7, SDL_Keymod.SDL_KMOD_NONE, key_event: true);
        Assert.Equal(Key.Home, SdlKeys.ToKey(pressed));
    }

    [Fact]
    public void Pump_UpdatesSize_WhenUserResizesWindow()
    {
        using var window = NativeWindow.OpenHidden(200, 100);
        using var windows = SDL3.SDL_GetWindows();
        SDL3.SDL_SetWindowSize(windows![0], 300, 150);
        window.PumpEvents(new GameInput());

        Assert.Equal((300, 150), (window.Width, window.Height));
    }

    [Fact]
    public void Pump_ReportsCloseRequest()
    {
        using var window = NativeWindow.OpenHidden(200, 100);

        Push(new SDL_Event { quit = new() { type = SDL_EventType.SDL_EVENT_QUIT } });
        window.PumpEvents(new GameInput());

        Assert.True(window.IsCloseRequested);
    }

    [Fact]
    public void OpenHidden_NamesRequiredOpenGl_WhenMissing()
    {
        SDL3.SDL_SetHint(SDL3.SDL_HINT_OPENGL_LIBRARY, "missing"u8);
        SDL3.SDL_SetHint(SDL3.SDL_HINT_EGL_LIBRARY, "missing"u8);
        try
        {
            var error = Assert.Throws<InvalidOperationException>(() => NativeWindow.OpenHidden(200, 100));
            Assert.Contains("OpenGL 3.3 is needed", error.Message);
        }
        finally
        {
            SDL3.SDL_ResetHint(SDL3.SDL_HINT_OPENGL_LIBRARY);
            SDL3.SDL_ResetHint(SDL3.SDL_HINT_EGL_LIBRARY);
        }
    }

    private static void Push(SDL_Event sdlEvent) => Assert.True(SDL3.SDL_PushEvent(&sdlEvent));
}
