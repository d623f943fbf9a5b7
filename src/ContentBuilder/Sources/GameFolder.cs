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
        SourceFile.CheckNames(files.Select(static file => (file.Path, file.Source)));
        return files;
    }

    private static IEnumerable<PackageFile> Scan(string root, string folder)
    {
        foreach (var source in Directory.GetFileSystemEntries(Path.Combine(root, folder)).Order(StringComparer.Ordinal))
        {
            var place = Path.GetRelativePath(root, source);
            IEnumerable<PackageFile> files = Path.GetExtension(source) switch
            {
                _ when place == Readme => [],
                _ when place == ScriptFolder => Scripts.Read(source),
                MapPlan.Extension => MapSource.Read(place, source),
                _ when place == UpdateServers.FileName => [new PackageFile(place, source, Fingerprints.OfFiles(source), () => UpdateServers.Read(source))],
                _ when File.Exists(source) =>
                    [new PackageFile(place, source, Fingerprints.OfFiles(source), () => File.ReadAllBytes(source))],
                BundleWriter.Extension => [BundleFolder.Read(place, source)],
                AtlasFolder.Extension or AtlasFolder.SheetExtension => [AtlasFolder.Read(place, source)],
                _ => Scan(root, place),
            };
            foreach (var file in files)
                yield return file;
        }
    }
}
