using System.IO.Compression;
using System.Security.Cryptography;
using System.Text;

namespace ContentServer;

/// <summary>Packs the files that have changed since an older package into an archive, and adds it to the game's resource list.</summary>
internal static class UpdatePackage
{
    private const string Variant = "themepark/slg/";
    private const string ResourceList = Variant + "GameVersion.assetbundle";
    private const string BootList = Variant + "DriverVersion.txt";
    private const string Name = "updatePackage_0_0_1";

    public static void Add(PublishedFiles files, string oldPackage)
    {
        var list = ReadList(files.Find(ResourceList)!);
        var oldLines = ReadList(File.ReadAllBytes(Path.Combine(oldPackage, ResourceList))).Split('\n').ToHashSet();
        var changed = list.Split('\n').Where(line => line.Length > 0 && line[0] != '#' && !oldLines.Contains(line)).ToArray();
        if (changed.Length == 0)
            return;

        var contents = changed.Select(static line => line.Split(',')[0]).Select(path => (path, files.Find(path)!));
        var archive = Pack("", [.. contents, ($"{Name}.txt", Encoding.UTF8.GetBytes(string.Join('\n', changed)))]);
        files.Replace($"{Name}.zip", archive);
        Console.WriteLine($"{Name}.zip contains {changed.Length} files.");

        var newList = Pack(ResourceList.Split('.')[0], ("GameVersion.txt", Encoding.UTF8.GetBytes($"{list}#pkg,{Name}.zip,1,{archive.Length}\n")));
        files.Replace(ResourceList, newList);
        UpdateBootList(files, newList);
    }

    /// <summary>Updates the entry of the resource list in the boot list.</summary>
    private static void UpdateBootList(PublishedFiles files, byte[] resourceList)
    {
        var lines = Encoding.UTF8.GetString(files.Find(BootList)!).Split('\n');
        var index = Array.FindIndex(lines, static line => line.StartsWith(ResourceList, StringComparison.Ordinal));
        var revision = lines[index].Split(',')[3];
        lines[index] = $"{ResourceList},{Convert.ToHexStringLower(MD5.HashData(resourceList))},{resourceList.Length},{revision}";
        files.Replace(BootList, Encoding.UTF8.GetBytes(string.Join('\n', lines)));
    }

    private static string ReadList(byte[] bundle)
    {
        using var zip = new ZipArchive(new MemoryStream(bundle));
        using var reader = new StreamReader(zip.Entries[^1].Open());
        return reader.ReadToEnd();
    }

    private static byte[] Pack(string comment, params (string Name, byte[] Content)[] files)
    {
        using var stream = new MemoryStream();
        using (var zip = new ZipArchive(stream, ZipArchiveMode.Create, leaveOpen: true))
        {
            zip.Comment = comment;
            foreach (var (name, content) in files)
            {
                using var entry = zip.CreateEntry(name).Open();
                entry.Write(content);
            }
        }

        return stream.ToArray();
    }
}
