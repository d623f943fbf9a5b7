using SDL;
using static SDL.SDL3;

namespace Platform;

/// <summary>A desktop window with an OpenGL 3.3 core context.</summary>
internal sealed unsafe class SdlWindow : IWindow, IGlSurface
{
    private const SDL_InitFlags Subsystems = SDL_InitFlags.SDL_INIT_VIDEO | SDL_InitFlags.SDL_INIT_EVENTS;

    /// <summary>Explains the failure of old drivers, whose error code players wouldn't understand.</summary>
    private const string OpenGlErrorPrefix =
        "OpenGL 3.3 is needed; if the graphics driver doesn't have it, start the game with LIBGL_ALWAYS_SOFTWARE=1 set; ";

    /// <summary>Minimum width and height. With a large scale, a maximized window isn't much higher than this.</summary>
    private const int MinSize = 360;

    /// <summary>Without a sound server, SDL needs about a millisecond to find out, or longer while all cores are busy.</summary>
    private const int MaxAudioWaitMilliseconds = 100;

    private SDL_Window* _window;
    private SDL_GLContextState* _context;
    private WaylandConnection? _wayland;
    private bool _isSoundServerHanging;

    public SdlWindow(string title, int width, int height, bool isHidden, bool isExactSize)
    {
        if (isHidden)
            SDL_SetHint(SDL_HINT_VIDEO_DRIVER, "offscreen"u8);
        else if (Environment.GetEnvironmentVariable("XDG_RUNTIME_DIR") == null)
            SDL_SetHint(SDL_HINT_VIDEO_DRIVER, "x11"u8);        // Wayland needs that folder, and would print an error without it

        // Text fields display what an input method is composing. The input method displays its own list of candidates.
        SDL_SetHint(SDL_HINT_IME_IMPLEMENTED_UI, "composition"u8);
        SDL_SetHint(SDL_HINT_APP_ID, title);

        // Makes the keypad move the caret if Num Lock is off. The first two options are SDL's defaults, which this value replaces.
        SDL_SetHint(SDL_HINT_KEYCODE_OPTIONS, "french_numbers,latin_letters,hide_numpad"u8);

        // Common in WSL setups, but indirect rendering has no OpenGL 3.3, and X11 would terminate the game.
        SDL_unsetenv_unsafe("LIBGL_ALWAYS_INDIRECT"u8);

        // By default, KDE Plasma turns off its desktop effects for all windows while the game runs.
        SDL_SetHint(SDL_HINT_VIDEO_X11_NET_WM_BYPASS_COMPOSITOR, "0"u8);

        // By default, SDL ignores the click with which the player returns to the game.
        SDL_SetHint(SDL_HINT_MOUSE_FOCUS_CLICKTHROUGH, "1"u8);
        SdlError.ThrowIfFailed(SDL_InitSubSystem(Subsystems), nameof(SDL_InitSubSystem));
        try
        {
            Open(title, width, height, isHidden, isExactSize);
        }
        catch
        {
            // Quits SDL's video system, since the next window would otherwise use this window's driver.
            Close();
            throw;
        }
    }

    public int Width { get; private set; }

    public int Height { get; private set; }

    public bool IsFocused => HasFlag(SDL_WindowFlags.SDL_WINDOW_INPUT_FOCUS);

    public bool IsMinimized => HasFlag(SDL_WindowFlags.SDL_WINDOW_MINIMIZED);

    public bool IsCloseRequested { get => field || _wayland is { HasEnded: true }; private set; }

    public string Clipboard
    {
        get => SDL_GetClipboardText() ?? "";
        set
        {
            bool isOurs = SDL_SetClipboardText(value);
            SdlError.LogIfFailed(isOurs, nameof(SDL_SetClipboardText));
            X11ClipboardGuard.OwnsClipboard = isOurs;
        }
    }

    /// <summary>Pixels per unit of the desktop's coordinates.</summary>
    private float PixelDensity => Math.Max(SDL_GetWindowPixelDensity(_window), 0.1f);

