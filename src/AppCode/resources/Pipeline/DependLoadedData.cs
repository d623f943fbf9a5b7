namespace GameEngine.ResNS;

/// <summary>A path that waits for the bundles it depends on, with those that have loaded.</summary>
/// <param name="upResLoadParam">The request that loads the path once they are all there.</param>
internal sealed class DependLoadedData(LoadParam upResLoadParam, int dependResCount)
{
    public readonly LoadParam upResLoadParam = upResLoadParam;

    /// <summary>In the order of their arrival, each with a reference for the path.</summary>
    public readonly ResItem[] dependResItems = new ResItem[dependResCount];

    public int curDependResCount;

    /// <summary>Whether one of them could not be loaded; the path's callers know.</summary>
    public bool hasFailed;

    public bool isComplete => curDependResCount == dependResItems.Length;

    /// <summary>Whether the cache was emptied meanwhile, so that the path has loaded without its like.</summary>
    public bool hasLostAny => Array.Exists(dependResItems, static item => item.content == null);

    public void Add(ResItem item) => dependResItems[curDependResCount++] = item;

    /// <summary>Gives all references back.</summary>
    public void Fail()
    {
        hasFailed = true;
        foreach (var item in dependResItems.AsSpan(0, curDependResCount))
            item.ReleaseRef();
    }
}
