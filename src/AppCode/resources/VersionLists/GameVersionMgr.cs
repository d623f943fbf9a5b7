using System.Collections;
using GameEngine.Utils;
using Plugins.Utils;

namespace GameEngine.UpdateSys;

/// <summary>
/// Manages the versions of all resources in three lists: the local files, the server's files and the package's files. Main thread only.
/// </summary>
public sealed partial class GameVersionMgr
{
    private GameVersionData _localData = new();
    private GameVersionData _loadData = new();

    /// <summary>The server's files as used by lookups; empty until <see cref="MarkLoadDone"/>.</summary>
    private Dictionary<string, GameResVerEntry> _serverFiles = [];

    /// <summary>The package's files. Null until <see cref="LoadBaseGameVersion"/> has loaded them.</summary>
    private GameVersionData? _baseData;

    /// <summary>The downloaded files that existed when <see cref="LoadBaseGameVersion"/> ran.</summary>
    private HashSet<string> _filesOnDisk = [];

    internal GameVersionMgr()
    {
    }

    public static GameVersionMgr Instance { get; } = new();

    /// <summary>Does nothing; the launcher calls it.</summary>
    public void Init()
    {
    }

    /// <summary>Loads the saved versions of the local files. Returns false if their file is damaged.</summary>
    public bool InitLocalVersionBin(string filename)
    {
        GameLogger.Warning("InitLocalVersionBin");
        try
        {
            SetLocalData(LocalVersionFile.Read(filename));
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
        SetLocalData(GameVersionEntryUtils.LoadVersionsInfoFromStr(content));
    }

    /// <summary>Sets the server's version list. Lookups use it after <see cref="MarkLoadDone"/>.</summary>
    public void InitLoadVersion(string? content)
    {
        GameLogger.Warning("InitLoadVersion");
        _loadData = GameVersionEntryUtils.LoadVersionsInfoFromStr(content);
        TellServerVersions(_loadData);
    }

    public void MarkLoadDone() => _serverFiles = _loadData.resVerDict;

    /// <summary>Loads the list of the package's files. Prefers the copy made at the first start to the packaged list.</summary>
    public IEnumerator LoadBaseGameVersion()
    {
        string? text = null;
        var copy = ResourceFolder.PathOf(GameTPHelper.GetTPPath(GameCommPaths.GameVersionFilePath_localTemp));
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
        var reading = Task.Run(() => (Read(hasCopy ? FileUtils.ReadTxtFromFile(copy) : text), ResourceFolder.FindAll()));
        yield return reading;

        (_baseData, _filesOnDisk) = reading.Result;
        if (_baseData == null)
            GameLogger.Info("[ResCheck], load local gameversion failed");

        static GameVersionData? Read(string? text) =>
            string.IsNullOrEmpty(text) ? null : GameVersionEntryUtils.LoadVersionsInfoFromStr(text);
    }

    static partial void AskMissingPack(int packId, ref bool isMissing);

    partial void TellServerVersions(GameVersionData data);

    partial void TellLocalVersions(GameVersionData data);

    private void SetLocalData(GameVersionData data)
    {
        _localData = data;
        TellLocalVersions(data);
    }
}
