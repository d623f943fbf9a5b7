using GameEngine.Utils;

namespace GameEngine.SceneNS;

/// <summary>Somebody's wish for an object of a bundle.</summary>
/// <param name="Fallback">The object that stands in for one that the bundle doesn't have.</param>
internal sealed record ObjectRequest(string Name, string Fallback, Action<SceneObject?> Callback)
{
    /// <param name="separator">What the log writes between the bundle and the name.</param>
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
