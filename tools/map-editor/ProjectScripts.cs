using LuaInterface;

/// <summary>
/// The scripts of the project in the working folder. They are always read from disk, since the tools write modules and reload them.
/// </summary>
internal sealed class ProjectScripts : ILuaPackage
{
    public const string Folder = "Assets/Lua";

    public bool Has(string file) => Find(file) != null;

    public byte[]? Read(string file) => Find(file) is { } path ? File.ReadAllBytes(path) : null;

    private static string? Find(string file) => Directory.EnumerateFiles(Folder, file, SearchOption.AllDirectories).FirstOrDefault();
}
