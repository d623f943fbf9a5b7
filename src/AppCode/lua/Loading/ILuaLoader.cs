namespace LuaInterface;

/// <summary>Finds and reads script files.</summary>
public interface ILuaLoader : IDisposable
{
    /// <summary>Adds a folder. Returns false if it was already added.</summary>
    /// <param name="front">Whether the folder is searched before the others.</param>
    bool AddSearchPath(string path, bool front);

    /// <summary>Removes a pattern that <see cref="GetPackagePath"/> returned.</summary>
    bool RemoveSearchPath(string path);

    string GetPackagePath();

    /// <summary>The normalized path of a file; empty if it doesn't exist.</summary>
    string FindFile(string fileName);

    byte[]? ReadFile(string fileName);

    /// <summary>Lists the patterns that were searched for a missing file.</summary>
    string FindFileError(string fileName);
}
