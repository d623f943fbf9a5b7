namespace Platform;

public enum TouchPhase
{
    Began,
    Moved,
    Ended,
}
