namespace GameEngine.ResNS;

/// <summary>All that waits for one path.</summary>
/// <param name="dnData">What the path itself waits for; none for one without dependencies.</param>
internal sealed class DependTypeLoadData(DependLoadedData? dnData)
{
    public readonly DependLoadedData? dnData = dnData;

    /// <summary>The paths that depend on this one.</summary>
    public readonly List<DependLoadedData> upDatas = [];

    public readonly List<LoadParam> requestLoadParams = [];
}
