namespace LuaInterface;

/// <summary>The loader that reads all scripts. It is created on first use and disposed with the Lua state.</summary>
public static class LuaLoader
{
    private static ILuaLoader? s_currentLoader;

    /// <summary>The open packages, in search order.</summary>
    public static IList<ILuaPackage> Packages { get; } = [];

    public static void Init() => s_currentLoader ??= new JitABLuaLoader(Packages);

    public static void Dispose()
    {
        s_currentLoader?.Dispose();
        s_currentLoader = null;
    }

    public static bool AddSearchPath(string path, bool front) => GetOrCreateLoader().AddSearchPath(path, front);

    public static bool RemoveSearchPath(string path) => GetOrCreateLoader().RemoveSearchPath(path);

    public static string GetPackagePath() => GetOrCreateLoader().GetPackagePath();

    public static string FindFile(string fileName) => GetOrCreateLoader().FindFile(fileName);

    public static byte[]? ReadFile(string fileName) => GetOrCreateLoader().ReadFile(fileName);

    public static string FindFileError(string fileName) => GetOrCreateLoader().FindFileError(fileName);

    public static string GetOSDir() => "Linux";

    private static ILuaLoader GetOrCreateLoader()
    {
        Init();
        return s_currentLoader!;
    }
}
