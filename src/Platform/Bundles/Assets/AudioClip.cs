namespace Platform;

/// <summary>A sound file, decoded while it plays.</summary>
public sealed class AudioClip : Asset
{
    public AudioClip(byte[] bytes) : this(new FileBytes(bytes))
    {
    }

    internal AudioClip(FileBytes file) => File = file;

    /// <summary>Empty after <see cref="UnloadData"/>.</summary>
    internal FileBytes File { get; private set; }

    /// <summary>Returns the whole file, still encoded.</summary>
    public byte[] ReadBytes() => File.ToArray();

    /// <summary>Frees the sound data, but keeps the clip.</summary>
    public void UnloadData() => File = new FileBytes([]);

    protected override void OnDestroyed() => UnloadData();
}
