namespace Platform;

/// <summary>What a gesture's listeners are told. The held events reuse one record: read it at once.</summary>
public sealed class Gesture
{
    public int FingerIndex { get; internal set; }

    /// <summary>In pixels from the lower left corner; between the two fingers when there are two.</summary>
    public Vector2 Position { get; internal set; }

    /// <summary>Pixels between the two fingers.</summary>
    public float TwoFingerDistance { get; internal set; }
}
