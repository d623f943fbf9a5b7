namespace Platform;

/// <summary>A source of scenes, such as an open bundle.</summary>
public interface ISceneSource
{
    bool HasScene(string name);

    /// <summary>Creates the scene's root objects as templates, which are inactive until they are awakened.</summary>
    IReadOnlyList<SceneObject> BuildScene(string name);
}
