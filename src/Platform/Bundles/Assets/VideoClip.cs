namespace Platform;

/// <summary>A film's bytes, still encoded. The platform has nothing that plays it.</summary>
public sealed class VideoClip(byte[] bytes) : Asset
{
    public byte[] Bytes { get; } = bytes;
}
