using System.Collections;
using System.Globalization;
using GameEngine.Utils;
using Plugins.Common;

namespace GameEngine.UpdateSys;

/// <summary>
/// Manages the optional content packs. A small package has to download them; a full package contains them all. Main thread only.
/// </summary>
[LuaVisible]
public sealed partial class DLCManager
{
    public const string KEY_LOCAL_FLAG = "dlcVersion";
    public const string KEY_SERVER_FLAG = "dlcFlag";

    public const int DLC_STATE_NOTEXIST = -1;
    public const int DLC_STATE_NOTDOWNLOADED = 0;
    public const int DLC_STATE_DOWNLOADING = 1;
    public const int DLC_STATE_DOWNLOADED = 2;

    /// <summary>Downloads without showing the progress.</summary>
    public const int DLC_DOWNLOAD_BACKGROUND = 0;

    /// <summary>The player waits and sees the progress in megabytes.</summary>
    public const int DLC_DOWNLOAD_PAUSE = 1;

    /// <summary>The player waits and sees the progress as a percentage.</summary>
    public const int DLC_DOWNLOAD_FORCE_WAIT = 2;

    public const int CODE_SUCCESS = 0;
    public const int CODE_DOWNLOADING = 1;
    public const int CODE_HAS_DOWNLOADED = 2;
    public const int CODE_ERROR_DLC_ID = 3;
    public const int CODE_DOWNLOAD_FAILED = 4;
    public const int CODE_STOP = 5;
    public const int CODE_DESTORY = 6;

    private const int PackCount = 60;
    private const int ModelPackId = 5;

    private static readonly SessionSingleton<DLCManager> s_instance =
        new(static () => new DLCManager(), static manager => manager.Destroy());

    /// <summary>Maps the IDs of models to those of their placeholders, which are shown until the model pack is downloaded.</summary>
    private static Dictionary<int, int>? s_placeholdersByModel;

    /// <summary>The available packs with their sizes in bytes.</summary>
    private readonly Dictionary<int, long> _sizesByPack = [];

    private readonly List<DLCDownloadItem> _waitingPacks = [];
    private DLCDownloadItem? _currentPack;
    private PackFileDownload? _currentFile;

    /// <summary>Whether the first queued pack interrupts the current one.</summary>
    private bool _needsPackSwitch;

    private bool _isQueueRunning;

    private DLCManager()
    {
    }

    public static DLCManager Instance => s_instance.Value;

    /// <summary>The lowest bit says whether the server offers packs. The other bits are unused.</summary>
    public ulong ServerVersionFlag { get; private set; }

    /// <summary>Bit mask of the downloaded packs. The lowest bit stands for pack 1.</summary>
    public ulong LocalVersionFlag { get; private set; }

    public static void Release() => s_instance.End();

    public void InitLocalVersionInfo(GameVersionConfigData? config) => LocalVersionFlag = ReadFlag(config, KEY_LOCAL_FLAG);

    public void InitServerVersionInfo(Dictionary<string, GameResVerEntry> resVerDict, GameVersionConfigData? config)
    {
        if (config == null)
            return;

        ServerVersionFlag = ReadFlag(config, KEY_SERVER_FLAG);
        if (!Driver.IS_MINI_PACK || (ServerVersionFlag & 1) == 0)
            return;

        for (var id = 1; id <= PackCount; id++)
            _sizesByPack[id] = 0;

        // Files of type 10 are downloaded with the first pack, but don't count toward its size.
        foreach (var entry in resVerDict.Values)
        {
            if (entry.resType > 10 && _sizesByPack.ContainsKey(entry.PackId))
                _sizesByPack[entry.PackId] += entry.byteSize;
        }
    }

