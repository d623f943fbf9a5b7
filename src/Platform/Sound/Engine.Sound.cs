namespace Platform;

public sealed partial class Engine
{
    public SoundSystem Sound { get; }
}
