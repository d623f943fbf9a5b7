namespace Platform;

/// <summary>A sound file, decoded while it plays.</summary>
public sealed class AudioClip : Asset
{
    public AudioClip(byte[] bytes) : this(new FileBytes(bytes))
    {
    }

    internal AudioClip(FileBytes file) => File = file;

    /// <summary>Empty once unloaded.</summary>
    internal FileBytes File { get; private set; }

    /// <summary>The whole file.</summary>
    public byte[] ReadBytes() => File.ToArray();

    /// <summary>Gives back the memory; the clip itself stays.</summary>
    public void UnloadData() => File = new FileBytes([]);

    protected override void OnDestroyed() => UnloadData();
}
