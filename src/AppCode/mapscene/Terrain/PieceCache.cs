namespace GameEngine.SceneNS;

/// <summary>
/// Gives pieces of decoration and takes them back: those that left the window wait far away until one like them is needed.
/// Those that look different in each season go when it changes.
/// </summary>
/// <param name="root">What all pieces hang under.</param>
internal sealed class PieceCache(SceneObject root)
{
    public const int UID_RANGE_DETAIL = 100_000;
    public const int UID_RANGE_SNOWOBJ = 1_000_000;
    public const int UID_RANGE_ROAD = 2_000_000;
    public const int UID_RANGE_RIVER = 3_000_000;
    public const int UID_RANGE_EDGE = 5_000_000;
    public const int UID_RANGE_CLIFF = 40_000_000;
    public const int UID_RANGE_ROAD_LINK = 200_000_000;
    public const int UID_RANGE_RIVER_LINK = 300_000_000;
    public const int UID_RANGE_CLIFF_LINK = 400_000_000;

    private static readonly Vector3 s_farAway = new(-10000);

    /// <summary>What the last season showed, until all of the new one is there.</summary>
    private readonly List<GridObjShowInfo> _leavingPieces = [];

    /// <summary>By their cache id, the oldest first.</summary>
    private readonly Dictionary<int, Queue<GridObjShowInfo>> _seasonPieces = [];
    private readonly Dictionary<int, Queue<GridObjShowInfo>> _staticPieces = [];

    private int _loadingPieceCount;

    /// <summary>A waiting piece, or a new one that loads its asset.</summary>
    public GridObjShowInfo Take(int cache_id, in PieceAsset asset, string layer) =>
        CacheOf(cache_id).TryGetValue(cache_id, out var waiting) && waiting.TryDequeue(out var piece)
            ? piece
            : Load(cache_id, asset, layer);

    public GridObjShowInfo Load(int cache_id, PieceAsset asset, string layer, Action? onEnded = null)
    {
        var holder = GridTerrain.AddNode("", root);
        holder.Layer = Layers.IndexOf(layer);
        _loadingPieceCount++;
        var piece = new GridObjShowInfo(cache_id, holder, () =>
        {
            _loadingPieceCount--;
            onEnded?.Invoke();
            if (_loadingPieceCount == 0)
                ClearLeavingPieces();
        });
        piece.load_go = new GridObjLoadItem(
            asset.MainType, asset.SubType, asset.Level, asset.Season, asset.HasSnow,
            copy =>
            {
                piece.start_load = false;
                if (copy is SceneObject shown)
                    PutInto(holder, shown.Transform);
                piece.TellEnded();
            },
            () =>
            {
                asset.LogFailure();
                piece.TellEnded();
            });
        piece.load_go.StartLoad();
        return piece;
    }

    /// <summary>Lets a piece wait for the next one who needs such.</summary>
    public void Keep(GridObjShowInfo piece)
    {
        piece.obj.Name = "cached";
        piece.obj.Transform.LocalPosition = s_farAway;
        CacheOf(piece.obj_cache_id).GetOrMake(piece.obj_cache_id).Enqueue(piece);
    }

    /// <summary>Leaves pieces of the last season where they are until all that is shown in their place has come.</summary>
    public void ChangeSeason(IEnumerable<GridObjShowInfo> shown, Action showNew)
    {
        _loadingPieceCount++;
        foreach (var piece in shown)
        {
            if (piece.start_load)
                piece.Destroy();
            else
                _leavingPieces.Add(piece);
        }

        Clear(_seasonPieces);
        showNew();
        if (--_loadingPieceCount == 0)
            ClearLeavingPieces();
    }

    /// <summary>Destroys what is left of the last season.</summary>
    public void ClearLeavingPieces()
    {
        foreach (var piece in _leavingPieces)
            piece.Destroy();
        _leavingPieces.Clear();
    }

    /// <summary>Destroys all pieces that wait.</summary>
    public void Clear()
    {
        Clear(_seasonPieces);
        Clear(_staticPieces);
    }

    private static void Clear(Dictionary<int, Queue<GridObjShowInfo>> cache)
    {
        foreach (var waiting in cache.Values)
        {
            foreach (var piece in waiting)
                piece.Destroy();
        }

        cache.Clear();
    }

    private static void PutInto(SceneObject holder, Transform copy)
    {
        copy.SetParent(holder.Transform, keepWorldPlace: false);
        copy.LocalPosition = Vector3.Zero;
        copy.LocalRotation = Quaternion.Identity;
        copy.LocalScale = Vector3.One;
    }

    private static bool IsSeasonal(int cache_id) => (cache_id / 1000 * 1000)
        is 0 or UID_RANGE_DETAIL or UID_RANGE_SNOWOBJ or UID_RANGE_ROAD
        or (>= UID_RANGE_ROAD_LINK and < UID_RANGE_RIVER_LINK);

    private Dictionary<int, Queue<GridObjShowInfo>> CacheOf(int cache_id) =>
        IsSeasonal(cache_id) ? _seasonPieces : _staticPieces;
}
