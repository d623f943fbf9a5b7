using System.Collections;
using GameEngine.Utils;
using Plugins.Utils;

namespace GameEngine.UpdateSys;

/// <summary>
/// Knows the versions of all resources in three lists: what the player has, what the server has, and what the package came
/// with. Main thread only.
/// </summary>
public sealed partial class GameVersionMgr
{
    private GameVersionData _localData = new();
    private GameVersionData _loadData = new();

    /// <summary>The server's files as the look-ups see them; empty until <see cref="MarkLoadDone"/>.</summary>
    private Dictionary<string, GameResVerEntry> _serverFiles = [];

    /// <summary>None until <see cref="LoadBaseGameVersion"/> has found it.</summary>
    private GameVersionData? _baseData;

    /// <summary>The downloaded files as they were found at that time.</summary>
    private HashSet<string> _filesOnDisk = [];

    internal GameVersionMgr()
    {
    }

    public static GameVersionMgr Instance { get; } = new();

    /// <summary>Does nothing; the launcher calls it.</summary>
    public void Init()
    {
    }

    /// <summary>Reads the player's versions as saved; false for a damaged file.</summary>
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

    /// <summary>Takes a version list for what the player has.</summary>
    public void InitLocalVersion(string? content)
    {
        GameLogger.Warning("InitLocalVersion");
        SetLocalData(GameVersionEntryUtils.LoadVersionsInfoFromStr(content));
    }

    /// <summary>Takes the server's version list. The look-ups see it after <see cref="MarkLoadDone"/>.</summary>
    public void InitLoadVersion(string? content)
    {
        GameLogger.Warning("InitLoadVersion");
        _loadData = GameVersionEntryUtils.LoadVersionsInfoFromStr(content);
        TellServerVersions(_loadData);
    }

    public void MarkLoadDone() => _serverFiles = _loadData.resVerDict;

    /// <summary>Reads the list of what the package came with: its copy from the first start, else the packaged one.</summary>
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

        // There may be tens of thousands of lines and files, which would hold up a frame.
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
