namespace GameEngine.SceneNS;

/// <summary>
/// Pool of decoration objects. Idle ones are parked off-screen; seasonal ones are destroyed when the season changes.
/// </summary>
/// <param name="parent">The parent of all decoration objects.</param>
internal sealed class DecorationPool(SceneObject parent)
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
    private readonly List<GridObjShowInfo> _previousSeasonDecorations = [];

    // Idle objects by their pool key, oldest first.
    private readonly Dictionary<int, Queue<GridObjShowInfo>> _idleSeasonalDecorations = [];
    private readonly Dictionary<int, Queue<GridObjShowInfo>> _idleStaticDecorations = [];

    private int _loadingDecorationCount;

    /// <summary>Returns an idle object, or a new one that starts to load its model.</summary>
    public GridObjShowInfo Take(int cache_id, in DecorationAsset asset, string layer) =>
        GetIdleDecorations(cache_id).TryGetValue(cache_id, out var queue) && queue.TryDequeue(out var decoration)
            ? decoration
            : Load(cache_id, asset, layer);

    public GridObjShowInfo Load(int cache_id, DecorationAsset asset, string layer, Action? onLoadEnded = null)
    {
        var holder = GridTerrain.AddNode("", parent);
        holder.Layer = Layers.IndexOf(layer);
        _loadingDecorationCount++;
        var decoration = new GridObjShowInfo(cache_id, holder, () =>
        {
            _loadingDecorationCount--;
            onLoadEnded?.Invoke();
            if (_loadingDecorationCount == 0)
                ClearPreviousSeason();
        });
        decoration.load_go = new GridObjLoadItem(
            asset.MainType, asset.SubType, asset.Level, asset.Season, asset.HasSnow,
            copy =>
            {
                decoration.start_load = false;
                if (copy is SceneObject model)
                    AttachModel(holder, model.Transform);
                decoration.NotifyLoadEnded();
            },
            () =>
            {
                asset.LogFailure();
                decoration.NotifyLoadEnded();
            });
        decoration.load_go.StartLoad();
        return decoration;
    }

    public void Return(GridObjShowInfo decoration)
    {
        decoration.obj.Name = "cached";
        decoration.obj.Transform.LocalPosition = s_offscreenPosition;
        GetIdleDecorations(decoration.obj_cache_id).GetOrAdd(decoration.obj_cache_id).Enqueue(decoration);
    }

    /// <summary>Changes the season. The old decoration stays visible until all of the new one is loaded.</summary>
    public void ChangeSeason(IEnumerable<GridObjShowInfo> visibleDecorations, Action showNewDecorations)
    {
        _loadingDecorationCount++;
        foreach (var decoration in visibleDecorations)
        {
            if (decoration.start_load)
                decoration.Destroy();
            else
                _previousSeasonDecorations.Add(decoration);
        }

        Clear(_idleSeasonalDecorations);
        showNewDecorations();
        if (--_loadingDecorationCount == 0)
            ClearPreviousSeason();
    }

    public void ClearPreviousSeason()
    {
        foreach (var decoration in _previousSeasonDecorations)
            decoration.Destroy();
        _previousSeasonDecorations.Clear();
    }

    /// <summary>Destroys all idle objects.</summary>
    public void Clear()
    {
        Clear(_idleSeasonalDecorations);
        Clear(_idleStaticDecorations);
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

    private static void AttachModel(SceneObject holder, Transform model)
    {
        model.SetParent(holder.Transform, keepWorldPosition: false);
        model.LocalPosition = Vector3.Zero;
        model.LocalRotation = Quaternion.Identity;
        model.LocalScale = Vector3.One;
    }

    private static bool IsSeasonal(int cache_id) => (cache_id / 1000 * 1000)
        is 0 or UID_RANGE_DETAIL or UID_RANGE_SNOWOBJ or UID_RANGE_ROAD
        or (>= UID_RANGE_ROAD_LINK and < UID_RANGE_RIVER_LINK);

    private Dictionary<int, Queue<GridObjShowInfo>> GetIdleDecorations(int cache_id) =>
        IsSeasonal(cache_id) ? _idleSeasonalDecorations : _idleStaticDecorations;
}
