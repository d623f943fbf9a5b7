namespace Platform;

/// <summary>Gives up smooth edges on machines that are too slow for them.</summary>
/// <param name="isSoftware">Whether nothing waits for the screen's beat, so that a slow picture is known at once.</param>
internal sealed class SampleChoice(int most, bool isSoftware)
{
    private const int Patience = 90;

    /// <summary>What a picture may take.</summary>
    private readonly double _seconds = isSoftware ? 1.0 / 60 : 0.025;
    private int _slowFrames;

    /// <summary>Without a window manager no window ever gets the focus.</summary>
    private bool _wasFocused;

    /// <summary>Samples a pixel of the window's picture.</summary>
    public int Samples { get; private set; } = most;

    /// <summary>Notes how long a picture took; slow ones must outnumber the others by far.</summary>
    public void Note(TimeSpan time, bool isFocused)
    {
        // Desktops let a window that nobody sees wait, however fast it draws.
        _wasFocused |= isFocused;
        if (_wasFocused && !isFocused)
            return;

        _slowFrames = Math.Max(_slowFrames + (time.TotalSeconds > _seconds ? 1 : -1), 0);
        if (_slowFrames >= Patience)
            Samples = 1;
    }
}
