using System.Diagnostics.CodeAnalysis;
using Plugins.Base;

namespace GameEngine.ResNS;

/// <summary>
/// The one way to loaded resources. Whoever gets an item through a callback holds a reference on it and gives it back with
/// <see cref="ReleaseResRef"/> or <see cref="DelRes(ResItem)"/>. Main thread only.
/// </summary>
[LuaVisible]
public sealed partial class ResManager
{
    private static readonly PerRun<ResManager> s_instance = new(static () => new ResManager()) { SurvivesRestart = true };

    private readonly ResCachePool _cachePool = new();

    // Each run of the game has its own requests, loads and downloads.
    private LoadTaskBatch _loadTaskBatch;
    private OpTaskDispatcher _opTaskDispatcher;
    private DoTaskDispatcher _doTaskDispatcher;
    private DownloadTaskDispatcher _downloadTaskDispatcher;

    private ResManager() => BeginRun();

    /// <param name="result">Its item is none after a failure.</param>
    [LuaVisible]
    public delegate void LoadFinished(LoadResult result);

    /// <param name="asset">None after a failure.</param>
    [LuaVisible]
    public delegate void SimLoadFinished(EngineObject? asset);

    /// <param name="asset">None after a failure.</param>
    [LuaVisible]
    public delegate void SimLoadWithParamFinished(EngineObject? asset, object? param);

    /// <param name="asset">The bundle's main asset; none after a failure.</param>
    /// <param name="ab">Belongs to the caller; none after a failure.</param>
    [LuaVisible]
    public delegate void SimABLoadFinished(EngineObject? asset, Bundle? ab);

    /// <param name="assets">In the order of the paths, with none for each failure.</param>
    public delegate void SimMultiLoadFinished(EngineObject?[] assets);

    /// <summary>The one manager of the running engine.</summary>
    public static ResManager Instance => s_instance.Value;

    public ResVersion resVersion { get; } = new();

    public ResDepender resDepender { get; } = new();

    /// <summary>Gives up all requests, loads and downloads. Those who wait for them end at the same time, and hear nothing.</summary>
    internal void EndRun()
    {
        BaseCoroutineHelper.Instance.GetOrCreateCoroutineCore(ResManagerConfig.coroutineName).StopAllTasks();
        _loadTaskBatch.Silence();
        BeginRun();
    }

    public void SetBasePath(string basePath) => ResManagerConfig.basePath = basePath;

    /// <summary>Goes on with all loads, the cache and the downloads; once a frame.</summary>
    public void Update()
    {
        _doTaskDispatcher.Update();
        _cachePool.Update();
        _downloadTaskDispatcher.Update();
    }

    /// <summary>Logs and returns a line for each cached item.</summary>
    public string LogPoolState() => _cachePool.LogPoolState();

    /// <summary>The path of the resource's copy for the player's language, if there is one.</summary>
    [LuaVisible(false)]
    public string ResPathConvert(string resPath) => LanguageDefine.instance.getLanguageResPath(resPath) ?? resPath;

    [LuaVisible(false)]
    public string SafeResPathConvert(string resPath) => ResPathConvert(resPath);

    /// <summary>Writes the paths in lower case.</summary>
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
