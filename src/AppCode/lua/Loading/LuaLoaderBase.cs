namespace LuaInterface;

/// <summary>
/// Base of the script loaders. It stores search patterns such as "folder/?.lua". <see cref="JitABLuaLoader"/> finds files by name alone, so
/// it only lists the patterns in error messages.
/// </summary>
public abstract class LuaLoaderBase
{
    protected const string Extension = ".lua";

    private protected List<string> SearchPatterns { get; } = [];

    public virtual bool AddSearchPath(string path, bool front)
    {
        var pattern = path + "/?" + Extension;
        if (SearchPatterns.Contains(pattern))
            return false;

        SearchPatterns.Insert(front ? 0 : SearchPatterns.Count, pattern);
        return true;
    }

    public bool RemoveSearchPath(string path) => SearchPatterns.Remove(path);

    public string GetPackagePath() => ";" + string.Concat(SearchPatterns.Select(pattern => pattern + ";"));

    public string FindFileError(string fileName)
    {
        if (Path.IsPathRooted(fileName))
            return fileName;

        var name = fileName.EndsWith(Extension, StringComparison.Ordinal) ? fileName[..^Extension.Length] : fileName;
        return string.Concat(SearchPatterns.Select(pattern => $"\n\tno file '{pattern}'")).Replace("?", name);
    }

    public void Dispose() => SearchPatterns.Clear();

    /// <summary>Converts "a.b", "a/b" and "a/b.LUA" to "a/b.lua".</summary>
    private protected static string NormalizePath(string fileName)
    {
        if (fileName.EndsWith(Extension, StringComparison.OrdinalIgnoreCase))
            fileName = fileName[..^Extension.Length];
        return fileName.Replace('.', '/') + Extension;
    }
}
