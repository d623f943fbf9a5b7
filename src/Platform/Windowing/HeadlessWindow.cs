namespace Platform;

/// <summary>A window that nobody sees. Tests set its state and queue its input.</summary>
public sealed class HeadlessWindow(int width = 1280, int height = 720) : IWindow
{
    /// <summary>What the next pump hands over.</summary>
    public Queue<Action<IInputSink>> Events { get; } = new();

    public int Width { get; set; } = width;

    public int Height { get; set; } = height;

    public bool IsFocused { get; set; } = true;

    /// <summary>Where the input method would write; none while it rests.</summary>
    public Rect? TextInput { get; private set; }

    public bool IsMinimised { get; set; }

    public bool IsCloseRequested { get; set; }

    public string Clipboard { get; set; } = "";

    public void Pump(IInputSink sink)
    {
        while (Events.TryDequeue(out var happened))
            happened(sink);
    }

    public void Resize(int width, int height, bool fullScreen) => (Width, Height) = (width, height);

    public void SetTextInput(Rect? place) => TextInput = place;

    public void Present()
    {
    }

    public void Dispose()
    {
    }
}
