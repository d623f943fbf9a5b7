namespace Platform;

/// <summary>The listeners of <see cref="TouchGestures"/>: at most one per event.</summary>
public sealed class GestureListeners
{
    public Action<Gesture>? PressStarted { get; set; }

    public Action<Gesture>? PressHeld { get; set; }

    public Action<Gesture>? PressReleased { get; set; }

    public Action<Gesture>? PinchStarted { get; set; }

    public Action<Gesture>? PinchHeld { get; set; }

    public Action<Gesture>? PinchReleased { get; set; }
}
