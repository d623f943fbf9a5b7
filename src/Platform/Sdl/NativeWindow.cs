namespace Platform;

/// <summary>Opens desktop windows.</summary>
public static class NativeWindow
{
    /// <summary>
    /// Maximum width and height in pixels. This is larger than any screen. X11 terminates programs that request a size beyond 16 bits.
    /// </summary>
    public const int MaxSize = 8192;

    /// <summary>Opens a window. <see cref="GraphicsDevice.CreateOpenGl"/> creates the graphics for it.</summary>
    /// <param name="title">Also the ID by which the desktop groups the program's windows.</param>
    /// <param name="width">Width in pixels, before the desktop's scale is applied. The player can change the size at any time.</param>
    /// <param name="icon">Shown in task bars and window lists.</param>
    /// <param name="isExactSize">Whether to ignore the desktop's scale and the size of the screen.</param>
    public static IWindow Open(string title, int width, int height, Texture2D? icon = null, bool isExactSize = false)
    {
        var window = new SdlWindow(title, width, height, isHidden: false, isExactSize);
        if (icon != null)
            window.SetIcon(icon);

        // Not earlier: KDE Plasma's task bar sometimes misses an icon that is set right after the window appears.
        window.Show();
        return window;
    }

    /// <summary>Opens a window that needs no display, so tests, benchmarks and tools can render anywhere.</summary>
    public static IWindow OpenHidden(int width, int height) => new SdlWindow("", width, height, isHidden: true, isExactSize: true);
}
