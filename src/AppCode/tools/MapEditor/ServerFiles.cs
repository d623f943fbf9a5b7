using Plugins.Utils;

namespace GameEngine.SceneNS;

/// <summary>Writes files for the game's server, whose folder is next to the working directory. Main thread only.</summary>
internal static class ServerFiles
{
    /// <summary>Contains {0} for the number that <see cref="GetFolderNumber"/> returns.</summary>
    public const string FolderFormat = "../Server/apps/大地图服务端配置/{0}/";

    public static int GetFolderNumber(int mapId, int version = 0) => mapId * 100 + version;

    public static void CreateFolder(int folderNumber) => FileUtils.MakeSureDirExists(string.Format(FolderFormat, folderNumber));

    /// <summary>Writes a file to an existing folder. On failure, this throws and leaves the old file unchanged.</summary>
    /// <param name="name">The file's path, with {0} for the number.</param>
    public static void Write(string name, int number, Action<TextWriter> writeContent)
    {
        var path = string.Format(name, number);
        TextFile.Write(path, writeContent);
        GameConsole.Log("生成" + path);
    }
}
