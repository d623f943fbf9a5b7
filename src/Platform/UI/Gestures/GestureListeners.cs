namespace Platform;

/// <summary>One listener per event, or null.</summary>
public sealed class GestureListeners
{
    public Action<Gesture>? PressStarted { get; set; }

    public Action<Gesture>? PressHeld { get; set; }

    public Action<Gesture>? PressReleased { get; set; }

    public Action<Gesture>? PinchStarted { get; set; }

    public Action<Gesture>? PinchHeld { get; set; }

    public Action<Gesture>? PinchReleased { get; set; }
}
