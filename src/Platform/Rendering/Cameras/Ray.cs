namespace Platform;

public readonly record struct Ray(Vector3 Origin, Vector3 Direction)
{
    /// <summary>The normalized direction, so that distances along the ray are in world units.</summary>
    public Vector3 Direction { get; } = Direction.ToDirection();

    public Vector3 GetPoint(float distance) => Origin + Direction * distance;
}
