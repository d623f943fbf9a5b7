using System.IO.Compression;

namespace ContentBuilder;

/// <summary>Writes bundles. The same files always result in the same bytes.</summary>
internal static class BundleWriter
{
    public const string Extension = ".assetbundle";

    // The earliest date that a zip archive can store.
    private static readonly DateTimeOffset s_entryTime = new(1980, 1, 1, 0, 0, 0, TimeSpan.Zero);

    /// <param name="path">The path of the bundle in the package folder.</param>
    /// <param name="files">In the order of the assets. The main asset is the last one.</param>
    public static byte[] Write(string path, IEnumerable<(string Name, byte[] Content)> files)
    {
        using var stream = new MemoryStream();
        using (var zip = new ZipArchive(stream, ZipArchiveMode.Create, leaveOpen: true))
        {
            // Other bundles refer to this one by the name in the comment.
            zip.Comment = path[..^Extension.Length];
            foreach (var (name, content) in files)
            {
                // Uncompressed files load faster, and most of them are images, which are compressed already.
                var entry = zip.CreateEntry(name, CompressionLevel.NoCompression);
                entry.LastWriteTime = s_entryTime;
                using var target = entry.Open();
                target.Write(content);
            }
        }

        return stream.ToArray();
    }
}
