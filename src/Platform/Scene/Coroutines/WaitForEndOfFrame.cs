namespace Platform;

/// <summary>Yielded by a coroutine to continue after the frame was rendered.</summary>
public sealed class WaitForEndOfFrame
{
    public static readonly WaitForEndOfFrame Instance = new();
}
