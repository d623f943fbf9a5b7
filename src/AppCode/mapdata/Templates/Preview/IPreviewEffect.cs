namespace GameEngine.SceneNS;

/// <summary>An effect in an <see cref="ITemplatePreview"/>. It plays until it is removed.</summary>
public interface IPreviewEffect
{
    SceneObject Root { get; }

    void SetPosition(Vector3 position);

    void SetScale(Vector3 scale);

    void Remove();
}
