using System.Collections.Concurrent;
using System.IO.Compression;
using GameEngine.Utils;
using Plugins.Utils;

namespace GameEngine.UpdateSys;

/// <summary>Verifies the files of an update package against the list in it and extracts them. Runs on a worker thread.</summary>
internal sealed class PackageUnpacking(byte[] archive, string listName)
{
    /// <summary>The extracted fraction after each file. Thread-safe.</summary>
    public ConcurrentQueue<float> Progress { get; } = new();

    /// <summary>The versions of the files; empty until they are extracted.</summary>
    public string List { get; private set; } = "";

    public void Run()
    {
        using var zip = new ZipArchive(new MemoryStream(archive));
        var list = zip.GetEntryStrContent(listName) ?? throw new InvalidDataException($"There is no {listName} in it.");
        Check(zip, GameVersionEntryUtils.LoadVersionsInfoFromStr(list).resVerDict);
        zip.ExtractAllEx(FileUtils.resRoot, Progress.Enqueue, new HashSet<string> { listName });
        List = list;
    }

    /// <summary>Throws if any file is wrong, so that nothing is extracted.</summary>
    private void Check(ZipArchive zip, Dictionary<string, GameResVerEntry> wanted)
    {
        foreach (var entry in zip.Entries)
        {
            if (entry.IsFile() && entry.FullName != listName
                && wanted.GetValueOrDefault(entry.FullName)?.version != GameVersionEntryUtils.GenVersion(entry.ReadAll()))
            {
                throw new InvalidDataException($"{entry.FullName} is not of the listed version.");
            }
        }
    }
}
