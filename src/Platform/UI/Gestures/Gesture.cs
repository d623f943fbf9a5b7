namespace Platform;

/// <summary>Data of a touch gesture. The events of a held finger reuse one object, so read it immediately.</summary>
public sealed class Gesture
{
    /// <summary>Always 0: the first finger on the screen.</summary>
    public int FingerIndex => 0;

    /// <summary>In pixels from the lower left corner. With two fingers, the point in the middle between them.</summary>
    public Vector2 Position { get; internal set; }

    /// <summary>In pixels.</summary>
    public float FingerDistance { get; internal set; }
}
