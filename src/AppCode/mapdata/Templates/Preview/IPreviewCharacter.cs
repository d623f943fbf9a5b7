namespace GameEngine.SceneNS;

/// <summary>A walking character in an <see cref="ITemplatePreview"/>.</summary>
public interface IPreviewCharacter
{
    Vector3 Position { get; }

    /// <param name="facing">Ignored if it is shorter than 0.001.</param>
    void Place(Vector3 position, Vector3 facing);

    void SetScale(float scale);

    /// <param name="speed">World units per second.</param>
    void SetSpeed(float speed);

    /// <summary>Walks straight to a position and stops exactly there.</summary>
    void WalkTo(Vector3 position);

    void Stop();

    void Play(string animation);

    void Remove();
}
