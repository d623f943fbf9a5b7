using GameEngine.Utils;

namespace GameEngine.SceneNS;

/// <summary>
/// Loads the asset bundles with the map's objects. Each bundle is loaded once and shared by all requests. Main thread only.
/// </summary>
internal sealed partial class GridObjResHelper
{
    private static readonly PerRun<GridObjResHelper> s_instance =
        new(static () => new GridObjResHelper(), static objects => objects.Destroy());

    private readonly Dictionary<string, PendingBundle> _pendingBundles = [];
    private readonly Dictionary<string, AssetLoadDict> _bundles = [];

    private GridObjResHelper() => AddUsualTypes();

    public static GridObjResHelper instance => s_instance.Value;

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

        var key = KeyOf(define, main_type, season_type, snow_flag);
        var request = new ObjectRequest(NameOf(define, sub_type, level), NameOf(define, 1, 1), call_back);
        if (_bundles.TryGetValue(key, out var loaded))
            request.Answer(key, loaded, ' ');
        else if (_pendingBundles.TryGetValue(key, out var pending))
            pending.Requests.Add(request);
        else
            LoadBundle(key, PathOf(define, season_type, snow_flag), request);
    }

    /// <summary>Cancels a pending request. The bundle is loaded nevertheless.</summary>
    public void CancelLoad(
        int main_type, int sub_type, int level, int season_type, bool snow_flag, Action<SceneObject?> call_back)
    {
        if (!_atlasDefinitions.TryGetValue(main_type, out var define)
            || !_pendingBundles.TryGetValue(KeyOf(define, main_type, season_type, snow_flag), out var pending))
        {
            return;
        }

        var name = NameOf(define, sub_type, level);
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
        foreach (var assets in _bundles.Values)
            assets.Destroy();
        _bundles.Clear();
    }

    private void LoadBundle(string key, string path, ObjectRequest first)
    {
        var pending = new PendingBundle(new AssetLoadDict(), [first]);
        _pendingBundles.Add(key, pending);
        pending.Assets.DependLoad(path, (isLoaded, _) => OnBundleLoaded(key, path, pending, isLoaded), null);
    }

    private void OnBundleLoaded(string key, string path, PendingBundle pending, bool isLoaded)
    {
        _pendingBundles.Remove(key);
        if (isLoaded)
            _bundles.Add(key, pending.Assets);
        else
            GameLogger.Error("The map's objects {0} are missing", path);

        foreach (var request in pending.Requests)
        {
            if (isLoaded)
                request.Answer(key, pending.Assets, '_');
            else
                request.Callback(null);
        }

        if (!isLoaded)
            pending.Assets.Destroy();
    }

    private sealed record PendingBundle(AssetLoadDict Assets, List<ObjectRequest> Requests);
}
