namespace LuaInterface;

/// <summary>
/// Reads each script from the first open package that contains its file name, or else from the scripts embedded in this assembly. Folders
/// are ignored.
/// </summary>
public sealed class JitABLuaLoader(IEnumerable<ILuaPackage> packages) : LuaLoaderBase, ILuaLoader
{
    public string FindFile(string fileName)
    {
        if (string.IsNullOrEmpty(fileName))
            return fileName;

        var path = NormalizePath(fileName);
        var file = Path.GetFileName(path);
        return packages.Any(package => package.Has(file)) || EmbeddedScripts.ReadOrNull(file) != null ? path : "";
    }

    public byte[]? ReadFile(string fileName)
    {
        if (string.IsNullOrEmpty(fileName))
            return null;

        var file = Path.GetFileName(NormalizePath(fileName));
        foreach (var package in packages)
        {
            if (package.Has(file))
                return package.Read(file);
        }

        return EmbeddedScripts.ReadOrNull(file);
    }
}
