using System.IO.Compression;
using System.Text;
using SkiaSharp;

namespace TestTools;

/// <summary>Builds small bundles in memory.</summary>
internal static class TestBundle
{
    /// <param name="files">Names with strings or bytes.</param>
    public static byte[] Pack(string name, params (string Name, object Content)[] files)
    {
        var stream = new MemoryStream();
        using (var zip = new ZipArchive(stream, ZipArchiveMode.Create, leaveOpen: true))
        {
            zip.Comment = name;
            foreach (var (file, content) in files)
            {
                using var entry = zip.CreateEntry(file, CompressionLevel.NoCompression).Open();
                entry.Write(content as byte[] ?? Encoding.UTF8.GetBytes((string)content));
            }
        }

        return stream.ToArray();
    }

    /// <summary>An image whose top row is red, while all others are blue.</summary>
    public static byte[] CreateImage(int width, int height)
    {
        using var bitmap = new SKBitmap(width, height);
        bitmap.Erase(SKColors.Blue);
        for (var x = 0; x < width; x++)
            bitmap.SetPixel(x, 0, SKColors.Red);
        return bitmap.Encode(SKEncodedImageFormat.Png, 100).ToArray();
    }
}
