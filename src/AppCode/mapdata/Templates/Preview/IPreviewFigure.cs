namespace GameEngine.SceneNS;

/// <summary>A figure that walks.</summary>
public interface IPreviewFigure
{
    Vector3 Position { get; }

    /// <param name="facing">Has no effect when it is shorter than 0.001.</param>
    void Place(Vector3 position, Vector3 facing);

    void SetScale(float scale);

    /// <param name="speed">World units a second.</param>
    void SetSpeed(float speed);

    /// <summary>Walks straight to a point and ends exactly there.</summary>
    void WalkTo(Vector3 position);

    void Stop();

    void Play(string animation);

    void Remove();
}
