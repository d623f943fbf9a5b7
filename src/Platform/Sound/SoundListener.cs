namespace Platform;

/// <summary>A position at which sounds are heard.</summary>
public sealed class SoundListener
{
    public Vector3 Position { get; set; }

    public Vector3 Forward { get; set; } = Vector3.UnitZ;

    public Vector3 Up { get; set; } = Vector3.UnitY;

    internal Vector3 Right => Vector3.Cross(Up, Forward).ToDirection();
}
