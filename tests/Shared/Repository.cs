using System.Runtime.CompilerServices;

namespace TestTools;

public static class Repository
{
    private static readonly string s_root = Path.GetFullPath(Path.Combine(GetPathOfThisFile(), "../../.."));

    /// <summary>The path of a file or folder in this repository, such as "game/Lua".</summary>
    public static string Find(string path) => Path.Combine(s_root, path);

    private static string GetPathOfThisFile([CallerFilePath] string path = "") => path;
}
