namespace Platform;

/// <summary>Opens the desktop's windows.</summary>
public static class NativeWindow
{
    /// <summary>Opens a window that <see cref="GraphicsDevice.OpenGl"/> can draw into.</summary>
    /// <param name="width">In pixels, as the height; the player may change both at any time.</param>
    public static IWindow Open(string title, int width, int height) => new SdlWindow(title, width, height, isHidden: false);

    /// <summary>Opens a window without a screen, so that tests, benchmarks and tools can draw anywhere.</summary>
    public static IWindow OpenHidden(int width, int height) => new SdlWindow("", width, height, isHidden: true);
}
