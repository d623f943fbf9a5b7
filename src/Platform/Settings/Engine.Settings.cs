namespace Platform;

public sealed partial class Engine
{
    /// <summary>Values that are kept between runs.</summary>
    public SettingsStore Settings { get; }
}
