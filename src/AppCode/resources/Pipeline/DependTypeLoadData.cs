namespace GameEngine.ResNS;

/// <summary>Everything that waits for a path to load.</summary>
/// <param name="dnData">The path's own dependencies; null if it has none.</param>
internal sealed class DependTypeLoadData(DependLoadedData? dnData)
{
    public readonly DependLoadedData? dnData = dnData;

    /// <summary>The paths that depend on this one.</summary>
    public readonly List<DependLoadedData> upDatas = [];

    public readonly List<LoadParam> requestLoadParams = [];
}
