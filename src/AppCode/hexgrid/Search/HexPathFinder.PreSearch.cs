using GameEngine.Utils;

namespace GameEngine.SceneNS;

// Routes that are searched in advance, so that later searches of the same faction prefer their cells.
public sealed partial class HexPathFinder
{
    /// <summary>The registered routes of each faction, in order of registration.</summary>
    private readonly OrderedDictionary<double, List<HexPathKey>> _routesByFaction = [];
    private bool _usesPreSearch;

    private bool IsPreSearchOn => _usesPastPaths && _usesPreSearch;

    public void SetUseCachePathSwitch(bool flag) => _usesPreSearch = flag;

    public void AddPreSearchPath(int start_rc, int end_rc, double faction_id, PathType path_type)
    {
        if (!IsPreSearchOn || start_rc == end_rc)
            return;

        if (!_routesByFaction.TryGetValue(faction_id, out var routes))
            _routesByFaction[faction_id] = routes = [];
        var route = new HexPathKey(start_rc, end_rc, faction_id, path_type);
        if (!routes.Contains(route))
            routes.Add(route);
    }

    public void StartPreSearchPath()
    {
        foreach (var faction in _routesByFaction.Keys)
            StartPreSearchPath(faction);
    }

    public void StartPreSearchPath(double faction_id)
    {
        if (!IsPreSearchOn || !_routesByFaction.TryGetValue(faction_id, out var routes))
            return;

        foreach (var route in routes)
            PreSearchPath(route.start_rc, route.end_rc, route.faction_id, route.path_type);
    }

    public void ClearAllPreSearchPathKey() => _routesByFaction.Clear();

    /// <summary>Does nothing, because paths aren't cached. It exists for scripts that call it.</summary>
    public void ClearAllCachePath()
    {
    }

    /// <summary>Resets the path counts of factions whose weights have changed, and searches their registered routes again.</summary>
    public void HandleStaticWeightChange(IReadOnlyCollection<double>? faction_dirty_set)
    {
        if (!_usesPastPaths || faction_dirty_set == null)
            return;

        ClearRCConcentration(faction_dirty_set);
        HandleStaticWeightChange_PreSearchPath(faction_dirty_set);
    }

    public void HandleStaticWeightChange_PreSearchPath(IReadOnlyCollection<double>? faction_dirty_set)
    {
        foreach (var faction in faction_dirty_set ?? [])
            StartPreSearchPath(faction);
    }

    internal int[]? PreSearchPath(int start_rc, int end_rc, double faction_id, PathType path_type)
    {
        if (start_rc == end_rc)
            return null;

        GridSceneDefine.GetRC(start_rc, out var sourceR, out var sourceC);
        GridSceneDefine.GetRC(end_rc, out var targetR, out var targetC);
        switch (CheckCondition_ACO(path_type, faction_id, sourceR, sourceC, targetR, targetC))
        {
            case CheckCode.PathTooLong:
                GameLogger.Error("Path Too double");
                return null;
            case CheckCode.ToCantAttach:
                LogUnfitTarget(targetR, targetC);
                return null;
            case CheckCode.FromCantAttach:
                LogUnfitSource(sourceR, sourceC);
                return null;
        }

        var path = FindFactionPath(
            faction_id, new Vector2i(sourceR, sourceC), new Vector2i(targetR, targetC), true, out var isLimitReached);
        if (path == null)
            LogFailure("", isLimitReached);
        return path ?? [];
    }
}
