using System.Collections;
using System.Diagnostics.CodeAnalysis;
using GameEngine.Utils;
using Plugins.Base;

namespace GameEngine.ResNS;

/// <summary>
/// Loads and caches resources. Callbacks that receive an item own a reference to it, which must be released with
/// <see cref="ReleaseResRef"/> or <see cref="DelRes(ResItem)"/>. Main thread only.
/// </summary>
[LuaVisible]
public sealed partial class ResManager
{
    /// <summary>After this many seconds, the next cleanup also runs a full garbage collection.</summary>
    private const float MinGarbageCollectionInterval = 60;

    /// <summary>A full garbage collection also runs once this many items have been destroyed.</summary>
    private const int GarbageCollectionThreshold = 31;

    private static readonly SessionSingleton<ResManager> s_instance = new(static () => new ResManager()) { SurvivesRestart = true };

    private readonly ResCachePool _cachePool = new();

    // Recreated when the game restarts.
    private LoadTaskBatch _loadTaskBatch;
    private OpTaskDispatcher _opTaskDispatcher;
    private DoTaskDispatcher _doTaskDispatcher;
    private DownloadTaskDispatcher _downloadTaskDispatcher;
    private float _lastGarbageCollectionTime;
    private int _clearedItemCount;

    private ResManager() => BeginSession();

    /// <summary>Survives a restart of the game.</summary>
    public static ResManager Instance => s_instance.Value;

    public ResVersion resVersion { get; } = new();

    public ResDepender resDepender { get; } = new();

    /// <summary>
    /// Cancels all requests, loads and downloads at a restart. Their callbacks aren't called, since the callers end, too.
    /// </summary>
    internal void EndSession()
    {
        BaseCoroutineHelper.Instance.GetOrCreateCoroutineCore(ResManagerConfig.coroutineName).StopAllCoroutines();
        _loadTaskBatch.RemoveAllRequests();
        BeginSession();
    }

    public void SetBasePath(string basePath) => ResManagerConfig.basePath = basePath;

    /// <summary>Starts queued loads and downloads, and evicts unused items. Called every frame.</summary>
    public void Update()
    {
        _doTaskDispatcher.Update();
        _cachePool.Update();
        _downloadTaskDispatcher.Update();
    }

    /// <summary>Logs and returns a line for each cached item.</summary>
    public string LogPoolState() => _cachePool.LogPoolState();

    /// <summary>The path of the resource's localized copy, or the path itself if there is none.</summary>
    [LuaVisible(false)]
    public string ResPathConvert(string resPath) => LanguageDefine.instance.getLanguageResPath(resPath) ?? resPath;

    [LuaVisible(false)]
    public string SafeResPathConvert(string resPath) => ResPathConvert(resPath);

    /// <summary>Converts the paths to lower case, in place.</summary>
    [LuaVisible(false)]
    public string[] ResPathConvert(string[] resPaths)
    {
        for (var i = 0; i < resPaths.Length; i++)
            resPaths[i] = resPaths[i].ToLowerInvariant();
        return resPaths;
    }

    /// <summary>Destroys the unused cached items, except permanently held ones.</summary>
    public void Clearup()
    {
        _cachePool.Clearup();
        AssetMemory.CollectGarbage();
    }

    /// <summary>
    /// Destroys the unused cached items, except permanently held ones, and collects the scripts' garbage. From time to time, also runs a
    /// full garbage collection.
    /// </summary>
    public void ClearRes()
    {
        _clearedItemCount += _cachePool.Clearup();
        var now = Engine.Current.Clock.UnscaledTime;
        var full = now - _lastGarbageCollectionTime > MinGarbageCollectionInterval;
        if (full)
            _lastGarbageCollectionTime = now;
        CoroutineMgr.instance.StartCorountine(OnUnloadUnusedReses(full));
    }

    /// <summary>Destroys the unused cached items, even permanently held ones.</summary>
    public IEnumerator RealClearup()
    {
        _cachePool.Clearup(forceClear: true);
        yield return AssetMemory.CollectAndCompact();
    }

    /// <summary>Destroys all cached items, even those in use.</summary>
    public IEnumerator RealClearAll()
    {
        _cachePool.ClearAll();
        yield return AssetMemory.CollectAndCompact();
    }

    [LuaVisible(false)]
    public IEnumerator OnUnloadUnusedReses(bool full_gc)
    {
        CollectScriptGarbage();
        if (full_gc || _clearedItemCount >= GarbageCollectionThreshold)
        {
            _clearedItemCount = 0;
            yield return AssetMemory.CollectGarbage();
        }

        EventDispatcher.TriggerLuaEvent("UNLOAD_RES");
        yield return null;
    }

