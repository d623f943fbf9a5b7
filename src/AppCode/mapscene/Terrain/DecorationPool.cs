namespace GameEngine.SceneNS;

/// <summary>
/// Pool of decoration objects. Idle ones are parked off-screen; seasonal ones are destroyed when the season changes.
/// </summary>
/// <param name="root">The parent of all decoration objects.</param>
internal sealed class DecorationPool(SceneObject root)
{
    // The lowest pool key for each type of decoration. Mountains, trees and other objects start at 0.
    public const int UID_RANGE_DETAIL = 100_000;
    public const int UID_RANGE_SNOWOBJ = 1_000_000;
    public const int UID_RANGE_ROAD = 2_000_000;
    public const int UID_RANGE_RIVER = 3_000_000;
    public const int UID_RANGE_EDGE = 5_000_000;
    public const int UID_RANGE_CLIFF = 40_000_000;
    public const int UID_RANGE_ROAD_LINK = 200_000_000;
    public const int UID_RANGE_RIVER_LINK = 300_000_000;
    public const int UID_RANGE_CLIFF_LINK = 400_000_000;

    private static readonly Vector3 s_offscreenPosition = new(-10000);

    /// <summary>The previous season's decoration, which stays visible until the new season's is loaded.</summary>
    private readonly List<GridObjShowInfo> _previousSeason = [];

    // Idle objects by their pool key, oldest first.
    private readonly Dictionary<int, Queue<GridObjShowInfo>> _idleSeasonal = [];
    private readonly Dictionary<int, Queue<GridObjShowInfo>> _idleStatic = [];

    private int _loadingCount;

    /// <summary>Returns an idle object, or a new one that starts to load its model.</summary>
    public GridObjShowInfo Take(int cache_id, in DecorationAsset asset, string layer) =>
        GetCache(cache_id).TryGetValue(cache_id, out var queue) && queue.TryDequeue(out var decoration)
            ? decoration
            : Load(cache_id, asset, layer);

    public GridObjShowInfo Load(int cache_id, DecorationAsset asset, string layer, Action? onEnded = null)
    {
        var holder = GridTerrain.AddNode("", root);
        holder.Layer = Layers.IndexOf(layer);
        _loadingCount++;
        var decoration = new GridObjShowInfo(cache_id, holder, () =>
        {
            _loadingCount--;
            onEnded?.Invoke();
            if (_loadingCount == 0)
                ClearPreviousSeason();
        });
        decoration.load_go = new GridObjLoadItem(
            asset.MainType, asset.SubType, asset.Level, asset.Season, asset.HasSnow,
            copy =>
            {
                decoration.start_load = false;
                if (copy is SceneObject model)
                    AttachTo(holder, model.Transform);
                decoration.NotifyEnded();
            },
            () =>
            {
                asset.LogFailure();
                decoration.NotifyEnded();
            });
        decoration.load_go.StartLoad();
        return decoration;
    }

    /// <summary>Returns an object to the pool.</summary>
    public void Return(GridObjShowInfo decoration)
    {
        decoration.obj.Name = "cached";
        decoration.obj.Transform.LocalPosition = s_offscreenPosition;
        GetCache(decoration.obj_cache_id).GetOrAdd(decoration.obj_cache_id).Enqueue(decoration);
    }

    /// <summary>Changes the season. The old decoration stays visible until all of the new one is loaded.</summary>
    public void ChangeSeason(IEnumerable<GridObjShowInfo> visible, Action showNew)
    {
        _loadingCount++;
        foreach (var decoration in visible)
        {
            if (decoration.start_load)
                decoration.Destroy();
            else
                _previousSeason.Add(decoration);
        }

        Clear(_idleSeasonal);
        showNew();
        if (--_loadingCount == 0)
            ClearPreviousSeason();
    }

    public void ClearPreviousSeason()
    {
        foreach (var decoration in _previousSeason)
            decoration.Destroy();
        _previousSeason.Clear();
    }

    /// <summary>Destroys all idle objects.</summary>
    public void Clear()
    {
        Clear(_idleSeasonal);
        Clear(_idleStatic);
    }

    private static void Clear(Dictionary<int, Queue<GridObjShowInfo>> cache)
    {
        foreach (var queue in cache.Values)
        {
            foreach (var decoration in queue)
                decoration.Destroy();
        }

        cache.Clear();
    }

    private static void AttachTo(SceneObject holder, Transform copy)
    {
        copy.SetParent(holder.Transform, keepWorldPosition: false);
        copy.LocalPosition = Vector3.Zero;
        copy.LocalRotation = Quaternion.Identity;
        copy.LocalScale = Vector3.One;
    }

    private static bool IsSeasonal(int cache_id) => (cache_id / 1000 * 1000)
        is 0 or UID_RANGE_DETAIL or UID_RANGE_SNOWOBJ or UID_RANGE_ROAD
        or (>= UID_RANGE_ROAD_LINK and < UID_RANGE_RIVER_LINK);

    private Dictionary<int, Queue<GridObjShowInfo>> GetCache(int cache_id) =>
        IsSeasonal(cache_id) ? _idleSeasonal : _idleStatic;
}
