using System.Text;

namespace ContentBuilder;

/// <summary>The folder of scripts. Scripts are found by their file names alone, so the names must be unique.</summary>
/// <remarks>All other files in the folder are text files, which scripts read by path.</remarks>
internal static class Scripts
{
    public const string Extension = ".lua";
    private const string ScriptBundle = "Data/Lua/luajitdata_x64" + BundleWriter.Extension;
    private const string TextBundle = "Data/Lua/luaData" + BundleWriter.Extension;

    public static IEnumerable<PackageFile> CreatePackageFiles(string sourceFolder)
    {
        var files = Directory.GetFiles(sourceFolder, "*", SearchOption.AllDirectories).Order(StringComparer.Ordinal).ToArray();
        var scripts = files.Where(IsScript).ToArray();
        var texts = files.Where(static file => !IsScript(file)).ToArray();
        CheckUniqueNames(scripts);
        return
        [
            new PackageFile(ScriptBundle, sourceFolder, Fingerprints.GetFingerprint(scripts.SelectMany(SourceFile.FindInputs)),
                () => BundleWriter.Write(ScriptBundle, scripts.SelectMany(static file => SourceFile.Read(file, Path.GetFileName(file))))),
            new PackageFile(TextBundle, sourceFolder, Fingerprints.GetFingerprint(texts),
                () => BundleWriter.Write(TextBundle, [("luaData.bytes", PackTexts(sourceFolder, texts))])),
        ];
    }

    /// <param name="scriptName">The script's name in its bundle.</param>
    public static string FindSourceFile(string folder, string scriptName) =>
        Directory.EnumerateFiles(folder, scriptName + "*", SearchOption.AllDirectories).First(file => GetScriptName(file) == scriptName);

    private static bool IsScript(string path) => Path.GetExtension(GetScriptName(path)) == Extension;

    /// <summary>A linked script has the name of the link without its extension.</summary>
    private static string GetScriptName(string path) =>
        Path.GetExtension(path) == SourceFile.LinkExtension ? Path.GetFileNameWithoutExtension(path) : Path.GetFileName(path);

    private static void CheckUniqueNames(string[] scripts)
    {
        foreach (var same in scripts.GroupBy(GetScriptName, StringComparer.OrdinalIgnoreCase))
        {
            if (same.Skip(1).FirstOrDefault() is { } second)
                throw new BuildException(second, $"{same.First()} has the same name, and scripts are found by their names alone");
        }
    }

    /// <summary>Returns the number of files, followed by the path, length and content of each file.</summary>
    private static byte[] PackTexts(string sourceFolder, string[] textPaths)
    {
        using var stream = new MemoryStream();
        using var writer = new BinaryWriter(stream, Encoding.UTF8);
        writer.Write(textPaths.Length);
        foreach (var text in textPaths)
        {
            var content = File.ReadAllBytes(text);
            writer.Write(Path.GetRelativePath(sourceFolder, text));
            writer.Write(content.Length);
            writer.Write(content);
        }

        return stream.ToArray();
    }
}
