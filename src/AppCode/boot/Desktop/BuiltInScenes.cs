namespace Plugins.Common;

/// <summary>The scenes packed with the program. Passes the update setting to the <see cref="Driver"/> in the first scene.</summary>
internal sealed class BuiltInScenes(Bundle scenes, bool checksUpdates) : ISceneSource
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
