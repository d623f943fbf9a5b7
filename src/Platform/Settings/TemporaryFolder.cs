namespace Platform;

/// <summary>Serves an engine that was given no folders, and goes with it.</summary>
internal sealed class TemporaryFolder : IDisposable
{
    private readonly string _path = Directory.CreateTempSubdirectory("engine-").FullName;

    public AppFolders Folders => new(_path, _path, _path);

    public void Dispose()
    {
        if (Directory.Exists(_path))
            Directory.Delete(_path, recursive: true);
    }
}
