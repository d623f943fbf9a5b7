namespace Platform;

/// <summary>A window without a display. Tests set its state and queue its input.</summary>
public sealed class HeadlessWindow(int width = 1280, int height = 720) : IWindow
{
    /// <summary>The input that the next call of <see cref="PumpEvents"/> sends.</summary>
    public Queue<Action<IInputSink>> PendingEvents { get; } = new();

    public int Width { get; set; } = width;

    public int Height { get; set; } = height;

    public bool IsFocused { get; set; } = true;

    /// <summary>The area that was passed to <see cref="SetTextInputArea"/>.</summary>
    public Rect? TextInputArea { get; private set; }

    public bool IsMinimized { get; set; }

    public bool IsCloseRequested { get; set; }

    public string Clipboard { get; set; } = "";

    public void PumpEvents(IInputSink sink)
    {
        while (PendingEvents.TryDequeue(out var input))
            input(sink);
    }

    public void Resize(int width, int height, bool fullScreen) => (Width, Height) = (width, height);

    public void SetTextInputArea(Rect? area) => TextInputArea = area;

    public void Present()
    {
    }

    public void Dispose()
    {
    }
}
