using GameEngine.Utils;

namespace GameEngine.UpdateSys;

public sealed partial class GameVersionMgr
{
    public bool GetServerResVT(string filePath, out string version, out int type)
    {
        var entry = _serverFiles.GetValueOrDefault(filePath);
        (version, type) = (entry?.version ?? "", entry?.resType ?? 0);
        return entry != null;
    }

    public bool GetServerResVVT(string filePath, out string version, out int ver, out int type)
    {
        ver = GetServerResVer(filePath);
        return GetServerResVT(filePath, out version, out type);
    }

    public string GetServerResVersion(string filePath) => _serverFiles.GetValueOrDefault(filePath)?.version ?? "";

    public int GetServerResVer(string filePath) => _serverFiles.GetValueOrDefault(filePath)?.svnVersion ?? -1;

    public int GetServerResType(string filePath) => _serverFiles.GetValueOrDefault(filePath)?.resType ?? 0;

    public int GetServerResByte(string filePath) => _serverFiles.GetValueOrDefault(filePath)?.byteSize ?? -1;

    public bool GetLocalResV(string filePath, out string version) => GetLocalResVV(filePath, out version, out _);

    public bool GetLocalResVV(string filePath, out string version, out int ver)
    {
        var entry = GetLocalResVerEntry(filePath);
        (version, ver) = (entry?.version ?? "", entry?.svnVersion ?? -1);
        return entry != null;
    }

    public GameResVerEntry? GetLocalResVerEntry(string filePath) => _localData.resVerDict.GetValueOrDefault(filePath);

    /// <summary>The server's file or update package with this path.</summary>
    public GameVersionEntry? GetLoadVersionEntry(string filePath) =>
        Find(_loadData, filePath, "GameVersion(load)中找不到此文件的版本信息：{0}");

    /// <summary>The local file or update package with this path.</summary>
    public GameVersionEntry? GetLocalVersionEntry(string filePath) =>
        Find(_localData, filePath, "GameVersion(local)中找不到此文件的版本信息：{0}");

    public string? GetLoadVersion(string filePath) => GetLoadVersionEntry(filePath)?.version;

    /// <summary>Returns true if the server doesn't list the file.</summary>
    public bool IsTheSameVersionWithLoad(string filePath, string? fileVersion) =>
        GetLoadVersionEntry(filePath)?.IsTheSameVersion(fileVersion) ?? true;

    public string? GetLoadConfigValue(string key) => _loadData.config.GetValue(key);

    private static GameVersionEntry? Find(GameVersionData data, string filePath, string missing)
    {
        if (data.resVerDict.TryGetValue(filePath, out var resource))
            return resource;
        if (data.pkgVerDict.TryGetValue(filePath, out var package))
            return package;

        GameLogger.Info(missing, filePath);
        return null;
    }
}
