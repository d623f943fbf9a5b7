using System.IO.Compression;

namespace ContentBuilder;

/// <summary>Writes bundles: equal files give equal bytes.</summary>
internal static class BundleWriter
{
    public const string Extension = ".assetbundle";

    // Zip archives know no earlier day.
    private static readonly DateTimeOffset s_time = new(1980, 1, 1, 0, 0, 0, TimeSpan.Zero);

    /// <param name="path">The bundle's path below the package folder.</param>
    /// <param name="files">Their order is that of the assets; the main asset comes last.</param>
    public static byte[] Write(string path, IEnumerable<(string Name, byte[] Content)> files)
    {
        using var stream = new MemoryStream();
        using (var zip = new ZipArchive(stream, ZipArchiveMode.Create, leaveOpen: true))
        {
            // Other bundles refer to this one by the name in the comment.
            zip.Comment = path[..^Extension.Length];
            foreach (var (name, content) in files)
            {
                // Reading plain bytes is faster than inflating them, and most files are pictures.
                var entry = zip.CreateEntry(name, CompressionLevel.NoCompression);
                entry.LastWriteTime = s_time;
                using var target = entry.Open();
                target.Write(content);
            }
        }

        return stream.ToArray();
    }
}
