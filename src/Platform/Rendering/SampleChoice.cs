namespace Platform;

/// <summary>Gives up smooth edges on machines that are too slow for them.</summary>
internal sealed class SampleChoice(int most)
{
    private const double SlowSeconds = 0.025;
    private const int Patience = 90;

    private int _slowFrames;

    /// <summary>Samples a pixel of the window's picture.</summary>
    public int Samples { get; private set; } = most;

    /// <summary>Notes how long a picture took; slow ones must outnumber the others by far.</summary>
    public void Note(TimeSpan time)
    {
        _slowFrames = Math.Max(_slowFrames + (time.TotalSeconds > SlowSeconds ? 1 : -1), 0);
        if (_slowFrames >= Patience)
            Samples = 1;
    }
}
