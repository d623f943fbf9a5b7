namespace Platform;

/// <summary>Yielded by a coroutine to continue after the frame was rendered.</summary>
public sealed class WaitEndOfFrame
{
    public static readonly WaitEndOfFrame Instance = new();
}