    // The SimLoad methods bypass the cache of items: they start loading immediately, and the caller owns the result. Coroutines can wait
    // for the returned coroutine, which ends after the callback.
    /// <summary>Loads a bundle's main asset.</summary>
    /// <param name="autoUnload">Whether to close the bundle once its asset is loaded.</param>
    public Coroutine SimLoadRes(string resPath, SimLoadFinished? simOnLoaded, bool autoUnload = true) =>
        SimLoadRes(resPath, (asset, _) => simOnLoaded?.Invoke(asset), null, autoUnload);

    /// <summary>Loads a bundle's main asset.</summary>
    /// <param name="param">Passed to the callback.</param>
    /// <param name="autoUnload">Whether to close the bundle once its asset is loaded.</param>
    public Coroutine SimLoadRes(
        string resPath, SimLoadWithParamFinished? simWithParamOnLoaded, object? param, bool autoUnload = true) =>
        LoadMainAsset("SimLoadRes {0} failed, ab == null", resPath, (asset, ab) =>
        {
            if (autoUnload && ab != null)
                ab.Close(destroyAssets: false);
            simWithParamOnLoaded?.Invoke(asset, param);
        });

    /// <summary>Loads a bundle.</summary>
    public Coroutine SimLoadAB(string resPath, SimLoadFinished simOnLoaded) =>
        ResLoadConfig.GetResLoad().BeginLoad(ResPathConvert(resPath), simOnLoaded);

    /// <summary>Loads a bundle and its main asset.</summary>
    public Coroutine SimLoadAB(string resPath, SimABLoadFinished? simOnLoaded) =>
        LoadMainAsset("SimLoadAB {0} failed, ab == null", resPath, (asset, ab) => simOnLoaded?.Invoke(asset, ab));

    /// <summary>Downloads a file ahead of time, so that a later load finds it on the device.</summary>
    public void PrepareRes(string resPath) => _downloadTaskDispatcher.AddTask(ResPathConvert(resPath));

    /// <summary>Cancels a download that hasn't started.</summary>
    /// <param name="resPath">The path in the server's list. It isn't converted to the path of a localized copy.</param>
    public bool CancelPrepareRes(string resPath) => _downloadTaskDispatcher.CancelTask(resPath);

    public void CancelAllPrepareRes() => _downloadTaskDispatcher.CancelAllTask();

    /// <summary>Files that couldn't be downloaded or saved.</summary>
    public string[] GetFailedPrepareResFiles() => _downloadTaskDispatcher.GetFailedDownloadResFiles();

    public void ClearFailedPrepareResFiles() => _downloadTaskDispatcher.ClearFailedDownloadResFiles();

    public void RetryFailedPrepare() => _downloadTaskDispatcher.RetryFailedDownload();

    /// <summary>
    /// Loads a resource into the cache. Requests for the same resource share one load. If the resource is cached already, the callback
    /// runs before this method returns.
    /// </summary>
    /// <param name="param">Passed to the callback with the result.</param>
    /// <param name="permanentHold">Whether the item stays cached when nothing references it.</param>
    public int LoadRes(
        string resPath, LoadFinished? onLoaded, object? param = null, LoadPriority prior = LoadPriority.Normal,
        bool permanentHold = false) =>
        LoadRes(new LoadParam(resPath, onLoaded, param, prior, permanentHold: permanentHold));

    /// <returns>Always 0.</returns>
    public int LoadRes(LoadParam loadParam)
    {
        MainThread.Assert();
        loadParam.resPath = SafeResPathConvert(loadParam.resPath);
        _opTaskDispatcher.AddTask(loadParam);
        return 0;
    }

    /// <summary>Loads a resource into the cache.</summary>
    public int PreLoadRes(string resPath) => LoadRes(resPath, null);

    /// <summary>Loads a text resource. After a failure, the callback isn't called.</summary>
    public int LoadResString(string resPath, Action<string> onLoaded) => LoadText(resPath, text => onLoaded(text.Text));

    /// <summary>Loads a text resource without decoding it. After a failure, the callback isn't called.</summary>
    public int LoadResBytes(string resPath, Action<byte[]> onLoaded) => LoadText(resPath, text => onLoaded(text.Bytes));

