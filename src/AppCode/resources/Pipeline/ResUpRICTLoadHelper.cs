namespace GameEngine.ResNS;

/// <summary>Holds references to cached items while their content is upgraded so that they aren't evicted.</summary>
public sealed class ResUpRICTLoadHelper
{
    private static readonly SessionSingleton<ResUpRICTLoadHelper> s_instance = new(static () => new ResUpRICTLoadHelper());

    private readonly Dictionary<string, ResItem> _upgradingItems = [];

    public static ResUpRICTLoadHelper Instance() => s_instance.Value;

    public void AddUpRICTLoadTask(string resPath, ResItem curRI)
    {
        if (_upgradingItems.TryAdd(resPath, curRI))
            curRI.AddRef();
    }

    public void EndUpRICTLoadTask(string resPath)
    {
        if (_upgradingItems.Remove(resPath, out var item))
            item.ReleaseRef();
    }
}