    /// <summary>Returns one of the DLC_STATE_ constants.</summary>
    public int GetDLCState(int dlcId)
    {
        if (!Driver.IS_MINI_PACK)
            return DLC_STATE_DOWNLOADED;
        if (!_sizesByPack.ContainsKey(dlcId))
            return DLC_STATE_NOTEXIST;
        if (_currentPack?.id == dlcId)
            return DLC_STATE_DOWNLOADING;
        return (LocalVersionFlag & GetPackFlag(dlcId)) != 0 ? DLC_STATE_DOWNLOADED : DLC_STATE_NOTDOWNLOADED;
    }

    /// <summary>Size in bytes; 0 in a full package.</summary>
    public long GetDLCSize(int dlcId) => _sizesByPack.GetValueOrDefault(dlcId);

    /// <summary>Queues a pack, unless it is already downloaded, being downloaded or queued.</summary>
    /// <param name="downloadType">One of the DLC_DOWNLOAD_ constants.</param>
    /// <param name="onDownloadFailed">Receives one of the CODE_ constants.</param>
    /// <param name="onDownloadProgress">Receives the progress as a label and as a fraction. If null, the loading screen shows it.</param>
    /// <param name="forceNow">Whether to interrupt the current download.</param>
    public void DownloadDLC(
        int dlcId, int downloadType, Action? onDownloadSuccess, Action<int>? onDownloadFailed,
        Action<string, float>? onDownloadProgress, bool forceNow)
    {
        if (_currentPack?.id == dlcId || _waitingPacks.Exists(item => item.id == dlcId))
            return;

        var state = GetDLCState(dlcId);
        if (state == DLC_STATE_DOWNLOADED)
            return;

        if (state == DLC_STATE_NOTEXIST)
        {
            GameLogger.Error("Download DLC {0} failed, code {1}", dlcId, CODE_ERROR_DLC_ID);
            onDownloadFailed?.Invoke(CODE_ERROR_DLC_ID);
            return;
        }

        _waitingPacks.Insert(forceNow ? 0 : _waitingPacks.Count, new DLCDownloadItem(dlcId)
        {
            downloadType = downloadType,
            onDownloadSuccess = onDownloadSuccess,
            onDownloadFailed = onDownloadFailed,
            onDownloadProgress = onDownloadProgress,
        });
        _needsPackSwitch |= forceNow;
        if (!_isQueueRunning)
            CoroutineHelper.Instance.StartCoroutine(RunQueue());
    }

    /// <summary>Prioritizes a queued pack and calls back once it is downloaded. Calls back immediately if it already is.</summary>
    public void WaitDownloadThenExec(int dlcId, Action? callback)
    {
        var state = GetDLCState(dlcId);
        if (state == DLC_STATE_DOWNLOADED)
            callback?.Invoke();
        if (state is DLC_STATE_DOWNLOADED or DLC_STATE_NOTEXIST)
            return;

        GameConsole.Log("[DM] WaitDownloadThenExec");
        var item = state == DLC_STATE_DOWNLOADING ? _currentPack : _waitingPacks.Find(item => item.id == dlcId);
        if (item == null)
            return;

        item.downloadType = DLC_DOWNLOAD_FORCE_WAIT;
        item.onAfterDownload = callback;
        if (_waitingPacks.Remove(item))
        {
            _waitingPacks.Insert(0, item);
            _needsPackSwitch = true;
        }
    }

    /// <summary>Cancels all downloads without calling their callbacks.</summary>
    public void Destroy()
    {
        _waitingPacks.Clear();
        _currentPack = null;
    }

    /// <param name="table">Maps the IDs of models to the IDs of their placeholders.</param>
    public static void SetDefaultModelMap(ILuaTable? table)
    {
        if (table == null)
            return;

        s_placeholdersByModel = [];
        foreach (var (model, placeholder) in table.Pairs())
            s_placeholdersByModel[ToInt32OrZero(model)] = ToInt32OrZero(placeholder);
    }

    public static int GetDefaultModelID(int modelId) =>
        Instance.GetDLCState(ModelPackId) != DLC_STATE_DOWNLOADED
        && s_placeholdersByModel?.TryGetValue(modelId, out var placeholder) == true
            ? placeholder
            : modelId;

