namespace GameEngine.ResNS;

/// <summary>Holds the cached items that are getting a richer content, so that none is evicted meanwhile.</summary>
public sealed class ResUpRICTLoadHelper
{
    private static readonly PerRun<ResUpRICTLoadHelper> _instance = new(static () => new ResUpRICTLoadHelper());

    private readonly Dictionary<string, ResItem> upRICTLoadData = [];

    public static ResUpRICTLoadHelper Instance() => _instance.Value;

    public void AddUpRICTLoadTask(string resPath, ResItem curRI)
    {
        if (upRICTLoadData.TryAdd(resPath, curRI))
            curRI.AddRef();
    }

    public void EndUpRICTLoadTask(string resPath)
    {
        if (upRICTLoadData.Remove(resPath, out var item))
            item.ReleaseRef();
    }
}
