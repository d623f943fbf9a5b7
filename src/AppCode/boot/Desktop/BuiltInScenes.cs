namespace Plugins.Common;

/// <summary>The scenes packed with the program. Passes the update setting to the <see cref="Driver"/> in the first scene.</summary>
internal sealed class BuiltInScenes(Bundle sceneBundle, bool checkForUpdates) : ISceneSource
{
    public bool HasScene(string name) => sceneBundle.HasScene(name);

    public IReadOnlyList<SceneObject> BuildScene(string name)
    {
        var roots = sceneBundle.BuildScene(name);
        foreach (var root in roots)
        {
            if (root.GetComponent<Driver>() is Driver driver)
                driver.isCheckUpdate = checkForUpdates;
        }

        return roots;
    }
}
