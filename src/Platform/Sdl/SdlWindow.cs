using SDL;
using static SDL.SDL3;

namespace Platform;

/// <summary>A desktop window with an OpenGL 3.3 core context.</summary>
internal sealed unsafe partial class SdlWindow : IWindow, IGlSurface
{
    private const SDL_InitFlags Parts = SDL_InitFlags.SDL_INIT_VIDEO | SDL_InitFlags.SDL_INIT_EVENTS;

    /// <summary>Old drivers fail with a code of their own, which tells players nothing.</summary>
    private const string NeedsOpenGl = "OpenGL 3.3 is needed; ";

    /// <summary>Texts are cramped in a smaller window.</summary>
    private const int LeastWidth = 960;
    private const int LeastHeight = 540;

    /// <summary>Above any screen. X11 ends programs that ask for a size beyond 16 bits.</summary>
    private const int MostSize = 8192;

    private SDL_Window* _window;
    private SDL_GLContextState* _context;
    private bool _isTextInputOn;

    public SdlWindow(string title, int width, int height, bool isHidden)
    {
        // Wayland can't do without this folder, and its library would print that at each start.
        if (isHidden)
            SDL_SetHint(SDL_HINT_VIDEO_DRIVER, "offscreen"u8);
        else if (Environment.GetEnvironmentVariable("XDG_RUNTIME_DIR") == null)
            SDL_SetHint(SDL_HINT_VIDEO_DRIVER, "x11"u8);

        // Text fields show what an input method is working on; its list of choices is its own.
        SDL_SetHint(SDL_HINT_IME_IMPLEMENTED_UI, "composition"u8);
        SDL_SetHint(SDL_HINT_APP_ID, title);

        // Without Num Lock the keypad moves the caret. The first two are SDL's defaults, which a value of one's own would end.
        SDL_SetHint(SDL_HINT_KEYCODE_OPTIONS, "french_numbers,latin_letters,hide_numpad"u8);

        // Otherwise the click that brings the player back to the game does nothing.
        SDL_SetHint(SDL_HINT_MOUSE_FOCUS_CLICKTHROUGH, "1"u8);
        SdlError.ThrowIfFailed(SDL_InitSubSystem(Parts), nameof(SDL_InitSubSystem));
        try
        {
            Open(title, width, height, isHidden);
        }
        catch
        {
            // Otherwise the next window would find itself on this one's desktop.
            Close();
            throw;
        }
    }

    public int Width { get; private set; }

    public int Height { get; private set; }

    public bool IsFocused => HasFlag(SDL_WindowFlags.SDL_WINDOW_INPUT_FOCUS);

    public bool IsMinimised => HasFlag(SDL_WindowFlags.SDL_WINDOW_MINIMIZED);

    public bool IsCloseRequested { get; private set; }

    public string Clipboard
    {
        get => SDL_GetClipboardText() ?? "";
        set
        {
            bool isOurs = SDL_SetClipboardText(value);
            SdlError.LogIfFailed(isOurs, nameof(SDL_SetClipboardText));
            X11Guard.OwnsClipboard = isOurs;
        }
    }

    public void Resize(int width, int height, bool fullScreen)
    {
        SdlError.LogIfFailed(SDL_SetWindowFullscreen(_window, fullScreen), nameof(SDL_SetWindowFullscreen));
        if (!fullScreen)
        {
            var density = PixelDensity;
            (width, height) = ((int)Math.Min(width / density, MostSize), (int)Math.Min(height / density, MostSize));
            LimitPlayers(width, height);
            SdlError.LogIfFailed(SDL_SetWindowSize(_window, width, height), nameof(SDL_SetWindowSize));
        }

        SDL_SyncWindow(_window);
        ReadSize();
    }

    public void SetIcon(Texture2D icon)
    {
        // Pictures begin with their lowest row, windows with the highest.
        var (width, height) = (icon.Width, icon.Height);
        var turned = new Color32[width * height];
        for (var y = 0; y < height; y++)
            icon.Pixels.Slice(y * width, width).CopyTo(turned.AsSpan((height - 1 - y) * width));

        fixed (Color32* first = turned)
        {
            var surface = SDL_CreateSurfaceFrom(width, height, SDL_PixelFormat.SDL_PIXELFORMAT_ABGR8888, (nint)first, width * sizeof(Color32));

            // Some desktops take icons from installed programs only, so it is no warning.
            if (!SDL_SetWindowIcon(_window, surface))
                GameConsole.Log($"{nameof(SDL_SetWindowIcon)}: {SDL_GetError()}");
            SDL_DestroySurface(surface);
        }
    }

