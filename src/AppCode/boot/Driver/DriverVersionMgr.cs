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

    /// <summary>Made when first used.</summary>
    public static DriverVersionMgr Instance => s_instance ??= new DriverVersionMgr();

    private static string LocalManifest => DriverTPHelper.GetTPPath(DriverCommPaths.LocalDriverVerFilePath);

    /// <summary>Gives up both manifests.</summary>
    public void Release() => s_instance = null;

    /// <summary>Reads both manifests from the resource folder.</summary>
    public void Init()
    {
        _localFiles = LoadVersionsInfoFromFile(LocalManifest);
        _serverFiles = LoadVersionsInfoFromFile(DriverTPHelper.GetTPPath(DriverCommPaths.ServerDriverVerFilePath));
    }

    /// <summary>The boot files by path, in the order of their lines; empty without a usable file.</summary>
    public Dictionary<string, DriverVersionEntry> LoadVersionsInfoFromFile(string filePath)
    {
        var path = ResourceFolder.PathOf(filePath);
        return Read(File.Exists(path) ? FileUtils.ReadTxtFromFile(path) : null, out _);
    }

    /// <summary>Whether a text is a whole manifest, and not half of one or a page in its place.</summary>
    public static bool IsSound(string text)
    {
        var entries = Read(text, out var hasBadLines);
        return !hasBadLines && entries.ContainsKey(DriverTPHelper.GetTPPath(DriverCommPaths.GameVersionFilePath))
            && entries.ContainsKey(DriverCommPaths.ZeroJarFilePath);
    }

    /// <summary>Deletes the boot files that have changed on the device since they came, so that the package's serve instead.</summary>
    public void DropDamagedFiles()
    {
        _localFiles = LoadVersionsInfoFromFile(LocalManifest);
        var damaged = _localFiles.Values.Where(static entry =>
            ResourceFolder.DigestOf(entry.filePath) is { } digest && digest != entry.version).ToArray();
        foreach (var entry in damaged)
        {
            BaseLogger.Warning("{0} has changed on the disk", entry.filePath);
            FileUtils.DeleteFile(ResourceFolder.PathOf(entry.filePath));
            _localFiles.Remove(entry.filePath);
        }

        if (damaged.Length > 0)
            UpdateLocalVersionFile();
    }

    private static Dictionary<string, DriverVersionEntry> Read(string? text, out bool hasBadLines)
    {
        hasBadLines = false;
        var entries = new Dictionary<string, DriverVersionEntry>();
        foreach (var line in GameVersionEntryUtils.LinesOf(text))
        {
            // An empty line of another system holds a blank by now.
            if (line.IsWhiteSpace())
                continue;

            if (DriverVersionEntry.StrToDriverVersionEntry(line.ToString()) is { } entry)
                entries[entry.filePath] = entry;
            else
                hasBadLines = true;
        }

        return entries;
    }

    public DriverVersionEntry? GetServerVersionEntry(string filePath) =>
        Find(_serverFiles, filePath, "DriverVersion(server)中不含此文件的版本：{0}");

    public DriverVersionEntry? GetLocalVersionEntry(string filePath) =>
        Find(_localFiles, filePath, "DriverVersion(local)中不含此文件的版本：{0}");

    public string? GetServerVersion(string filePath) => GetServerVersionEntry(filePath)?.version;

    public string? GetLocalVersion(string filePath) => GetLocalVersionEntry(filePath)?.version;

    /// <summary>The revision of the device's copy.</summary>
    public string? GetLocalSvnVersion(string filePath) =>
        GetLocalVersionEntry(filePath)?.svnVersion.ToString(CultureInfo.InvariantCulture);

    public bool IsTheSameVersion(DriverVersionEntry? a, DriverVersionEntry? b) =>
        DriverVersionEntry.IsTheSameVersion(a?.version, b?.version);

    public bool IsTheSameVersionWithServer(string filePath, string? fileVersion) =>
        DriverVersionEntry.IsTheSameVersion(GetServerVersion(filePath), fileVersion);

    public bool IsNeedToUpdate(string filePath) =>
        GetServerVersionEntry(filePath) is { } wanted && !IsTheSameVersion(wanted, GetLocalVersionEntry(filePath));

    /// <summary>Patches of other versions of the app are left alone.</summary>
    public bool IsNeedToUpdateWithServerEntry(string filePath, DriverVersionEntry serverVerEntry) =>
        !(filePath.StartsWith("Patches/", StringComparison.Ordinal) && !filePath.Contains(Driver.VERSION_CODE))
        && !IsTheSameVersion(serverVerEntry, _localFiles.GetValueOrDefault(filePath));

    public void CollectNeedToUpdateFiles(out List<DriverVersionEntry> list, out long byteSizeTotal)
    {
        list = [.. _serverFiles.Values.Where(entry => IsNeedToUpdateWithServerEntry(entry.filePath, entry))];
        byteSizeTotal = list.Sum(static entry => (long)entry.byteSize);
    }

    /// <summary>Records that the device has the server's copy of a file.</summary>
    public void MarkUpdated(string filePath)
    {
        if (!_serverFiles.TryGetValue(filePath, out var entry))
            return;

        _localFiles[filePath] = entry;
        UpdateLocalVersionFile();
    }

    /// <summary>Writes the local manifest, so that an interrupted update goes on where it was.</summary>
    public void UpdateLocalVersionFile() =>
        FileUtils.CreateTxtFile(ResourceFolder.PathOf(LocalManifest), GenVersionsContentByDict(_localFiles));

    public string GenVersionsContentByDict(Dictionary<string, DriverVersionEntry> dict) =>
        string.Join('\n', dict.Values.Select(DriverVersionEntry.DriverVersionEntryToStr));

    private static DriverVersionEntry? Find(Dictionary<string, DriverVersionEntry> entries, string filePath, string missing)
    {
        if (entries.TryGetValue(filePath, out var entry))
            return entry;

        BaseLogger.Warning(missing, filePath);
        return null;
    }
}
