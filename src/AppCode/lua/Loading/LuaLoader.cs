namespace LuaInterface;

/// <summary>The loader that reads all scripts. It is created on first use and disposed with the Lua state.</summary>
public static class LuaLoader
{
    private static ILuaLoader? s_current;

    /// <summary>The open packages, in search order.</summary>
    public static IList<ILuaPackage> Packages { get; } = [];

    public static void Init() => s_current ??= new JitABLuaLoader(Packages);

    public static void Dispose()
    {
        s_current?.Dispose();
        s_current = null;
    }

    public static bool AddSearchPath(string path, bool front) => GetCurrent().AddSearchPath(path, front);

    public static bool RemoveSearchPath(string path) => GetCurrent().RemoveSearchPath(path);

    public static string GetPackagePath() => GetCurrent().GetPackagePath();

    public static string FindFile(string fileName) => GetCurrent().FindFile(fileName);

    public static byte[]? ReadFile(string fileName) => GetCurrent().ReadFile(fileName);

    public static string FindFileError(string fileName) => GetCurrent().FindFileError(fileName);

    public static string GetOSDir() => "Linux";

    private static ILuaLoader GetCurrent()
    {
        Init();
        return s_current!;
    }
}
