using GameEngine.Utils;
using Plugins.Common;

namespace GameEngine.SceneNS;

/// <summary>
/// Loads the asset bundles with the map's objects. Each bundle is loaded once and shared by all requests. Main thread only.
/// </summary>
internal sealed class GridObjResHelper
{
    private const string BundleFolder = "scene/GridScene/asset_package/";

    private static readonly SessionSingleton<GridObjResHelper> s_instance =
        new(static () => new GridObjResHelper(), static objects => objects.Destroy());

    private readonly Dictionary<string, PendingBundle> _pendingBundles = [];
    private readonly Dictionary<string, AssetLoadDict> _loadedBundles = [];
    private readonly Dictionary<int, OBJ_ATLAS_DEFINE> _atlasDefinitions = [];

    private GridObjResHelper() => AddDefaultResTypes();

    public static GridObjResHelper instance => s_instance.Value;

    public bool IsLoading => _pendingBundles.Count > 0;

    /// <summary>Passes an object's prefab to a callback, immediately or once its bundle is loaded. Passes null if that fails.</summary>
    public void LoadGridObj(
        int main_type, int sub_type, int level, int season_type, bool snow_flag, Action<SceneObject?> call_back)
    {
        if (!_atlasDefinitions.TryGetValue(main_type, out var define))
        {
            GameLogger.Error("no such type:" + main_type);
            call_back(null);
            return;
        }

        var key = GetBundleKey(define, main_type, season_type, snow_flag);
        var request = new ObjectRequest(GetObjectName(define, sub_type, level), GetObjectName(define, 1, 1), call_back);
        if (_loadedBundles.TryGetValue(key, out var loaded))
            request.Complete(key, loaded, ' ');
        else if (_pendingBundles.TryGetValue(key, out var pending))
            pending.Requests.Add(request);
        else
            LoadBundle(key, GetBundlePath(define, season_type, snow_flag), request);
    }

    /// <summary>Cancels a pending request. The bundle is loaded nevertheless.</summary>
    public void CancelLoad(
        int main_type, int sub_type, int level, int season_type, bool snow_flag, Action<SceneObject?> call_back)
    {
        if (!_atlasDefinitions.TryGetValue(main_type, out var define)
            || !_pendingBundles.TryGetValue(GetBundleKey(define, main_type, season_type, snow_flag), out var pending))
        {
            return;
        }

        var name = GetObjectName(define, sub_type, level);
        var index = pending.Requests.FindIndex(request => request.Name == name && request.Callback == call_back);
        if (index >= 0)
            pending.Requests.RemoveAt(index);
    }

    /// <summary>Cancels all requests and releases all bundles.</summary>
    public void Destroy()
    {
        foreach (var pending in _pendingBundles.Values)
            pending.Assets.Destroy();
        _pendingBundles.Clear();
        foreach (var assets in _loadedBundles.Values)
            assets.Destroy();
        _loadedBundles.Clear();
    }

    /// <summary>Removes all types so that the scripts can register theirs.</summary>
    public void ClearResType() => _atlasDefinitions.Clear();

    public void AddResType(int type_uid, string obj_path, bool need_season, bool need_level, bool need_snow_flag) =>
        _atlasDefinitions[type_uid] = new OBJ_ATLAS_DEFINE(obj_path, need_season, need_level, need_snow_flag);

    private void LoadBundle(string key, string path, ObjectRequest firstRequest)
    {
        var pending = new PendingBundle(new AssetLoadDict(), [firstRequest]);
        _pendingBundles.Add(key, pending);
        pending.Assets.DependLoad(path, (isLoaded, _) => OnBundleLoaded(key, path, pending, isLoaded), null);
    }

    private void OnBundleLoaded(string key, string path, PendingBundle pending, bool isLoaded)
    {
        _pendingBundles.Remove(key);
        if (isLoaded)
            _loadedBundles.Add(key, pending.Assets);
        else
            GameLogger.Error("The map's objects {0} are missing", path);

        foreach (var request in pending.Requests)
        {
            if (isLoaded)
                request.Complete(key, pending.Assets, '_');
            else
                request.Callback(null);
        }

        if (!isLoaded)
            pending.Assets.Destroy();
    }

