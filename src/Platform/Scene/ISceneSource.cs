namespace Platform;

/// <summary>Something that holds scenes, such as an open bundle.</summary>
public interface ISceneSource
{
    bool HasScene(string name);

    /// <summary>Makes the scene's root objects, still asleep as a template's.</summary>
    IReadOnlyList<SceneObject> BuildScene(string name);
}
