namespace Platform;

public sealed partial class Engine
{
    internal FontLibrary Fonts { get; } = new();
}
