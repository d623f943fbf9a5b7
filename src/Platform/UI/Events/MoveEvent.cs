namespace Platform;

/// <summary>A step from one control to the next.</summary>
public sealed class MoveEvent(MoveDirection direction) : UiEvent
{
    public MoveDirection Direction { get; } = direction;
}
