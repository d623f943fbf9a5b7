namespace GameEngine.SceneNS;

/// <summary>An effect that plays until it is removed.</summary>
public interface IPreviewEffect
{
    SceneObject Root { get; }

    void SetPosition(Vector3 position);

    void SetScale(Vector3 scale);

    void Remove();
}
