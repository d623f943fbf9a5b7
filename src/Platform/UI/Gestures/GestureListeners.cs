namespace Platform;

/// <summary>One listener per event, or null.</summary>
public sealed class GestureListeners
{
    public Action<Gesture>? PressStarted { get; set; }

    public Action<Gesture>? Held { get; set; }

    public Action<Gesture>? Released { get; set; }

    public Action<Gesture>? TwoStarted { get; set; }

    public Action<Gesture>? TwoHeld { get; set; }

    public Action<Gesture>? TwoReleased { get; set; }
}