    /// <summary>Cancels the requests with this path and callback. Returns their number.</summary>
    public int CancelLoadRes(string resPath, LoadFinished? onLoaded)
    {
        resPath = SafeResPathConvert(resPath);
        return _opTaskDispatcher.CancelTask(resPath, onLoaded) + _doTaskDispatcher.CancelTask(resPath, onLoaded);
    }

    /// <summary>
    /// Cancels a load that hasn't started, if only this callback waits for it. Returns the number of canceled loads, 0 or 1.
    /// </summary>
    public int CancelLoadResOnWaitTask(string resPath, LoadFinished? onLoaded) =>
        _opTaskDispatcher.CancelWaitTask(SafeResPathConvert(resPath), onLoaded);

    /// <summary>Releases a reference. The item stays cached for a while.</summary>
    public void ReleaseResRef(string resPath)
    {
        resPath = ResPathConvert(resPath);
        if (_cachePool.OnlyGetResItem(resPath) is not { } item)
            return;

        item.ReleaseRef();
        GameLogger.Assert(item.refCount >= 0, "资源引用计数不应该降低到0以下 {0}", resPath);
    }

    /// <summary>Releases a reference. Destroys the item if it has no references left.</summary>
    /// <returns>Always 0.</returns>
    public int DelRes(string resPath)
    {
        if (_cachePool.OnlyGetResItem(ResPathConvert(resPath)) is { } item)
            DelRes(item);
        return 0;
    }

    /// <summary>Releases a reference. Destroys the item if it has no references left.</summary>
    /// <returns>Always 0.</returns>
    public int DelRes(ResItem item)
    {
        item.ReleaseRef();
        if (item.isUnused)
            _cachePool.RemoveResItem(item).Destroy();
        return 0;
    }

    private partial void CollectScriptGarbage();

    [MemberNotNull(nameof(_loadTaskBatch), nameof(_opTaskDispatcher), nameof(_doTaskDispatcher), nameof(_downloadTaskDispatcher))]
    private void BeginSession()
    {
        _loadTaskBatch = new LoadTaskBatch();
        _opTaskDispatcher = new OpTaskDispatcher(resDepender, _loadTaskBatch, _cachePool);
        _doTaskDispatcher = new DoTaskDispatcher(_loadTaskBatch, _cachePool);
        _downloadTaskDispatcher = new DownloadTaskDispatcher();
    }

    private Coroutine LoadMainAsset(string errorFormat, string resPath, SimABLoadFinished onLoaded) =>
        BaseCoroutineHelper.Instance.StartCoroutine(
            ResManagerConfig.coroutineName, LoadMainAssetCoroutine(errorFormat, ResPathConvert(resPath), onLoaded));

    private IEnumerator LoadMainAssetCoroutine(string errorFormat, string resPath, SimABLoadFinished onLoaded)
    {
        Bundle? ab = null;
        SimLoadFinished take = loaded => ab = loaded as Bundle;
        yield return ResLoadConfig.GetResLoad().DoLoadInner(resPath, take, autoUnload: false);
        if (ab == null)
        {
            GameLogger.Error(errorFormat, resPath);
            onLoaded(null, null);
            yield break;
        }

        var name = resVersion.GetMainAssetName(resPath);
        yield return MainAssetPreloader.Preload(ab, name);
        onLoaded(AssetBundleExtend.GetMainAsset(ab, name), ab);
    }

    private int LoadText(string resPath, Action<TextAsset> onLoaded) => LoadRes(resPath, result =>
    {
        try
        {
            onLoaded(result.item?.res is TextAsset text ? text : throw new FileNotFoundException($"there is no text resource {resPath}"));
        }
        finally
        {
            result.item?.ReleaseRef();
        }
    });

    /// <param name="result">Its item is null after a failure.</param>
    [LuaVisible]
    public delegate void LoadFinished(LoadResult result);

    /// <param name="asset">Null after a failure.</param>
    [LuaVisible]
    public delegate void SimLoadFinished(EngineObject? asset);

    /// <param name="asset">Null after a failure.</param>
    [LuaVisible]
    public delegate void SimLoadWithParamFinished(EngineObject? asset, object? param);

    /// <param name="asset">The bundle's main asset; null after a failure.</param>
    /// <param name="ab">The open bundle, which belongs to the receiver; null after a failure.</param>
    [LuaVisible]
    public delegate void SimABLoadFinished(EngineObject? asset, Bundle? ab);

    /// <param name="assets">In the order of the paths. Assets that failed to load are null.</param>
    public delegate void SimMultiLoadFinished(EngineObject?[] assets);
}
