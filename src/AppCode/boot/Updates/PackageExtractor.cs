using System.Collections.Concurrent;
using System.IO.Compression;
using GameEngine.Utils;
using Plugins.Utils;

namespace GameEngine.UpdateSys;

/// <summary>Verifies the files of an update package against the package's list and extracts them. Runs on a worker thread.</summary>
internal sealed class PackageExtractor(byte[] archiveBytes, string versionListName)
{
    /// <summary>Receives the progress, from 0 to 1, each time a file has been extracted. Thread-safe.</summary>
    public ConcurrentQueue<float> ProgressUpdates { get; } = new();

    /// <summary>The package's version list; empty until all files are extracted.</summary>
    public string VersionList { get; private set; } = "";

    public void Extract()
    {
        using var zip = new ZipArchive(new MemoryStream(archiveBytes));
        var list = zip.GetEntryStrContent(versionListName) ?? throw new InvalidDataException($"The package contains no {versionListName}.");
        VerifyFiles(zip, GameVersionEntryUtils.LoadVersionsInfoFromStr(list).resVerDict);
        zip.ExtractAllEx(FileUtils.resRoot, ProgressUpdates.Enqueue, new HashSet<string> { versionListName });
        VersionList = list;
    }

    /// <summary>Throws before anything is extracted if a file doesn't have its listed version.</summary>
    private void VerifyFiles(ZipArchive zip, Dictionary<string, GameResVerEntry> listedFiles)
    {
        foreach (var entry in zip.Entries)
        {
            if (entry.IsFile() && entry.FullName != versionListName
                && listedFiles.GetValueOrDefault(entry.FullName)?.version != GameVersionEntryUtils.GenVersion(entry.ReadAllBytes()))
            {
                throw new InvalidDataException($"{entry.FullName} doesn't have the listed version.");
            }
        }
    }
}
