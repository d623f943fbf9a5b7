namespace Platform;

/// <summary>Moves the selection from one control to the next.</summary>
public sealed class MoveEvent(MoveDirection direction) : UIEvent
{
    public MoveDirection Direction { get; } = direction;
}
