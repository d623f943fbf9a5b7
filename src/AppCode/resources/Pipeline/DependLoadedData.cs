namespace GameEngine.ResNS;

/// <summary>A path that waits for its dependencies, with the dependencies loaded so far.</summary>
/// <param name="upResLoadParam">The request that loads the path once all dependencies are loaded.</param>
internal sealed class DependLoadedData(LoadParam upResLoadParam, int dependResCount)
{
    public readonly LoadParam upResLoadParam = upResLoadParam;

    /// <summary>The loaded dependencies, in loading order. The path holds a reference to each.</summary>
    public readonly ResItem[] dependResItems = new ResItem[dependResCount];

    public int curDependResCount;

    /// <summary>Whether a dependency failed to load. The path's callers have been notified.</summary>
    public bool HasFailed;

    public bool IsComplete => curDependResCount == dependResItems.Length;

    /// <summary>Whether a dependency was destroyed in the meantime, because the cache was cleared.</summary>
    public bool HasDestroyedDependency => Array.Exists(dependResItems, static item => item.content == null);

    public void Add(ResItem item) => dependResItems[curDependResCount++] = item;

    /// <summary>Marks the path as failed and releases all references.</summary>
    public void MarkFailed()
    {
        HasFailed = true;
        foreach (var item in dependResItems.AsSpan(0, curDependResCount))
            item.ReleaseRef();
    }
}
