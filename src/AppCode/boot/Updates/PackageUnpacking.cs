using System.Collections.Concurrent;
using System.IO.Compression;
using GameEngine.Utils;
using Plugins.Utils;

namespace GameEngine.UpdateSys;

/// <summary>Checks the files of an update package against the list in it and writes them. Runs beside the game.</summary>
internal sealed class PackageUnpacking(byte[] archive, string listName)
{
    /// <summary>How much was written after each file, up to 1. Any thread.</summary>
    public ConcurrentQueue<float> Progress { get; } = new();

    /// <summary>The versions of the files, once they are written.</summary>
    public string List { get; private set; } = "";

    public void Run()
    {
        using var zip = new ZipArchive(new MemoryStream(archive));
        var list = zip.GetEntryStrContent(listName) ?? throw new InvalidDataException($"There is no {listName} in it.");
        Check(zip, GameVersionEntryUtils.LoadVersionsInfoFromStr(list).resVerDict);
        zip.ExtractAllEx(FileUtils.resRoot, Progress.Enqueue, new HashSet<string> { listName });
        List = list;
    }

    /// <summary>Nothing is written from a package with a single wrong file.</summary>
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
