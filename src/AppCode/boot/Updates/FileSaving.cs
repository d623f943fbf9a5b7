using System.Collections;

namespace GameEngine.UpdateSys;

/// <summary>Checks a downloaded file and puts it into the resource folder.</summary>
/// <param name="wanted">The version that the server lists; none takes any.</param>
internal sealed class FileSaving(string path, byte[] content, string? wanted)
{
    /// <summary>A file of this many bytes is done sooner than the next frame would come.</summary>
    private const int SmallSize = 1 << 18;

    public string Path => path;

    public string? Wanted => wanted;

    public string Version { get; private set; } = "";

    /// <summary>Whether the file is of the wanted version; another one is not written.</summary>
    public bool IsWanted => wanted == null || Version == wanted;

    public bool IsWritten { get; private set; }

    public IEnumerator Run()
    {
        if (content.Length <= SmallSize)
        {
            Save();
            yield break;
        }

        var saving = Task.Run(Save);
        yield return saving;
    }

    private void Save()
    {
        Version = GameVersionEntryUtils.GenVersion(content);
        IsWritten = IsWanted && ResourceFolder.Write(path, content);
    }
}
