using System.Text;
using Plugins.Utils;

namespace AppCode.Tests.boot.Content;

/// <summary>The files of a small package or of its server.</summary>
internal sealed class ContentFolder
{
    private const string Variant = "themepark/slg/";
    private const string ResourceList = Variant + "GameVersion.assetbundle";
    private const string BootList = Variant + "DriverVersion.txt";

    public SortedDictionary<string, byte[]> Files { get; } = new(StringComparer.Ordinal);

    /// <summary>The first lines of the resource list.</summary>
    public string ListHeader { get; set; } = "#version,1,0,0\n";

    /// <summary>Creates all files that the game needs to start, with a main script.</summary>
    public static ContentFolder WithGame(string script)
    {
        var content = new ContentFolder();
        content.Add("zero.jar", "zero");
        content.AddBundle("Scenes", ("Driver.scene", Scenes.Driver), ("Restart.scene", Scenes.Restart), ("LaunchAndroid.scene", Scenes.Launch));
        content.AddBundle("Driver/GameStartData", ("MonoObject.object", "{}"), ("GameStartData.object", Scenes.StartData));
        content.AddBundle("Driver/INContent", ("INContent.json", Scenes.Texts));
        content.AddBundle("Driver/UDriverLoadView", ("UDriverLoadView.object", Scenes.BootView));
        content.AddBundle("UI/Module/LoadingView/LoadingView", ("LoadingView.object", Scenes.LoadingView));
        content.AddBundle("Data/Loading/Loading", ("Loading.json", Scenes.Tips));
        content.AddBundle("Data/Lua/luajitdata_x64", ("MainLua.lua", script));
        return content;
    }

    public void Add(string path, string text) => Files[path] = Encoding.UTF8.GetBytes(text);

    /// <param name="name">The path without extension.</param>
    public void AddBundle(string name, params (string Name, object Content)[] files) => Files[name + ".assetbundle"] = TestBundle.Pack(name, files);

    /// <summary>Adds the version lists for the current files.</summary>
    public void AddLists()
    {
        Files.Remove(ResourceList);
        Files.Remove(BootList);
        var resources = Files.Where(static file => file.Key.EndsWith(".assetbundle") && !file.Key.StartsWith("Driver/")).Select(LineOf);
        AddBundle(Variant + "GameVersion", ("GameVersion.txt", ListHeader + string.Join('\n', resources)));
        var bootFiles = Files.Where(static file => file.Key is ResourceList or "zero.jar" || file.Key.StartsWith("Driver/")).Select(LineOf);
        Add(BootList, string.Join('\n', bootFiles));
    }

    public void WriteTo(string folder)
    {
        foreach (var (path, bytes) in Files)
        {
            var file = Path.Combine(folder, path);
            Directory.CreateDirectory(Path.GetDirectoryName(file)!);
            File.WriteAllBytes(file, bytes);
        }
    }

    /// <summary>The file's line in a version list.</summary>
    public static string LineOf(KeyValuePair<string, byte[]> file) => $"{file.Key},{MD5Hash.Get(file.Value)},{file.Value.Length},77";
}
