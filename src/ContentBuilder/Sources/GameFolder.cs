using Artwork.Maps;

namespace ContentBuilder;

/// <summary>Scans the game folder for the files that the package consists of.</summary>
internal static class GameFolder
{
    private const string ScriptFolder = "Lua";
    private const string Readme = "README.md";

    public static IReadOnlyList<PackageFile> Scan(string root)
    {
        if (!Directory.Exists(root))
            throw new BuildException(root, "there is no such folder");

        var files = Scan(root, "").ToArray();
        SourceFile.CheckUniqueNames(files.Select(static file => (file.Path, file.SourcePath)));
        return files;
    }

    private static IEnumerable<PackageFile> Scan(string root, string folder)
    {
        foreach (var source in Directory.GetFileSystemEntries(Path.Combine(root, folder)).Order(StringComparer.Ordinal))
        {
            var relativePath = Path.GetRelativePath(root, source);
            IEnumerable<PackageFile> files = Path.GetExtension(source) switch
            {
                _ when relativePath == Readme => [],
                _ when relativePath == ScriptFolder => Scripts.CreatePackageFiles(source),
                MapPlan.Extension => MapSource.CreatePackageFiles(relativePath, source),
                _ when relativePath == UpdateServers.FileName =>
                    [new PackageFile(relativePath, source, Fingerprints.GetFingerprint(source), () => UpdateServers.Read(source))],
                _ when File.Exists(source) =>
                    [new PackageFile(relativePath, source, Fingerprints.GetFingerprint(source), () => File.ReadAllBytes(source))],
                BundleWriter.Extension => [BundleFolder.CreatePackageFile(relativePath, source)],
                AtlasFolder.Extension or AtlasFolder.SheetExtension => [AtlasFolder.CreatePackageFile(relativePath, source)],
                _ => Scan(root, relativePath),
            };
            foreach (var file in files)
                yield return file;
        }
    }
}