    public void PumpEvents(IInputSink sink)
    {
        // A sound server that hangs may delay one frame, but not all.
        var isLocked = SdlAudioDevice.InitializationLock.TryEnter(_isSoundServerHanging ? 0 : MaxAudioWaitMilliseconds);
        _isSoundServerHanging = !isLocked;
        try
        {
            SDL_Event sdlEvent;
            while (SDL_PollEvent(&sdlEvent))
                Handle(sdlEvent, sink);
        }
        finally
        {
            if (isLocked)
                SdlAudioDevice.InitializationLock.Exit();
        }
    }

    public void Resize(int width, int height, bool fullScreen)
    {
        SdlError.LogIfFailed(SDL_SetWindowFullscreen(_window, fullScreen), nameof(SDL_SetWindowFullscreen));
        if (!fullScreen)
        {
            var density = PixelDensity;
            width = (int)Math.Min(Math.Round(width / density), NativeWindow.MaxSize);
            height = (int)Math.Min(Math.Round(height / density), NativeWindow.MaxSize);
            SetMinimumSize(width, height);
            SdlError.LogIfFailed(SDL_SetWindowSize(_window, width, height), nameof(SDL_SetWindowSize));
        }

        SDL_SyncWindow(_window);
        UpdateSize();
    }

    public void SetIcon(Texture2D icon)
    {
        // Textures start with the bottom row, icons with the top row.
        var (width, height) = (icon.Width, icon.Height);
        var flipped = new Color32[width * height];
        for (var y = 0; y < height; y++)
            icon.Pixels.Slice(y * width, width).CopyTo(flipped.AsSpan((height - 1 - y) * width));

        fixed (Color32* first = flipped)
        {
            var surface = SDL_CreateSurfaceFrom(width, height, SDL_PixelFormat.SDL_PIXELFORMAT_ABGR8888, (nint)first, width * sizeof(Color32));

            // Not a warning, since some desktops only use the icons of installed programs.
            if (!SDL_SetWindowIcon(_window, surface))
                GameConsole.Log($"{nameof(SDL_SetWindowIcon)}: {SDL_GetError()}");
            SDL_DestroySurface(surface);
        }
    }

    public void Show()
    {
        SdlError.LogIfFailed(SDL_ShowWindow(_window), nameof(SDL_ShowWindow));
        UpdateSize();
    }

    public void SetTextInputArea(Rect? area)
    {
        if (area is not { } rect)
        {
            SdlError.LogIfFailed(SDL_StopTextInput(_window), nameof(SDL_StopTextInput));
            return;
        }

        // The width is rounded up, since SDL leaves out an empty area when text input starts on Wayland. The caret is only a pixel wide.
        var density = PixelDensity;
        var sdlArea = new SDL_Rect
        {
            x = (int)(rect.x / density),
            y = (int)((Height - rect.YMax) / density),
            w = (int)MathF.Ceiling(rect.width / density),
            h = (int)(rect.height / density),
        };
        SDL_SetTextInputArea(_window, &sdlArea, 0);
        SdlError.LogIfFailed(SDL_StartTextInput(_window), nameof(SDL_StartTextInput));
    }

    public void Present()
    {
        if (_wayland is not { HasEnded: true })
            SDL_GL_SwapWindow(_window);
    }

    public nint GetFunction(string name) => SDL_GL_GetProcAddress(name);

    public void Dispose()
    {
        if (_window != null)
            Close();
    }

    private void Open(string title, int width, int height, bool isHidden, bool isExactSize)
    {
        SetContextAttributes();

        var scale = isExactSize ? 1 : GetScale(width, height);
        _window = SDL_CreateWindow(title, (int)(width * scale), (int)(height * scale),
            SDL_WindowFlags.SDL_WINDOW_OPENGL | SDL_WindowFlags.SDL_WINDOW_RESIZABLE | SDL_WindowFlags.SDL_WINDOW_HIGH_PIXEL_DENSITY |
            SDL_WindowFlags.SDL_WINDOW_HIDDEN);
        SdlError.ThrowIfFailed(_window != null, OpenGlErrorPrefix + nameof(SDL_CreateWindow));
        if (!isHidden)
            SetMinimumSize(width, height);
        _context = SDL_GL_CreateContext(_window);
        SdlError.ThrowIfFailed(_context != null, OpenGlErrorPrefix + nameof(SDL_GL_CreateContext));

        // Vsync avoids tearing. Some drivers don't support it.
        SDL_GL_SetSwapInterval(1);
        X11ClipboardGuard.Start(_window);
        _wayland = WaylandConnection.Find(_window);
        UpdateSize();
    }

