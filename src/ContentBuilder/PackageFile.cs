namespace ContentBuilder;

/// <summary>A file of the package, and how to make it.</summary>
/// <param name="Path">Relative to the package folder, with "/".</param>
/// <param name="SourcePath">The source file or folder.</param>
/// <param name="Fingerprint">Changes when the file has to be written again.</param>
internal sealed record PackageFile(string Path, string SourcePath, string Fingerprint, Func<byte[]> CreateContent)
{
    public bool IsBundle => Path.EndsWith(BundleWriter.Extension, StringComparison.Ordinal);
}
