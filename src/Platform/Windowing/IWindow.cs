namespace Platform;

/// <summary>The native window. Sizes are in pixels, and positions start at the lower left corner.</summary>
public interface IWindow : IDisposable
{
    int Width { get; }

    int Height { get; }

    bool IsFocused { get; }

    bool IsMinimized { get; }

    bool IsCloseRequested { get; }

    string Clipboard { get; set; }

    /// <summary>Passes all input since the last call to the sink.</summary>
    void PumpEvents(IInputSink sink);

    void Resize(int width, int height, bool fullScreen);

    /// <summary>Turns on text input and places the input method's window next to this area. Null turns it off.</summary>
    void SetTextInputArea(Rect? area);

    /// <summary>Shows the finished frame.</summary>
    void Present();
}
