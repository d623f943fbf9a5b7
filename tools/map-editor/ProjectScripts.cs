using LuaInterface;

/// <summary>The scripts of the project in the working folder, read from disk each time: editors write modules and read them again.</summary>
internal sealed class ProjectScripts : ILuaPackage
{
    public const string Folder = "Assets/Lua";

    public bool Has(string file) => Find(file) != null;

    public byte[]? Read(string file) => Find(file) is { } path ? File.ReadAllBytes(path) : null;

    private static string? Find(string file) => Directory.EnumerateFiles(Folder, file, SearchOption.AllDirectories).FirstOrDefault();
}
