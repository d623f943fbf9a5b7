namespace GameEngine.UpdateSys;

/// <summary>Where the files of the package's variant lie: "themepark" is what the makers call one.</summary>
[LuaVisible]
public static partial class GameTPHelper
{
    public static string themeParkName = "slg";

    /// <summary>The variant of what depends on the map; "cn" has no folder of its own.</summary>
    public static string themeParkMapContent = "cn";

    public static string GetTPPath(string path) => $"themepark/{themeParkName}/{path}";

    public static string GetTPMapPath(string path) => GetTPMapPath(path, themeParkMapContent);

    public static string GetTPMapPath(string path, string tpMap) => tpMap == "cn" ? path : $"themepark/{tpMap}/{path}";
}