    /// <summary>
    /// Returns the factor for the size of a new window. X11 measures windows in pixels, so they would be tiny on high-density screens. On
    /// Wayland, the factor is 1, or less on small screens.
    /// </summary>
    private static float GetScale(int width, int height)
    {
        var display = SDL_GetPrimaryDisplay();
        var scale = Math.Max(SDL_GetDisplayContentScale(display), 1);

        // Some desktops don't fit windows into the screen. The rest remains for panels and the window's frame. SDL_GetDisplayUsableBounds
        // would exclude the panels, but in KDE Plasma it is wrong after the scale has changed.
        SDL_Rect screen;
        if (SDL_GetDisplayBounds(display, &screen))
            scale = Math.Min(scale, 0.85f * Math.Min((float)screen.w / width, (float)screen.h / height));
        return scale;
    }

    private void Close()
    {
        X11ClipboardGuard.Stop();
        SDL_GL_DestroyContext(_context);
        SDL_DestroyWindow(_window);
        _context = null;
        _window = null;
        SDL_QuitSubSystem(Subsystems);
        _wayland?.Dispose();
        _wayland = null;
    }

    private static void SetContextAttributes()
    {
        SDL_GL_SetAttribute(SDL_GLAttr.SDL_GL_CONTEXT_MAJOR_VERSION, 3);
        SDL_GL_SetAttribute(SDL_GLAttr.SDL_GL_CONTEXT_MINOR_VERSION, 3);
        SDL_GL_SetAttribute(SDL_GLAttr.SDL_GL_CONTEXT_PROFILE_MASK, (int)SDL_GLProfile.SDL_GL_CONTEXT_PROFILE_CORE);
        SDL_GL_SetAttribute(SDL_GLAttr.SDL_GL_DOUBLEBUFFER, 1);

        // The renderer has its own depth buffers. The window only receives finished frames.
        SDL_GL_SetAttribute(SDL_GLAttr.SDL_GL_DEPTH_SIZE, 0);
    }

    /// <summary>
    /// Limits how small players can make the window, since the text of the UI needs space. The game itself can make the window smaller.
    /// </summary>
    /// <param name="width">In the desktop's coordinates, like the height.</param>
    private void SetMinimumSize(int width, int height) =>
        SDL_SetWindowMinimumSize(_window, Math.Min(width, MinSize), Math.Min(height, MinSize));

    private bool HasFlag(SDL_WindowFlags flag) => (SDL_GetWindowFlags(_window) & flag) != 0;

    private void UpdateSize()
    {
        int width, height;
        if (SDL_GetWindowSizeInPixels(_window, &width, &height))
            (Width, Height) = (Math.Max(width, 1), Math.Max(height, 1));
    }

