namespace Platform;

/// <summary>The native window. Sizes are in pixels, positions count from the lower left corner.</summary>
public interface IWindow : IDisposable
{
    int Width { get; }

    int Height { get; }

    bool IsFocused { get; }

    bool IsMinimised { get; }

    bool IsCloseRequested { get; }

    string Clipboard { get; set; }

    /// <summary>Hands over what has happened since the last call.</summary>
    void Pump(IInputSink sink);

    void Resize(int width, int height, bool fullScreen);

    /// <summary>Lets the system's input method write at a place; without a place it rests.</summary>
    void SetTextInput(Rect? place);

    /// <summary>Shows the finished picture.</summary>
    void Present();
}
