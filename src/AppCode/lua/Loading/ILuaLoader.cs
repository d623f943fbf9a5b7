namespace LuaInterface;

/// <summary>Finds the scripts' files.</summary>
public interface ILuaLoader : IDisposable
{
    /// <summary>False when the folder is there already.</summary>
    bool AddSearchPath(string path, bool front);

    /// <summary>Takes a pattern as <see cref="GetPackagePath"/> lists it.</summary>
    bool RemoveSearchPath(string path);

    string GetPackagePath();

    /// <summary>The normalised path of a file; empty when there is none.</summary>
    string FindFile(string fileName);

    byte[]? ReadFile(string fileName);

    /// <summary>Says where a missing file was looked for.</summary>
    string FindFileError(string fileName);
}
