using System.Text;

namespace ContentBuilder;

/// <summary>The folder of scripts. Scripts are found by their file names alone, so the names must be unique.</summary>
/// <remarks>All other files in the folder are text files, which scripts read by path.</remarks>
internal static class Scripts
{
    public const string Extension = ".lua";
    private const string ScriptBundle = "Data/Lua/luajitdata_x64" + BundleWriter.Extension;
    private const string TextBundle = "Data/Lua/luaData" + BundleWriter.Extension;

    public static IEnumerable<PackageFile> Read(string source)
    {
        var files = Directory.GetFiles(source, "*", SearchOption.AllDirectories).Order(StringComparer.Ordinal).ToArray();
        var scripts = files.Where(IsScript).ToArray();
        var texts = files.Where(static file => !IsScript(file)).ToArray();
        CheckNames(scripts);
        return
        [
            new PackageFile(ScriptBundle, source, Fingerprints.OfFiles(scripts.SelectMany(SourceFile.FindInputs)),
                () => BundleWriter.Write(ScriptBundle, scripts.SelectMany(static file => SourceFile.Read(file, Path.GetFileName(file))))),
            new PackageFile(TextBundle, source, Fingerprints.OfFiles(texts),
                () => BundleWriter.Write(TextBundle, [("luaData.bytes", Pack(source, texts))])),
        ];
    }

    /// <param name="name">The script's name in its bundle.</param>
    public static string FindSourceFile(string folder, string name) =>
        Directory.EnumerateFiles(folder, name + "*", SearchOption.AllDirectories).First(file => GetScriptName(file) == name);

    private static bool IsScript(string path) => Path.GetExtension(GetScriptName(path)) == Extension;

    /// <summary>A linked script has the name of the link without its extension.</summary>
    private static string GetScriptName(string path) =>
        Path.GetExtension(path) == SourceFile.LinkExtension ? Path.GetFileNameWithoutExtension(path) : Path.GetFileName(path);

    private static void CheckNames(string[] scripts)
    {
        foreach (var same in scripts.GroupBy(GetScriptName, StringComparer.OrdinalIgnoreCase))
        {
            if (same.Skip(1).FirstOrDefault() is { } second)
                throw new BuildException(second, $"{same.First()} has the same name, and scripts are found by their names alone");
        }
    }

    /// <summary>Returns the number of files, followed by the path, length and content of each file.</summary>
    private static byte[] Pack(string source, string[] texts)
    {
        using var stream = new MemoryStream();
        using var writer = new BinaryWriter(stream, Encoding.UTF8);
        writer.Write(texts.Length);
        foreach (var text in texts)
        {
            var content = File.ReadAllBytes(text);
            writer.Write(Path.GetRelativePath(source, text));
            writer.Write(content.Length);
            writer.Write(content);
        }

        return stream.ToArray();
    }
}
