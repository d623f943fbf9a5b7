namespace ContentBuilder;

/// <summary>A file of the package, and how to make it.</summary>
/// <param name="Path">Relative to the package folder, with "/".</param>
/// <param name="Source">The source file or folder.</param>
/// <param name="Fingerprint">Changes when the file has to be written again.</param>
internal sealed record PackageFile(string Path, string Source, string Fingerprint, Func<byte[]> Create)
{
    public bool IsBundle => Path.EndsWith(BundleWriter.Extension, StringComparison.Ordinal);
}