    public void SetTextInput(Rect? place)
    {
        if (place is { } rect)
        {
            var density = PixelDensity;
            var area = new SDL_Rect
            {
                x = (int)(rect.x / density),
                y = (int)((Height - rect.YMax) / density),
                w = (int)(rect.width / density),
                h = (int)(rect.height / density),
            };
            SDL_SetTextInputArea(_window, &area, 0);
        }

        if (_isTextInputOn == place.HasValue)
            return;

        _isTextInputOn = place.HasValue;
        if (_isTextInputOn)
            SdlError.LogIfFailed(SDL_StartTextInput(_window), nameof(SDL_StartTextInput));
        else
            SdlError.LogIfFailed(SDL_StopTextInput(_window), nameof(SDL_StopTextInput));
    }

    public void Present() => SDL_GL_SwapWindow(_window);

    public nint GetFunction(string name) => SDL_GL_GetProcAddress(name);

    public void Dispose()
    {
        if (_window != null)
            Close();
    }

    /// <summary>Pixels per unit of the desktop's own coordinates.</summary>
    private float PixelDensity => Math.Max(SDL_GetWindowPixelDensity(_window), 0.1f);

    private void Open(string title, int width, int height, bool isHidden)
    {
        SetContextAttributes();
        _window = SDL_CreateWindow(title, width, height,
            SDL_WindowFlags.SDL_WINDOW_OPENGL | SDL_WindowFlags.SDL_WINDOW_RESIZABLE | SDL_WindowFlags.SDL_WINDOW_HIGH_PIXEL_DENSITY);
        SdlError.ThrowIfFailed(_window != null, NeedsOpenGl + nameof(SDL_CreateWindow));
        if (!isHidden)
            LimitPlayers(width, height);
        _context = SDL_GL_CreateContext(_window);
        SdlError.ThrowIfFailed(_context != null, NeedsOpenGl + nameof(SDL_GL_CreateContext));

        // Waiting for the screen avoids torn pictures; some drivers can't.
        SDL_GL_SetSwapInterval(1);
        X11Guard.Start(_window);
        ReadSize();
    }

    private void Close()
    {
        X11Guard.Stop();
        SDL_GL_DestroyContext(_context);
        SDL_DestroyWindow(_window);
        _context = null;
        _window = null;
        SDL_QuitSubSystem(Parts);
    }

    private static void SetContextAttributes()
    {
        SDL_GL_SetAttribute(SDL_GLAttr.SDL_GL_CONTEXT_MAJOR_VERSION, 3);
        SDL_GL_SetAttribute(SDL_GLAttr.SDL_GL_CONTEXT_MINOR_VERSION, 3);
        SDL_GL_SetAttribute(SDL_GLAttr.SDL_GL_CONTEXT_PROFILE_MASK, (int)SDL_GLProfile.SDL_GL_CONTEXT_PROFILE_CORE);
        SDL_GL_SetAttribute(SDL_GLAttr.SDL_GL_DOUBLEBUFFER, 1);

        // The renderer draws into buffers of its own; the window only takes the finished picture.
        SDL_GL_SetAttribute(SDL_GLAttr.SDL_GL_DEPTH_SIZE, 0);
    }

    /// <summary>Players can't make the window smaller than its texts need, but the game may.</summary>
    /// <param name="width">In the desktop's own coordinates, as the height.</param>
    private void LimitPlayers(int width, int height) =>
        SDL_SetWindowMinimumSize(_window, Math.Min(width, LeastWidth), Math.Min(height, LeastHeight));

    private bool HasFlag(SDL_WindowFlags flag) => (SDL_GetWindowFlags(_window) & flag) != 0;

    private void ReadSize()
    {
        int width, height;
        if (SDL_GetWindowSizeInPixels(_window, &width, &height))
            (Width, Height) = (Math.Max(width, 1), Math.Max(height, 1));
    }
}
