using GameEngine.Utils;

namespace GameEngine.SceneNS;

/// <summary>A request for an object from an asset bundle.</summary>
/// <param name="Fallback">The object to use if the bundle doesn't contain the requested one.</param>
internal sealed record ObjectRequest(string Name, string Fallback, Action<SceneObject?> Callback)
{
    /// <param name="separator">Separates the bundle's name from the object's name in the log.</param>
    public void Answer(string bundle, AssetLoadDict assets, char separator)
    {
        var found = assets.GetAsset<SceneObject>(Name);
        if (found == null)
        {
            GameLogger.Error("未获取到obj{0}{1}{2},使用默认资源代替", bundle, separator, Name);
            found = assets.GetAsset<SceneObject>(Fallback);
        }

        if (found == null)
            GameLogger.Error("未获取到obj{0}_{1}", bundle, Fallback);
        Callback(found);
    }
}
