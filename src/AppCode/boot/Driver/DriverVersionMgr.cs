using System.Globalization;
using GameEngine.UpdateSys;
using Plugins.Base;
using Plugins.Utils;

namespace Plugins.Common;

/// <summary>Compares the boot files on the device with the server's. Main thread only.</summary>
public sealed class DriverVersionMgr
{
    private static DriverVersionMgr? s_instance;

    private Dictionary<string, DriverVersionEntry> _localFiles = [];
    private Dictionary<string, DriverVersionEntry> _serverFiles = [];

    private DriverVersionMgr()
    {
    }

    public static DriverVersionMgr Instance => s_instance ??= new DriverVersionMgr();

    private static string LocalManifestPath => DriverTPHelper.GetTPPath(DriverCommPaths.LocalDriverVerFilePath);

    /// <summary>Discards both manifests.</summary>
    public void Release() => s_instance = null;

    /// <summary>Reads both manifests from the resource folder.</summary>
    public void Init()
    {
        _localFiles = LoadVersionsInfoFromFile(LocalManifestPath);
        _serverFiles = LoadVersionsInfoFromFile(DriverTPHelper.GetTPPath(DriverCommPaths.ServerDriverVerFilePath));
    }

    /// <summary>Reads a manifest's entries by path. Skips malformed lines. Returns no entries if the file is missing.</summary>
    public Dictionary<string, DriverVersionEntry> LoadVersionsInfoFromFile(string filePath)
    {
        var path = ResourceFolder.GetFullPath(filePath);
        return ParseManifest(File.Exists(path) ? FileUtils.ReadTxtFromFile(path) : null, out _);
    }

    /// <summary>Whether a string is a complete manifest, rather than a truncated file or an HTML page. Thread-safe.</summary>
    public static bool IsValid(string text)
    {
        var entries = ParseManifest(text, out var hasBadLines);
        return !hasBadLines && entries.ContainsKey(DriverTPHelper.GetTPPath(DriverCommPaths.GameVersionFilePath))
            && entries.ContainsKey(DriverCommPaths.ZeroJarFilePath);
    }

    /// <summary>Deletes boot files that have changed since they were downloaded so that the packaged ones are used instead.</summary>
    public void DeleteDamagedFiles()
    {
        _localFiles = LoadVersionsInfoFromFile(LocalManifestPath);
        var damaged = _localFiles.Values.Where(static entry =>
            ResourceFolder.ComputeDigest(entry.filePath) is { } digest && digest != entry.version).ToArray();
        foreach (var entry in damaged)
        {
            BaseLogger.Warning("{0} has changed on the disk", entry.filePath);
            FileUtils.DeleteFile(ResourceFolder.GetFullPath(entry.filePath));
            _localFiles.Remove(entry.filePath);
        }

        if (damaged.Length > 0)
            UpdateLocalVersionFile();
    }

    public DriverVersionEntry? GetServerVersionEntry(string filePath) =>
        FindEntry(_serverFiles, filePath, "DriverVersion(server)中不含此文件的版本：{0}");

    public DriverVersionEntry? GetLocalVersionEntry(string filePath) =>
        FindEntry(_localFiles, filePath, "DriverVersion(local)中不含此文件的版本：{0}");

    public string? GetServerVersion(string filePath) => GetServerVersionEntry(filePath)?.version;

    public string? GetLocalVersion(string filePath) => GetLocalVersionEntry(filePath)?.version;

    public string? GetLocalSvnVersion(string filePath) =>
        GetLocalVersionEntry(filePath)?.svnVersion.ToString(CultureInfo.InvariantCulture);

    public bool IsTheSameVersion(DriverVersionEntry? a, DriverVersionEntry? b) =>
        DriverVersionEntry.IsTheSameVersion(a?.version, b?.version);

    public bool IsTheSameVersionWithServer(string filePath, string? fileVersion) =>
        DriverVersionEntry.IsTheSameVersion(GetServerVersion(filePath), fileVersion);

    public bool IsNeedToUpdate(string filePath) =>
        GetServerVersionEntry(filePath) is { } serverEntry && !IsTheSameVersion(serverEntry, GetLocalVersionEntry(filePath));

    /// <summary>Whether a file is outdated. Always false for patches that belong to other versions of the app.</summary>
    public bool IsNeedToUpdateWithServerEntry(string filePath, DriverVersionEntry serverVerEntry) =>
        !(filePath.StartsWith("Patches/", StringComparison.Ordinal) && !filePath.Contains(Driver.VERSION_CODE))
        && !IsTheSameVersion(serverVerEntry, _localFiles.GetValueOrDefault(filePath));

    public void CollectNeedToUpdateFiles(out List<DriverVersionEntry> list, out long byteSizeTotal)
    {
        list = [.. _serverFiles.Values.Where(entry => IsNeedToUpdateWithServerEntry(entry.filePath, entry))];
        byteSizeTotal = list.Sum(static entry => (long)entry.byteSize);
    }

    /// <summary>Records that the local file is the server's version.</summary>
    public void MarkUpdated(string filePath)
    {
        if (!_serverFiles.TryGetValue(filePath, out var entry))
            return;

        _localFiles[filePath] = entry;
        UpdateLocalVersionFile();
    }

    /// <summary>Writes the local manifest so that an interrupted update can resume.</summary>
    public void UpdateLocalVersionFile() =>
        FileUtils.CreateTxtFile(ResourceFolder.GetFullPath(LocalManifestPath), GenVersionsContentByDict(_localFiles));

    public string GenVersionsContentByDict(Dictionary<string, DriverVersionEntry> dict) =>
        string.Join('\n', dict.Values.Select(DriverVersionEntry.DriverVersionEntryToStr));

    private static Dictionary<string, DriverVersionEntry> ParseManifest(string? text, out bool hasMalformedLines)
    {
        hasMalformedLines = false;
        var entries = new Dictionary<string, DriverVersionEntry>();
        foreach (var line in GameVersionEntryUtils.EnumerateLines(text))
        {
            // EnumerateLines replaces carriage returns with spaces, so an empty line can contain one.
            if (line.IsWhiteSpace())
                continue;

            if (DriverVersionEntry.StrToDriverVersionEntry(line.ToString()) is { } entry)
                entries[entry.filePath] = entry;
            else
                hasMalformedLines = true;
        }

        return entries;
    }

    private static DriverVersionEntry? FindEntry(Dictionary<string, DriverVersionEntry> entries, string filePath, string warningFormat)
    {
        if (entries.TryGetValue(filePath, out var entry))
            return entry;

        BaseLogger.Warning(warningFormat, filePath);
        return null;
    }
}
