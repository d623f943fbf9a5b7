namespace LuaInterface;

/// <summary>Finds and reads script files.</summary>
public interface ILuaLoader : IDisposable
{
    /// <summary>Adds a folder. Returns false if it was already added.</summary>
    /// <param name="front">Whether the folder is searched before the others.</param>
    bool AddSearchPath(string path, bool front);

    /// <summary>Removes one of the patterns in <see cref="GetPackagePath"/>, such as "folder/?.lua".</summary>
    bool RemoveSearchPath(string path);

    string GetPackagePath();

    /// <summary>The normalized path of a file; empty if it doesn't exist.</summary>
    string FindFile(string fileName);

    byte[]? ReadFile(string fileName);

    /// <summary>Lists the paths that were tried for a missing file, as part of an error message.</summary>
    string FindFileError(string fileName);
}