    private void Handle(in SDL_Event sdlEvent, IInputSink sink)
    {
        switch (sdlEvent.Type)
        {
            case SDL_EventType.SDL_EVENT_QUIT:
            case SDL_EventType.SDL_EVENT_WINDOW_CLOSE_REQUESTED:
                IsCloseRequested = true;
                break;

            case SDL_EventType.SDL_EVENT_WINDOW_PIXEL_SIZE_CHANGED:
                UpdateSize();
                ReportPointerPosition(sink);
                break;

            case SDL_EventType.SDL_EVENT_WINDOW_MOVED:
            case SDL_EventType.SDL_EVENT_WINDOW_MOUSE_ENTER:
                ReportPointerPosition(sink);
                break;

            case SDL_EventType.SDL_EVENT_WINDOW_FOCUS_LOST:
                sink.OnFocusLost();
                X11Mouse.ReleaseButtons(_window);
                break;

            case SDL_EventType.SDL_EVENT_WINDOW_MOUSE_LEAVE:
                sink.OnPointerLeft();
                break;

            case SDL_EventType.SDL_EVENT_MOUSE_MOTION:
                sink.OnPointerMoved(ToPixels(sdlEvent.motion.x, sdlEvent.motion.y));
                break;

            case SDL_EventType.SDL_EVENT_MOUSE_BUTTON_DOWN:
            case SDL_EventType.SDL_EVENT_MOUSE_BUTTON_UP:
                HandleMouseButton(sdlEvent.button, sink);
                break;

            case SDL_EventType.SDL_EVENT_MOUSE_WHEEL:
                // If the player has chosen natural scrolling, the desktop has already inverted these values.
                sink.OnWheelScrolled(new Vector2(sdlEvent.wheel.x, sdlEvent.wheel.y));
                break;

            case SDL_EventType.SDL_EVENT_FINGER_DOWN:
                HandleFinger(sdlEvent.tfinger, TouchPhase.Began, sink);
                break;

            case SDL_EventType.SDL_EVENT_FINGER_MOTION:
                HandleFinger(sdlEvent.tfinger, TouchPhase.Moved, sink);
                break;

            case SDL_EventType.SDL_EVENT_FINGER_UP:
                HandleFinger(sdlEvent.tfinger, TouchPhase.Ended, sink);
                break;

            case SDL_EventType.SDL_EVENT_FINGER_CANCELED:
                sink.OnTouchCanceled();
                HandleFinger(sdlEvent.tfinger, TouchPhase.Ended, sink);
                break;

            case SDL_EventType.SDL_EVENT_KEY_DOWN:
            case SDL_EventType.SDL_EVENT_KEY_UP:
                sink.OnKeyChanged(SdlKeys.ToKey(sdlEvent.key.key), sdlEvent.key.down, sdlEvent.key.repeat);
                break;

            case SDL_EventType.SDL_EVENT_TEXT_INPUT:
                sink.OnTextTyped(sdlEvent.text.GetText() ?? "");
                break;

            case SDL_EventType.SDL_EVENT_TEXT_EDITING:
                sink.OnTextComposed(sdlEvent.edit.GetText() ?? "");
                break;
        }
    }

    /// <summary>
    /// Reports the pointer's position in the window. SDL sends no event if only the window has moved or been resized, or if the pointer
    /// returns to the position where it left.
    /// </summary>
    private void ReportPointerPosition(IInputSink sink)
    {
        if (SDL_GetMouseFocus() != _window)
            return;

        float x, y;
        int left, top;
        SDL_GetGlobalMouseState(&x, &y);
        SDL_GetWindowPosition(_window, &left, &top);
        sink.OnPointerMoved(ToPixels(x - left, y - top));
    }

    private void HandleMouseButton(in SDL_MouseButtonEvent buttonEvent, IInputSink sink)
    {
        var button = buttonEvent.Button switch
        {
            SDLButton.SDL_BUTTON_LEFT => 0,
            SDLButton.SDL_BUTTON_RIGHT => 1,
            SDLButton.SDL_BUTTON_MIDDLE => 2,
            _ => -1,
        };
        if (button < 0)
            return;

        // There may be a click without a previous move, such as right after the window was opened.
        sink.OnPointerMoved(ToPixels(buttonEvent.x, buttonEvent.y));
        sink.OnPointerButtonChanged(button, buttonEvent.down);
    }

    private void HandleFinger(in SDL_TouchFingerEvent finger, TouchPhase phase, IInputSink sink) =>
        sink.OnFingerChanged((long)finger.fingerID, phase, new Vector2(finger.x * Width, (1 - finger.y) * Height));

    /// <summary>
    /// Converts a window position to pixels, counted from the lower left. The
    /// top edge becomes the top row, so it is still inside the window.
    /// </summary>
    private Vector2 ToPixels(float x, float y)
    {
        var density = PixelDensity;
        return new Vector2(x * density, Math.Max(Height - 1 - y * density, 0));
    }
}

/// <summary>Reports failed SDL calls, with the call's name and SDL's reason.</summary>
internal static class SdlError
{
    public static void ThrowIfFailed(bool succeeded, string functionName)
    {
        if (!succeeded)
            throw new InvalidOperationException($"{functionName}: {SDL_GetError()}");
    }

    public static void LogIfFailed(bool succeeded, string functionName)
    {
        if (!succeeded)
            GameConsole.Warn($"{functionName}: {SDL_GetError()}");
    }
}
