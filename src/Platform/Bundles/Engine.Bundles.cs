namespace Platform;

public sealed partial class Engine
{
    /// <summary>Lock the list before using it, since other threads look up bundles in it.</summary>
    internal List<Bundle> OpenBundles { get; } = [];
}
