namespace ContentBuilder;

/// <summary>A folder "Name.assetbundle" whose files become the bundle of that path.</summary>
internal static class BundleFolder
{
    public static PackageFile Read(string place, string source)
    {
        var main = Path.GetFileNameWithoutExtension(place);
        var files = Directory.GetFiles(source, "*", SearchOption.AllDirectories)
            .OrderBy(path => Path.GetFileName(path).Split('.')[0] == main)
            .ThenBy(static path => path, StringComparer.Ordinal)
            .ToArray();
        if (files.Length == 0)
            throw new BuildException(source, "a bundle needs a file");

        return new PackageFile(place, source, Stamps.OfFiles(files.SelectMany(SourceFile.InputsOf)),
            () => BundleWriter.Write(place, files.SelectMany(file => SourceFile.Read(file, Path.GetRelativePath(source, file)))));
    }
}
