using System.Globalization;
using System.Text;
using GameEngine.Utils;

namespace ContentBuilder;

/// <summary>Lists of the package's files, which the game needs for dependencies and updates.</summary>
internal static class PackageLists
{
    private const string VariantFolder = "themepark/slg/";
    private const string ResourceListPath = VariantFolder + "GameVersion" + BundleWriter.Extension;
    private const string BootListPath = VariantFolder + "DriverVersion.txt";
    private const string DependencyListPath = VariantFolder + "assetbundleDepList" + BundleWriter.Extension;

    /// <summary>The major version of the content. Clients choose update packages by their current major version.</summary>
    private const string MajorVersion = "1";

    /// <summary>Lists the dependencies of each bundle, which must be opened before the bundle itself.</summary>
    public static PackageFile CreateDependencyList(IReadOnlyDictionary<string, BuiltFile> files)
    {
        var dependencies = new Dictionary<string, List<string>>();
        foreach (var (path, file) in files)
        {
            var others = file.Dependencies.Select(static name => name + BundleWriter.Extension).Where(files.ContainsKey).ToList();
            if (others.Count > 0)
                dependencies[path] = others;
        }

        return CreateBundle(DependencyListPath, "assetbundleDepList.bytes", SerializerUtils.BinarySerialize(dependencies)!);
    }

    /// <summary>Lists the files that the running game updates. Each line has the path, MD5, size and revision.</summary>
    public static PackageFile CreateResourceList(IReadOnlyDictionary<string, BuiltFile> files)
    {
        var lines = files.Where(static file => IsResource(file.Key)).Select(static file => FormatLine(file, GetRevision(file.Value)));
        var text = $"#version,{MajorVersion},0,0\n{string.Join('\n', lines)}\n";
        return CreateBundle(ResourceListPath, "GameVersion.txt", Encoding.UTF8.GetBytes(text));
    }

    /// <summary>Lists the few files that are updated before the game's own code starts.</summary>
    public static PackageFile CreateBootList(IReadOnlyDictionary<string, BuiltFile> files)
    {
        // The revision of the resource list is the last part of the version number that players see, so keep it short.
        var lines = files.Where(static file => IsBootFile(file.Key)).Select(static file => FormatLine(file, GetRevision(file.Value) % 10_000));
        var bytes = Encoding.UTF8.GetBytes(string.Join('\n', lines));
        return new PackageFile(BootListPath, BootListPath, Fingerprints.ComputeMd5(bytes), () => bytes);
    }

    private static PackageFile CreateBundle(string path, string name, byte[] content) =>
        new(path, path, Fingerprints.ComputeMd5(content), () => BundleWriter.Write(path, [(name, content)]));

    private static string FormatLine(KeyValuePair<string, BuiltFile> file, int revision) =>
        string.Create(CultureInfo.InvariantCulture, $"{file.Key},{file.Value.Md5},{file.Value.Size},{revision}");

    /// <summary>A number that depends only on the file's content.</summary>
    private static int GetRevision(BuiltFile file) => int.Parse(file.Md5.AsSpan(0, 7), NumberStyles.HexNumber, CultureInfo.InvariantCulture);

    private static bool IsResource(string path) =>
        path.EndsWith(BundleWriter.Extension, StringComparison.Ordinal) && !IsBootFile(path);

    private static bool IsBootFile(string path) =>
        path is ResourceListPath or "zero.jar" || Path.GetFileName(Path.GetDirectoryName(path)) == "Driver";
}