    private void AddDefaultResTypes()
    {
        AddResType(GridSceneDefine.MAIN_TYPE_PLAYER, "city", need_season: true, need_level: false, need_snow_flag: true);
        AddResType(GridSceneDefine.MAIN_TYPE_RES, "mapres", need_season: true, need_level: true, need_snow_flag: true);
        AddResType(GridSceneDefine.MAIN_TYPE_NPC, "npccity", need_season: true, need_level: true, need_snow_flag: false);
        AddResType(GridSceneDefine.MAIN_TYPE_BUILD, "playerbuild", need_season: true, need_level: true, need_snow_flag: true);
        AddResType(GridSceneDefine.MAIN_TYPE_MISSION_NPC, "npcbuild", need_season: true, need_level: true, need_snow_flag: true);
        AddResType(GridSceneDefine.MAIN_TYPE_NEWCITY, "newcity", need_season: false, need_level: false, need_snow_flag: false);
        AddResType(GridSceneDefine.MAIN_TYPE_DIBIAO, "dibiao", need_season: true, need_level: false, need_snow_flag: false);
        AddResType(GridSceneDefine.MAIN_TYPE_MOUNTAIN, "mountain", need_season: true, need_level: false, need_snow_flag: true);
        AddResType(GridSceneDefine.MAIN_TYPE_TREE, "trees", need_season: true, need_level: false, need_snow_flag: true);
        AddResType(GridSceneDefine.MAIN_TYPE_RIVER, "river", need_season: false, need_level: false, need_snow_flag: false);
        AddResType(GridSceneDefine.MAIN_TYPE_ROAD, "road", need_season: true, need_level: false, need_snow_flag: false);
        AddResType(GridSceneDefine.MAIN_TYPE_OTHER, "other", need_season: false, need_level: false, need_snow_flag: false);
        AddResType(GridSceneDefine.MAIN_TYPE_SCALESUB, "scalesub", need_season: true, need_level: true, need_snow_flag: true);
        AddResType(GridSceneDefine.MAIN_TYPE_CLIFF, "cliff", need_season: true, need_level: true, need_snow_flag: false);
    }

    private static string GetBundleKey(in OBJ_ATLAS_DEFINE define, int main_type, int season_type, bool snow_flag) =>
        $"{main_type}_{(define.need_season ? season_type : 0)}_{(define.need_snow_flag && snow_flag ? 1 : 0)}";

    private static string GetObjectName(in OBJ_ATLAS_DEFINE define, int sub_type, int level) =>
        $"{sub_type}_{(define.need_level ? level : 0)}";

    private static string GetBundlePath(in OBJ_ATLAS_DEFINE define, int season_type, bool snow_flag)
    {
        var season = define.need_season ? "_" + GridSceneDefine.season_strs[season_type] : "";
        var snow = define.need_snow_flag && snow_flag ? "_snow" : "";
        return $"{BundleFolder}asset_{define.obj_path}{season}{snow}{DriverCommPaths.ABFilePostfix}";
    }

    private sealed record PendingBundle(AssetLoadDict Assets, List<ObjectRequest> Requests);
}

/// <summary>Defines which asset bundles contain the objects of a type.</summary>
/// <param name="need_season">Whether there is a bundle for each season.</param>
/// <param name="need_level">Whether the objects' names include the level.</param>
/// <param name="need_snow_flag">Whether there is another bundle for snow-covered ground.</param>
internal readonly record struct OBJ_ATLAS_DEFINE(string obj_path, bool need_season, bool need_level, bool need_snow_flag);

/// <summary>A request for an object from an asset bundle.</summary>
/// <param name="FallbackName">The name of the object to use if the bundle doesn't contain the requested one.</param>
internal sealed record ObjectRequest(string Name, string FallbackName, Action<SceneObject?> Callback)
{
    /// <param name="logSeparator">Separates the bundle's name from the object's name in the log.</param>
    public void Complete(string bundleKey, AssetLoadDict assets, char logSeparator)
    {
        var found = assets.GetAsset<SceneObject>(Name);
        if (found == null)
        {
            GameLogger.Error("未获取到obj{0}{1}{2},使用默认资源代替", bundleKey, logSeparator, Name);
            found = assets.GetAsset<SceneObject>(FallbackName);
        }

        if (found == null)
            GameLogger.Error("未获取到obj{0}_{1}", bundleKey, FallbackName);
        Callback(found);
    }
}
