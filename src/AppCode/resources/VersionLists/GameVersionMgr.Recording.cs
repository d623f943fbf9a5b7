using GameEngine.Utils;
using Plugins.Utils;

namespace GameEngine.UpdateSys;

// Records the versions of the local files, and saves them some time after a change.
public sealed partial class GameVersionMgr
{
    /// <summary>Seconds between a change and saving it.</summary>
    private const float SaveDelay = 15;

    /// <summary>A frame advances the timer by at most this many seconds.</summary>
    private const float LongestFrame = 0.5f;

    private bool _needsSaving;
    private float _saveTimer = SaveDelay;

    public static string GetLocalVersionFilePath() =>
        ResourceFolder.PathOf(GameTPHelper.GetTPPath(GameCommPaths.GameVersionFilePath_local));

    /// <summary>Records that the local file is the server's version.</summary>
    public void MarkUpdated(string filePath)
    {
        if (GetLoadVersionEntry(filePath) is not GameResVerEntry entry)
            return;

        _localData.resVerDict[filePath] = entry.ToFetched();
        UpdateLocalVersionFile();
    }

    public void MarkPkgUpdated(string pkgFilePath)
    {
        if (!_loadData.pkgVerDict.TryGetValue(pkgFilePath, out var package))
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
        foreach (var line in GameVersionEntryUtils.LinesOf(str))
        {
            if (GameResVerEntry.Read(line) is { } entry)
                _localData.resVerDict[entry.filePath] = entry.ToFetched();
        }

        UpdateLocalVersionFile();
    }

    public void MarkConfig(string key, string value)
    {
        _localData.config.SetValue(key, value);
        UpdateLocalVersionFile();
    }

    /// <summary>Records that all files match the server's list.</summary>
    public void UpdateMajorVersion()
    {
        if (_localData.majorVer != null && _localData.majorVer.IsTheSameVersionWith(_loadData.majorVer))
            return;

        _localData.majorVer = _loadData.majorVer;
        UpdateLocalVersionFile();
    }

    /// <summary>Schedules saving the records.</summary>
    public void UpdateLocalVersionFile() => _needsSaving = true;

    /// <summary>Saves the records once the delay has passed. Called every frame.</summary>
    public void Update(float deltaTime)
    {
        if (!_needsSaving)
            return;

        _saveTimer -= Math.Min(deltaTime, LongestFrame);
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
}
