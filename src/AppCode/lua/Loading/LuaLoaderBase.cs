namespace LuaInterface;

/// <summary>
/// Base of the script loaders. It stores search patterns such as "folder/?.lua". <see cref="JitABLuaLoader"/> finds files by name alone, so
/// it only lists the patterns in error messages.
/// </summary>
public abstract class LuaLoaderBase
{
    protected const string Extension = ".lua";

    private protected List<string> Patterns { get; } = [];

    public virtual bool AddSearchPath(string path, bool front)
    {
        var pattern = path + "/?" + Extension;
        if (Patterns.Contains(pattern))
            return false;

        Patterns.Insert(front ? 0 : Patterns.Count, pattern);
        return true;
    }

    public bool RemoveSearchPath(string path) => Patterns.Remove(path);

    public string GetPackagePath() => ";" + string.Concat(Patterns.Select(pattern => pattern + ";"));

    public string FindFileError(string fileName)
    {
        if (Path.IsPathRooted(fileName))
            return fileName;

        var name = fileName.EndsWith(Extension, StringComparison.Ordinal) ? fileName[..^Extension.Length] : fileName;
        return string.Concat(Patterns.Select(pattern => $"\n\tno file '{pattern}'")).Replace("?", name);
    }

    public void Dispose() => Patterns.Clear();

    /// <summary>Converts "a.b", "a/b" and "a/b.LUA" to "a/b.lua".</summary>
    private protected static string Normalize(string fileName)
    {
        if (fileName.EndsWith(Extension, StringComparison.OrdinalIgnoreCase))
            fileName = fileName[..^Extension.Length];
        return fileName.Replace('.', '/') + Extension;
    }
}
