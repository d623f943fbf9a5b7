namespace Plugins.Common;

/// <summary>The scenes that come with the program; the first one takes its orders from there.</summary>
internal sealed class ShippedScenes(Bundle scenes, bool checksUpdates) : ISceneSource
{
    public bool HasScene(string name) => scenes.HasScene(name);

    public IReadOnlyList<SceneObject> BuildScene(string name)
    {
        var roots = scenes.BuildScene(name);
        foreach (var root in roots)
        {
            if (root.GetComponent<Driver>() is Driver driver)
                driver.isCheckUpdate = checksUpdates;
        }

        return roots;
    }
}
