namespace Platform;

/// <summary>An encoded video file. The platform can't play it.</summary>
public sealed class VideoClip(byte[] bytes) : Asset
{
    public byte[] Bytes { get; } = bytes;
}
