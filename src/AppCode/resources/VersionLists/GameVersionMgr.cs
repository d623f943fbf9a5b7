using System.Collections;
using GameEngine.Utils;
using Plugins.Utils;

namespace GameEngine.UpdateSys;

/// <summary>
/// Manages the versions of all resources in three lists: the local files, the server's files and the package's files. Main thread only.
/// </summary>
public sealed partial class GameVersionMgr
{
    /// <summary>Seconds between a change and saving it.</summary>
    private const float SaveDelay = 15;

    /// <summary>A frame advances the timer by at most this many seconds.</summary>
    private const float MaxFrameSeconds = 0.5f;

    private GameVersionData _localData = new();
    private GameVersionData _serverData = new();

    /// <summary>The server's files for lookups; empty until <see cref="MarkLoadDone"/>.</summary>
    private Dictionary<string, GameResVerEntry> _serverFiles = [];

    /// <summary>The package's files. Null until <see cref="LoadBaseGameVersion"/> has loaded them.</summary>
    private GameVersionData? _packagedData;

    /// <summary>The downloaded files that existed when <see cref="LoadBaseGameVersion"/> ran.</summary>
    private HashSet<string> _filesOnDisk = [];

    private bool _needsSaving;
    private float _saveTimer = SaveDelay;

    internal GameVersionMgr()
    {
    }

    public static GameVersionMgr Instance { get; } = new();

    /// <summary>Does nothing; the launcher calls it.</summary>
    public void Init()
    {
    }

    /// <summary>Loads the saved versions of the local files. Returns false if they can't be read.</summary>
    public bool InitLocalVersionBin(string filename)
    {
        GameLogger.Warning("InitLocalVersionBin");
        try
        {
            SetLocalVersions(LocalVersionFile.Read(filename));
            return true;
        }
        catch (Exception exception)
        {
            GameLogger.Error("Gameversion_local.bin read error: {0}", exception.Message);
            return false;
        }
    }

    /// <summary>Sets the versions of the local files from a version list.</summary>
    public void InitLocalVersion(string? content)
    {
        GameLogger.Warning("InitLocalVersion");
        SetLocalVersions(GameVersionEntryUtils.LoadVersionsInfoFromStr(content));
    }

    /// <summary>Sets the server's version list. Lookups use it after <see cref="MarkLoadDone"/>.</summary>
    public void InitLoadVersion(string? content)
    {
        GameLogger.Warning("InitLoadVersion");
        _serverData = GameVersionEntryUtils.LoadVersionsInfoFromStr(content);
        OnServerVersionsLoaded(_serverData);
    }

    public void MarkLoadDone() => _serverFiles = _serverData.resVerDict;

    /// <summary>Loads the list of the package's files. Prefers the copy made at the first start to the packaged list.</summary>
    public IEnumerator LoadBaseGameVersion()
    {
        string? text = null;
        var copy = ResourceFolder.GetFullPath(GameTPHelper.GetTPPath(GameCommPaths.GameVersionFilePath_localTemp));
        var hasCopy = File.Exists(copy);
        if (hasCopy)
        {
            GameLogger.Info("[ResCheck], load local gameversion txt");
        }
        else
        {
            yield return SimpleLoader.Load(
                GameTPHelper.GetTPPath(GameCommPaths.GameVersionFilePath),
                (content, _) =>
                {
                    GameLogger.Info("[ResCheck], load gameversion ab");
                    text = SimpleLoader.GetText(content);
                },
                null, null, isFindInPersistentDataPath: false);
        }

        // On a worker thread, since tens of thousands of lines and files would stall a frame.
        var reading = Task.Run(() => (Read(hasCopy ? FileUtils.ReadTxtFromFile(copy) : text), ResourceFolder.ListFiles()));
        yield return reading;

        (_packagedData, _filesOnDisk) = reading.Result;
        if (_packagedData == null)
            GameLogger.Info("[ResCheck], load local gameversion failed");

        static GameVersionData? Read(string? text) =>
            string.IsNullOrEmpty(text) ? null : GameVersionEntryUtils.LoadVersionsInfoFromStr(text);
    }

