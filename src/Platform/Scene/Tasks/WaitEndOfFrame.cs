namespace Platform;

/// <summary>Lets a frame task go on after the frame's picture is drawn.</summary>
public sealed class WaitEndOfFrame
{
    public static readonly WaitEndOfFrame Instance = new();
}