    /// <summary>Registers the sounds of a downloaded pack.</summary>
    private static partial void LoadSounds(int dlcId);

    private static ulong GetPackFlag(int dlcId) => 1UL << (dlcId - 1);

    private static ulong ReadFlag(GameVersionConfigData? config, string key) =>
        ulong.TryParse(config?.GetValue(key), NumberStyles.Integer, CultureInfo.InvariantCulture, out var flag) ? flag : 0;

    private IEnumerator RunQueue()
    {
        GameConsole.Log("[DM] start DownloadCoroutine");
        _isQueueRunning = true;
        try
        {
            while (_waitingPacks.Count > 0)
            {
                SelectNextPack();
                yield return Download(_currentPack!);
            }
        }
        finally
        {
            // If this coroutine is stopped or a callback throws, all packs can be requested again.
            _isQueueRunning = false;
            Destroy();
        }
    }

    private void SelectNextPack()
    {
        var next = _waitingPacks[0];
        _waitingPacks.RemoveAt(0);
        if (_needsPackSwitch && _currentPack is { } interrupted)
            _waitingPacks.Insert(0, interrupted);

        _needsPackSwitch = false;
        _currentPack = next;
        GameVersionMgr.Instance.CollectNeedToUpdateGameReses(out var files, out var size, next.id);
        (next.downloadingList, next.downloadingTotalSize, next.downloadingSuccessSize) = (files, size, 0);
    }

    private IEnumerator Download(DLCDownloadItem pack)
    {
        GameConsole.Log($"[DM] DownloadDLCImpl, dlc_id: {pack.id}");
        foreach (var entry in pack.downloadingList)
        {
            var file = _currentFile = new PackFileDownload(pack, entry, file => file == _currentFile && file.Pack == _currentPack);
            file.StartDownload();
            if (pack.UsesLoadingScreen)
                GameLoadingView.Instance.SetActive(true);

            while (!file.IsDone)
            {
                yield return null;
                if (_currentPack != pack)
                    yield break;

                if (file.HasFailed)
                {
                    OnPackFailed(pack);
                    yield break;
                }

                if (!file.IsDone && _needsPackSwitch && _waitingPacks.Count > 0)
                {
                    GameConsole.Log("[DM] DownloadDLCImpl switch next");
                    _currentFile = null;
                    yield break;
                }
            }
        }

        OnPackDownloaded(pack);
        GameConsole.Log("[DM] DownloadDLCImpl normal next");
    }

    private void OnPackDownloaded(DLCDownloadItem pack)
    {
        LocalVersionFlag |= GetPackFlag(pack.id);
        LoadSounds(pack.id);
        var versions = GameVersionMgr.Instance;
        versions.MarkConfig(KEY_LOCAL_FLAG, LocalVersionFlag.ToString(CultureInfo.InvariantCulture));
        versions.WriteVersionFile();
        GameLogger.Info("Download DLC {0} success", pack.id);

        _currentPack = null;
        if (pack.UsesLoadingScreen)
            GameLoadingView.Instance.SetActive(false);      // first, since the callbacks may show it again
        pack.onDownloadSuccess?.Invoke();
        pack.onAfterDownload?.Invoke();
    }

    private void OnPackFailed(DLCDownloadItem pack)
    {
        GameLogger.Error("Download DLC {0} failed, code {1}", pack.id, CODE_DOWNLOAD_FAILED);
        _currentPack = null;
        pack.onDownloadFailed?.Invoke(CODE_DOWNLOAD_FAILED);
    }

    private static int ToInt32OrZero(object? value) =>
        int.TryParse(
            Convert.ToString(value, CultureInfo.InvariantCulture), NumberStyles.Integer, CultureInfo.InvariantCulture, out var number)
            ? number
            : 0;
}
