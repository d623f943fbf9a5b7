namespace ContentBuilder;

/// <summary>A folder "Name.assetbundle", whose files become the bundle with the same path.</summary>
internal static class BundleFolder
{
    public static PackageFile CreatePackageFile(string relativePath, string sourceFolder)
    {
        bool HasBundleName(string path) => Path.GetFileName(path).Split('.')[0] == Path.GetFileNameWithoutExtension(relativePath);

        // The main asset comes last. In a bundle that was copied and renamed, the object still has the old name.
        var paths = Directory.GetFiles(sourceFolder, "*", SearchOption.AllDirectories);
        Func<string, bool> isMain = paths.Any(HasBundleName) ? HasBundleName : static path => Path.GetExtension(path) == ".object";
        var files = paths.OrderBy(isMain).ThenBy(static path => path, StringComparer.Ordinal).ToArray();
        if (files.Length == 0)
            throw new BuildException(sourceFolder, "a bundle needs at least one file");

        return new PackageFile(relativePath, sourceFolder, Fingerprints.GetFingerprint(files.SelectMany(SourceFile.FindInputs)),
            () => BundleWriter.Write(relativePath, Create(sourceFolder, files)));
    }

    private static IEnumerable<(string Name, byte[] Content)> Create(string source, string[] files)
    {
        var result = (
            from file in files
            from item in SourceFile.Read(file, Path.GetRelativePath(source, file))
            select (item.Name, item.Content, Source: file)).ToArray();
        SourceFile.CheckUniqueNames(result.Select(static file => (file.Name, file.Source)));
        return result.Select(static file => (file.Name, file.Content));
    }
}
