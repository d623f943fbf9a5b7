using Plugins.Utils;

namespace GameEngine.SceneNS;

/// <summary>Files for the game's server, which lie beside the project in the working folder. Main thread only.</summary>
internal static class ServerFiles
{
    /// <summary>{0} stands for the number of a map's version.</summary>
    public const string Folder = "../Server/apps/大地图服务端配置/{0}/";

    public static int NumberOf(int map_id, int version = 0) => map_id * 100 + version;

    public static void MakeFolder(int number) => FileUtils.MakeSureDirExists(string.Format(Folder, number));

    /// <summary>Writes a whole file into a folder that is there; on a failure, which is thrown, the old one stays.</summary>
    /// <param name="name">Its path, with {0} for the number.</param>
    public static void Write(string name, int number, Action<TextWriter> write)
    {
        var path = string.Format(name, number);
        TextFile.Write(path, write);
        GameConsole.Log("生成" + path);
    }
}
