using Plugins.Utils;

namespace GameEngine.SceneNS;

/// <summary>Writes files for the game's server, whose folder is next to the working directory. Main thread only.</summary>
internal static class ServerFiles
{
    /// <summary>Contains {0} for the number that <see cref="GetFolderNumber"/> returns.</summary>
    public const string Folder = "../Server/apps/大地图服务端配置/{0}/";

    public static int GetFolderNumber(int map_id, int version = 0) => map_id * 100 + version;

    public static void CreateFolder(int number) => FileUtils.MakeSureDirExists(string.Format(Folder, number));

    /// <summary>Writes a file to an existing folder. On failure, this throws and leaves the old file unchanged.</summary>
    /// <param name="name">The file's path, with {0} for the number.</param>
    public static void Write(string name, int number, Action<TextWriter> write)
    {
        var path = string.Format(name, number);
        TextFile.Write(path, write);
        GameConsole.Log("生成" + path);
    }
}
