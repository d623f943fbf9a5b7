namespace Platform;

/// <summary>An encoded video file, which the engine can't play.</summary>
public sealed class VideoClip(byte[] bytes) : Asset
{
    public byte[] Bytes { get; } = bytes;
}
