namespace Platform;

/// <summary>Opens the desktop's windows.</summary>
public static class NativeWindow
{
    /// <summary>Opens a window that <see cref="GraphicsDevice.CreateOpenGl"/> can draw into.</summary>
    /// <param name="title">Also the name by which the desktop groups the program's windows.</param>
    /// <param name="width">In pixels, as the height; the player may change both at any time.</param>
    /// <param name="icon">Stands for the window in lists and bars.</param>
    public static IWindow Open(string title, int width, int height, Texture2D? icon = null)
    {
        var window = new SdlWindow(title, width, height, isHidden: false);
        if (icon != null)
            window.SetIcon(icon);
        return window;
    }

    /// <summary>Opens a window without a screen, so that tests, benchmarks and tools can draw anywhere.</summary>
    public static IWindow OpenHidden(int width, int height) => new SdlWindow("", width, height, isHidden: true);
}
