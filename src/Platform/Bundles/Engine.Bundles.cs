namespace Platform;

public sealed partial class Engine
{
    /// <summary>Lock it: other threads look for references in it.</summary>
    internal List<Bundle> OpenBundles { get; } = [];
}
