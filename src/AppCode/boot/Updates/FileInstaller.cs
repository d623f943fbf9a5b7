using System.Collections;

namespace GameEngine.UpdateSys;

/// <summary>Verifies a downloaded file and writes it to the resource folder.</summary>
/// <param name="expectedVersion">The version in the server's list. Null accepts any version.</param>
internal sealed class FileInstaller(string path, byte[] content, string? expectedVersion)
{
    /// <summary>Files up to this many bytes are written immediately, since a worker thread would take until the next frame.</summary>
    private const int MaxImmediateWriteSize = 1 << 18;

    public string Path => path;

    public string? ExpectedVersion => expectedVersion;

    public string Version { get; private set; } = "";

    /// <summary>Whether the file has the expected version. If not, it isn't written.</summary>
    public bool HasExpectedVersion => expectedVersion == null || Version == expectedVersion;

    public bool IsWritten { get; private set; }

    public IEnumerator Install()
    {
        if (content.Length <= MaxImmediateWriteSize)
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
        IsWritten = HasExpectedVersion && ResourceFolder.Write(path, content);
    }
}
