namespace LuaInterface;

/// <summary>
/// The folders that scripts are said to lie in, as "folder/?.lua". Files are found by name alone: the patterns only word
/// the error for a missing one.
/// </summary>
public abstract class SearchPatterns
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

    /// <summary>"a.b", "a/b" and "a/b.LUA" all name "a/b.lua".</summary>
    private protected static string Normalise(string fileName)
    {
        if (fileName.EndsWith(Extension, StringComparison.OrdinalIgnoreCase))
            fileName = fileName[..^Extension.Length];
        return fileName.Replace('.', '/') + Extension;
    }
}
