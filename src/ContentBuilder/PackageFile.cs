namespace ContentBuilder;

/// <summary>A file of the package and how to make it.</summary>
/// <param name="Path">Below the package folder, with "/".</param>
/// <param name="Source">What a person edits for it: a file or a folder.</param>
/// <param name="Stamp">Changes when the file must be made anew.</param>
internal sealed record PackageFile(string Path, string Source, string Stamp, Func<byte[]> Make)
{
    public bool IsBundle => Path.EndsWith(BundleWriter.Extension, StringComparison.Ordinal);
}
