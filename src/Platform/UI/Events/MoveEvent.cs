namespace Platform;

/// <summary>Sent when an arrow key is pressed, normally to select the next control in that direction.</summary>
public sealed class MoveEvent(MoveDirection direction) : UIEvent
{
    public MoveDirection Direction { get; } = direction;
}
