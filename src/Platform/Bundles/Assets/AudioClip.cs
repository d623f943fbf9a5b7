namespace Platform;

/// <summary>A sound file's bytes, still encoded.</summary>
public sealed class AudioClip(byte[] bytes) : Asset
{
    /// <summary>Empty once unloaded.</summary>
    public byte[] Bytes { get; private set; } = bytes;

    /// <summary>Gives back the memory; the clip itself stays.</summary>
    public void UnloadData() => Bytes = [];

    protected override void OnDestroyed() => UnloadData();
}
