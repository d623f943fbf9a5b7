using GameEngine.Utils;

namespace GameEngine.UpdateSys;

/// <summary>Knows the version of every resource on the server and on the device. Main thread only.</summary>
public sealed partial class GameVersionMgr
{
    /// <summary>Seconds between a change and its saving.</summary>
    private const float DELTA_UPDATE_TIME = 15;

    /// <summary>A long frame counts as this many seconds.</summary>
    private const float LongestFrame = 0.5f;

    private readonly Dictionary<string, GameResVerEntry> _localResVerDict = [];
    private Dictionary<string, GameResVerEntry> _serverResVerDict = [];
    private bool _dataDirty;
    private float _dataDirtyTimer = DELTA_UPDATE_TIME;

    public static GameVersionMgr Instance { get; } = new();

    /// <summary>The server's list as loaded; the look-ups see it after <see cref="MarkLoadDone"/>.</summary>
    public Dictionary<string, GameResVerEntry> loadResVerDict { get; private set; } = [];

    public void InitLocalVersion(string content)
    {
        _localResVerDict.Clear();
        ReadInto(_localResVerDict, content);
    }

    public void InitLoadVersion(string content)
    {
        loadResVerDict = [];
        ReadInto(loadResVerDict, content);
    }

    public void MarkLoadDone() => _serverResVerDict = loadResVerDict;

    /// <summary>Records that the device has the server's copy of a file.</summary>
    public void MarkUpdated(string filePath)
    {
        if (!loadResVerDict.TryGetValue(filePath, out var entry))
        {
            GameLogger.Info("GameVersion(load)中找不到此文件的版本信息：{0}", filePath);
            return;
        }

        _localResVerDict[filePath] = entry.ToFetched();
        _dataDirty = true;
    }

    /// <summary>Saves what has changed a while after the first change.</summary>
    public void Update(float deltaTime)
    {
        if (!_dataDirty)
            return;

        _dataDirtyTimer -= Math.Min(deltaTime, LongestFrame);
        if (_dataDirtyTimer > 0)
            return;

        _dataDirtyTimer = DELTA_UPDATE_TIME;
        WriteVersionFile();
    }

    private static void ReadInto(Dictionary<string, GameResVerEntry> entries, string content)
    {
        foreach (var line in content.Replace('\r', ' ').Split('\n', StringSplitOptions.RemoveEmptyEntries))
        {
            if (line[0] != '#' && GameResVerEntry.CreateFromStr(line) is { } entry)
                entries[entry.filePath] = entry;
        }
    }
}
