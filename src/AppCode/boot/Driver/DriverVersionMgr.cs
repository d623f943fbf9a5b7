using System.Globalization;
using GameEngine.UpdateSys;
using Plugins.Base;
using Plugins.Utils;

namespace Plugins.Common;

/// <summary>Compares the boot files on the device with the server's. Main thread only.</summary>
public sealed class DriverVersionMgr
{
    private static DriverVersionMgr? _instance;

    private Dictionary<string, DriverVersionEntry> _localDict = [];
    private Dictionary<string, DriverVersionEntry> _serverDict = [];

    private DriverVersionMgr()
    {
    }

    /// <summary>Made when first used.</summary>
    public static DriverVersionMgr Instance => _instance ??= new DriverVersionMgr();

    private static string LocalManifest => DriverTPHelper.GetTPPath(DriverCommPaths.LocalDriverVerFilePath);

    /// <summary>Gives up both manifests.</summary>
    public void Release() => _instance = null;

    /// <summary>Reads both manifests from the resource folder.</summary>
    public void Init()
    {
        _localDict = LoadVersionsInfoFromFile(LocalManifest);
        _serverDict = LoadVersionsInfoFromFile(DriverTPHelper.GetTPPath(DriverCommPaths.ServerDriverVerFilePath));
    }

    /// <summary>The boot files by path, in the order of their lines; empty without a usable file.</summary>
    public Dictionary<string, DriverVersionEntry> LoadVersionsInfoFromFile(string filePath)
    {
        var entries = new Dictionary<string, DriverVersionEntry>();
        var path = ResourceFolder.PathOf(filePath);
        var text = File.Exists(path) ? FileUtils.ReadTxtFromFile(path) : null;
        foreach (var line in GameVersionEntryUtils.LinesOf(text))
        {
            if (DriverVersionEntry.StrToDriverVersionEntry(line.ToString()) is { } entry)
                entries[entry.filePath] = entry;
        }

        return entries;
    }

    public DriverVersionEntry? GetServerVersionEntry(string filePath) =>
        Find(_serverDict, filePath, "DriverVersion(server)中不含此文件的版本：{0}");

    public DriverVersionEntry? GetLocalVersionEntry(string filePath) =>
        Find(_localDict, filePath, "DriverVersion(local)中不含此文件的版本：{0}");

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
        && !IsTheSameVersion(serverVerEntry, _localDict.GetValueOrDefault(filePath));

    public void CollectNeedToUpdateFiles(out List<DriverVersionEntry> list, out long byteSizeTotal)
    {
        list = [.. _serverDict.Values.Where(entry => IsNeedToUpdateWithServerEntry(entry.filePath, entry))];
        byteSizeTotal = list.Sum(static entry => (long)entry.byteSize);
    }

    /// <summary>Records that the device has the server's copy of a file.</summary>
    public void MarkUpdated(string filePath)
    {
        if (!_serverDict.TryGetValue(filePath, out var entry))
            return;

        _localDict[filePath] = entry;
        UpdateLocalVersionFile();
    }

    /// <summary>Writes the local manifest, so that an interrupted update goes on where it was.</summary>
    public void UpdateLocalVersionFile() =>
        FileUtils.CreateTxtFile(ResourceFolder.PathOf(LocalManifest), GenVersionsContentByDict(_localDict));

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
