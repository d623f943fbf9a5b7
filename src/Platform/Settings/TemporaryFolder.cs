namespace Platform;

/// <summary>Folders for an engine that was given none. Deleted together with the engine.</summary>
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
