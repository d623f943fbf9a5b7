namespace GameEngine.ResNS;

/// <summary>A resource that waits for its dependencies.</summary>
/// <param name="upResLoadParam">The request that loads the resource once all dependencies are loaded.</param>
internal sealed class DependLoadedData(LoadParam upResLoadParam, int dependResCount)
{
    public readonly LoadParam upResLoadParam = upResLoadParam;

    /// <summary>The dependencies loaded so far, in loading order. The waiting resource holds a reference to each.</summary>
    public readonly ResItem[] dependResItems = new ResItem[dependResCount];

    public int curDependResCount;

    /// <summary>Whether a dependency failed to load and the callers were notified.</summary>
    public bool HasFailed;

    public bool IsComplete => curDependResCount == dependResItems.Length;

    /// <summary>Whether a dependency was destroyed in the meantime, because the cache was cleared.</summary>
    public bool HasDestroyedDependency => Array.Exists(dependResItems, static item => item.content == null);

    public void Add(ResItem item) => dependResItems[curDependResCount++] = item;

    /// <summary>Marks the resource as failed and releases its references to the dependencies.</summary>
    public void MarkFailed()
    {
        HasFailed = true;
        foreach (var item in dependResItems.AsSpan(0, curDependResCount))
            item.ReleaseRef();
    }
}
