using System.IO.Compression;
using GameEngine.UpdateSys;
using Plugins.Utils;

namespace GameEngine.Utils;

/// <summary>Extracts files from ZIP archives. Can be used on any thread.</summary>
public static class ZipArchiveExtensions
{
    /// <summary>Extracts all files, but skips paths that lead out of the target folder.</summary>
    /// <param name="onProgress">Receives values from 0 to 1, based on compressed bytes.</param>
    /// <param name="ignoreFiles">Paths of files to skip.</param>
    public static void ExtractAllEx(
        this ZipArchive archive, string targetDir, Action<float>? onProgress = null, ISet<string>? ignoreFiles = null)
    {
        try
        {
            var total = archive.Entries.Where(IsFile).Sum(static entry => entry.CompressedLength);
            var done = 0L;
            foreach (var entry in archive.Entries)
            {
                if (!IsFile(entry) || ignoreFiles?.Contains(entry.FullName) == true || !ResourceFolder.IsInside(targetDir, entry.FullName))
                    continue;

                var path = $"{targetDir}/{entry.FullName}";
                FileUtils.MakeSureDirExists(path[..path.LastIndexOf('/')]);
                FileOperations.Write(path, entry.ReadAllBytes());
                done += entry.CompressedLength;
                onProgress?.Invoke(total == 0 ? 1 : done / (float)total);
            }
        }
        catch (Exception exception)
        {
            GameLogger.Error("解压zip出现异常，message: {0}", exception.Message);
            throw;
        }

        onProgress?.Invoke(1);
    }

    /// <summary>Reads an entry as a string. Returns null if no entry has exactly that name.</summary>
    public static string? GetEntryStrContent(this ZipArchive archive, string entryName)
    {
        if (archive.GetEntry(entryName) is not { } entry)
            return null;

        using var reader = new StreamReader(entry.Open());
        return reader.ReadToEnd();
    }

    internal static bool IsFile(this ZipArchiveEntry entry) => !entry.FullName.EndsWith('/');

    internal static byte[] ReadAllBytes(this ZipArchiveEntry entry)
    {
        using var content = new MemoryStream();
        using var stream = entry.Open();
        stream.CopyTo(content);
        return content.ToArray();
    }
}
