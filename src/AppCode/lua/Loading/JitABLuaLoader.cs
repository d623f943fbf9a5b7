namespace LuaInterface;

/// <summary>Reads from the open packages, by file name: the first package that has the file wins.</summary>
public sealed class JitABLuaLoader(IEnumerable<ILuaPackage> packages) : SearchPatterns, ILuaLoader
{
    public string FindFile(string fileName)
    {
        if (string.IsNullOrEmpty(fileName))
            return fileName;

        var path = Normalise(fileName);
        var file = Path.GetFileName(path);
        return packages.Any(package => package.Has(file)) || LuaScripts.TryRead(file) != null ? path : "";
    }

    public byte[]? ReadFile(string fileName)
    {
        if (string.IsNullOrEmpty(fileName))
            return null;

        var file = Path.GetFileName(Normalise(fileName));
        foreach (var package in packages)
        {
            if (package.Has(file))
                return package.Read(file);
        }

        return LuaScripts.TryRead(file);
    }
}
