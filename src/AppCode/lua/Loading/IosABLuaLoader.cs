namespace LuaInterface;

/// <summary>Reads from a dictionary of files by their lower-case path.</summary>
public sealed class IosABLuaLoader(IReadOnlyDictionary<string, byte[]> files) : SearchPatterns, ILuaLoader
{
    public override bool AddSearchPath(string path, bool front) => base.AddSearchPath(path.ToLowerInvariant(), front);

    public string FindFile(string fileName)
    {
        if (string.IsNullOrEmpty(fileName))
            return fileName;

        var path = Normalise(fileName.ToLowerInvariant());
        if (files.ContainsKey(path))
            return path;

        var name = path[..^Extension.Length];
        return Patterns.Select(pattern => pattern.Replace("?", name)).FirstOrDefault(files.ContainsKey) ?? "";
    }

    public byte[]? ReadFile(string fileName) =>
        string.IsNullOrEmpty(fileName) ? null : files.GetValueOrDefault(FindFile(fileName));
}
