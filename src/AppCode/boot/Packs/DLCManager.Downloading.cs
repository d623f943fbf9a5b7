using System.Collections;
using System.Globalization;
using GameEngine.Utils;

namespace GameEngine.UpdateSys;

// Downloads queued packs one after another, and their files one after another.
public sealed partial class DLCManager
{
    private readonly List<DLCDownloadItem> _waitingPacks = [];

    private DLCDownloadItem? _currentPack;
    private PackFile? _file;

    /// <summary>Whether the first queued pack interrupts the current one.</summary>
    private bool _needsSwitch;

    private bool _isQueueRunning;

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
        _needsSwitch |= forceNow;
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
            _needsSwitch = true;
        }
    }

    /// <summary>Cancels all downloads without calling their callbacks.</summary>
    public void Destroy()
    {
        _waitingPacks.Clear();
        _currentPack = null;
    }

    /// <summary>Registers the sounds of a downloaded pack.</summary>
    static partial void LoadSounds(int dlcId);

    private IEnumerator RunQueue()
    {
        GameConsole.Log("[DM] start DownloadCoroutine");
        _isQueueRunning = true;
        try
        {
            while (_waitingPacks.Count > 0)
            {
                TakeNext();
                yield return Download(_currentPack!);
            }
        }
        finally
        {
            // If a callback throws, this coroutine ends, and the next request starts a new one.
            _isQueueRunning = false;
        }
    }

    private void TakeNext()
    {
        var next = _waitingPacks[0];
        _waitingPacks.RemoveAt(0);
        if (_needsSwitch && _currentPack is { } interrupted)
            _waitingPacks.Insert(0, interrupted);

        _needsSwitch = false;
        _currentPack = next;
        GameVersionMgr.Instance.CollectNeedToUpdateGameReses(out var files, out var size, next.id);
        (next.downloadingList, next.downloadingTotalSize, next.downloadingSuccessSize) = (files, size, 0);
    }

    private IEnumerator Download(DLCDownloadItem pack)
    {
        GameConsole.Log($"[DM] DownloadDLCImpl, dlc_id: {pack.id}");
        foreach (var entry in pack.downloadingList)
        {
            var file = _file = new PackFile(pack, entry, file => file == _file && file.Pack == _currentPack);
            file.Fetch();
            if (pack.UsesLoadingScreen)
                GameLoadingView.Instance.SetActive(true);

            while (!file.IsDone)
            {
                yield return null;
                if (_currentPack != pack)
                    yield break;

                if (file.IsFailed)
                {
                    Fail(pack);
                    yield break;
                }

                if (!file.IsDone && _needsSwitch && _waitingPacks.Count > 0)
                {
                    GameConsole.Log("[DM] DownloadDLCImpl switch next");
                    _file = null;
                    yield break;
                }
            }
        }

        Succeed(pack);
        GameConsole.Log("[DM] DownloadDLCImpl normal next");
    }

    private void Succeed(DLCDownloadItem pack)
    {
        LocalVersionFlag |= FlagOf(pack.id);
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

    private void Fail(DLCDownloadItem pack)
    {
        GameLogger.Error("Download DLC {0} failed, code {1}", pack.id, CODE_DOWNLOAD_FAILED);
        _currentPack = null;
        pack.onDownloadFailed?.Invoke(CODE_DOWNLOAD_FAILED);
    }
}
