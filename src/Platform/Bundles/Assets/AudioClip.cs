namespace Platform;

/// <summary>A sound file, decoded while it plays.</summary>
public sealed class AudioClip : Asset
{
    public AudioClip(byte[] bytes) : this(new FileBytes(bytes))
    {
    }

    internal AudioClip(FileBytes content) => Content = content;

    /// <summary>Empty after <see cref="UnloadData"/>.</summary>
    internal FileBytes Content { get; private set; }

    /// <summary>Returns the whole file, still encoded.</summary>
    public byte[] ReadBytes() => Content.ToArray();

    /// <summary>Frees the sound data, but keeps the clip.</summary>
    public void UnloadData() => Content = new FileBytes([]);

    protected override void OnDestroyed() => UnloadData();
}
