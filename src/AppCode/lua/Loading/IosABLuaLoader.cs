namespace LuaInterface;

/// <summary>Reads scripts from a dictionary of files, whose keys are lowercase paths.</summary>
public sealed class IosABLuaLoader(IReadOnlyDictionary<string, byte[]> files) : LuaLoaderBase, ILuaLoader
{
    public override bool AddSearchPath(string path, bool front) => base.AddSearchPath(path.ToLowerInvariant(), front);

    public string FindFile(string fileName)
    {
        if (string.IsNullOrEmpty(fileName))
            return fileName;

        var path = NormalizePath(fileName.ToLowerInvariant());
        if (files.ContainsKey(path))
            return path;

        var name = path[..^Extension.Length];
        return SearchPatterns.Select(pattern => pattern.Replace("?", name)).FirstOrDefault(files.ContainsKey) ?? "";
    }

    public byte[]? ReadFile(string fileName) =>
        string.IsNullOrEmpty(fileName) ? null : files.GetValueOrDefault(FindFile(fileName));
}
