using System.Diagnostics.CodeAnalysis;
using Plugins.Base;

namespace GameEngine.ResNS;

/// <summary>
/// Loads and caches resources. Callbacks that receive an item own a reference to it, which must be released with
/// <see cref="ReleaseResRef"/> or <see cref="DelRes(ResItem)"/>. Main thread only.
/// </summary>
[LuaVisible]
public sealed partial class ResManager
{
    private static readonly PerRun<ResManager> s_instance = new(static () => new ResManager()) { SurvivesRestart = true };

    private readonly ResCachePool _cachePool = new();

    // Recreated when the game restarts.
    private LoadTaskBatch _loadTaskBatch;
    private OpTaskDispatcher _opTaskDispatcher;
    private DoTaskDispatcher _doTaskDispatcher;
    private DownloadTaskDispatcher _downloadTaskDispatcher;

    private ResManager() => BeginRun();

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
    /// <param name="ab">Owned by the caller; null after a failure.</param>
    [LuaVisible]
    public delegate void SimABLoadFinished(EngineObject? asset, Bundle? ab);

    /// <param name="assets">In the order of the paths. Assets that failed to load are null.</param>
    public delegate void SimMultiLoadFinished(EngineObject?[] assets);

    /// <summary>Survives a restart of the game.</summary>
    public static ResManager Instance => s_instance.Value;

    public ResVersion resVersion { get; } = new();

    public ResDepender resDepender { get; } = new();

    /// <summary>
    /// Cancels all requests, loads and downloads at a restart. Their callbacks aren't called, since the callers end, too.
    /// </summary>
    internal void EndRun()
    {
        BaseCoroutineHelper.Instance.GetOrCreateCoroutineCore(ResManagerConfig.coroutineName).StopAllTasks();
        _loadTaskBatch.Silence();
        BeginRun();
    }

    public void SetBasePath(string basePath) => ResManagerConfig.basePath = basePath;

    /// <summary>Updates the loads, the cache and the downloads. Called every frame.</summary>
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

    [MemberNotNull(nameof(_loadTaskBatch), nameof(_opTaskDispatcher), nameof(_doTaskDispatcher), nameof(_downloadTaskDispatcher))]
    private void BeginRun()
    {
        _loadTaskBatch = new LoadTaskBatch();
        _opTaskDispatcher = new OpTaskDispatcher(resDepender, _loadTaskBatch, _cachePool);
        _doTaskDispatcher = new DoTaskDispatcher(_loadTaskBatch, _cachePool);
        _downloadTaskDispatcher = new DownloadTaskDispatcher();
    }
}