    public static string GetLocalVersionFilePath() =>
        ResourceFolder.GetFullPath(GameTPHelper.GetTPPath(GameCommPaths.GameVersionFilePath_local));

    /// <summary>Records that the local file is the server's version.</summary>
    public void MarkUpdated(string filePath)
    {
        if (GetLoadVersionEntry(filePath) is not GameResVerEntry entry)
            return;

        _localData.resVerDict[filePath] = entry.ToLocalEntry();
        UpdateLocalVersionFile();
    }

    public void MarkPkgUpdated(string pkgFilePath)
    {
        if (!_serverData.pkgVerDict.TryGetValue(pkgFilePath, out var package))
        {
            GameLogger.Warning("服务器GameVersion中没有此更新包的版本信息：{0}", pkgFilePath);
            return;
        }

        _localData.pkgVerDict[pkgFilePath] = package;
        UpdateLocalVersionFile();
    }

    /// <summary>Records the files listed in an update package.</summary>
    public void UpdateResVersByStr(string? str)
    {
        foreach (var line in GameVersionEntryUtils.EnumerateLines(str))
        {
            if (GameResVerEntry.Parse(line) is { } entry)
                _localData.resVerDict[entry.filePath] = entry.ToLocalEntry();
        }

        UpdateLocalVersionFile();
    }

    public void MarkConfig(string key, string value)
    {
        _localData.config.SetValue(key, value);
        UpdateLocalVersionFile();
    }

    /// <summary>Records the server's major version as the local one. All files must match the server's list.</summary>
    public void UpdateMajorVersion()
    {
        if (_localData.majorVer != null && _localData.majorVer.IsTheSameVersionWith(_serverData.majorVer))
            return;

        _localData.majorVer = _serverData.majorVer;
        UpdateLocalVersionFile();
    }

    /// <summary>Schedules saving the records.</summary>
    public void UpdateLocalVersionFile() => _needsSaving = true;

    /// <summary>Saves the records once the delay has passed. Called every frame.</summary>
    public void Update(float deltaTime)
    {
        if (!_needsSaving)
            return;

        _saveTimer -= Math.Min(deltaTime, MaxFrameSeconds);
        if (_saveTimer > 0)
            return;

        _saveTimer = SaveDelay;
        WriteVersionFile();
    }

    /// <summary>Saves any changes immediately. If that fails, it is retried later.</summary>
    public void WriteVersionFile()
    {
        if (_needsSaving)
            _needsSaving = !LocalVersionFile.Write(GetLocalVersionFilePath(), _localData);
    }

    // For files that aren't listed, the following methods return an empty version (MD5), revision -1, type 0 and size -1.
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
        FindEntry(_serverData, filePath, "GameVersion(load)中找不到此文件的版本信息：{0}");

    /// <summary>The local file or update package with this path.</summary>
    public GameVersionEntry? GetLocalVersionEntry(string filePath) =>
        FindEntry(_localData, filePath, "GameVersion(local)中找不到此文件的版本信息：{0}");

    public string? GetLoadVersion(string filePath) => GetLoadVersionEntry(filePath)?.version;

    /// <summary>Returns true if the server doesn't list the file.</summary>
    public bool IsTheSameVersionWithLoad(string filePath, string? fileVersion) =>
        GetLoadVersionEntry(filePath)?.IsTheSameVersion(fileVersion) ?? true;

    public string? GetLoadConfigValue(string key) => _serverData.config.GetValue(key);

    // The following methods are implemented in the folder "boot".

    private static partial bool IsPackDownloaded(int packId);

    private partial void OnServerVersionsLoaded(GameVersionData data);

    private partial void OnLocalVersionsLoaded(GameVersionData data);

    private void SetLocalVersions(GameVersionData data)
    {
        _localData = data;
        OnLocalVersionsLoaded(data);
    }

    private static GameVersionEntry? FindEntry(GameVersionData data, string filePath, string messageFormat)
    {
        if (data.resVerDict.TryGetValue(filePath, out var resource))
            return resource;
        if (data.pkgVerDict.TryGetValue(filePath, out var package))
            return package;

        GameLogger.Info(messageFormat, filePath);
        return null;
    }
}
