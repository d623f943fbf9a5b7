using GameEngine.SceneNS;
using GameEngine.Utils;

// Movers call these methods in each step. The result is 1 if there is a next position, and 0 if the mover has arrived or has no path.
public sealed partial class PathFinderMgr
{
    private const float ArrivedDistance = 0.01f;

    /// <summary>
    /// If the destination has moved farther than this, a new path is needed immediately. After a shorter move, the current path is used
    /// until it expires.
    /// </summary>
    private const float FarMove = 0.5f;
    private const float FarMoveWithSecondEnd = 1;
    private const float ShortMove = 0.1f;
    private const float PathLifetime = 1;

    public int CalculatePathVector3(Vector3 begin, Vector3 end, int uid, out Vector3 next, out int count)
    {
        if (_pathFinder == null)
        {
            RemovePath(uid);
            (next, count) = (end, 1);
            return 1;
        }

        var known = _foundPaths.GetValueOrDefault(uid);
        if (known == null || NeedsNew(known, Vector3.Distance(end, known.end), FarMove))
            known = Find(begin, end, uid) ?? known;
        return Follow(known, begin, uid, isLogic: false, out next, out count);
    }

    /// <summary>Like <see cref="CalculatePathVector3"/>, but in logic coordinates.</summary>
    public int CalculatePath(
        float begin_x, float begin_y, float end_x, float end_y, int uid, out Vector2 next, out int count)
    {
        var (begin, end) = (GameSceneDefine.Logic2Scene(begin_x, begin_y), GameSceneDefine.Logic2Scene(end_x, end_y));
        var result = CalculatePathVector3(begin, end, uid, out var corner, out count);
        next = GameSceneDefine.Scene2Logic(corner);
        return result;
    }

    /// <summary>Finds a path to a second destination if the first one can't be reached. Uses logic coordinates.</summary>
    public int CalculatePathWithSecondEnd(
        float begin_x, float begin_y, float end_x, float end_y, int uid, out Vector2 next, float second_end_x,
        float second_end_y)
    {
        if (_pathFinder == null)
        {
            RemovePath(uid);
            next = new Vector2(end_x, end_y);
            return 1;
        }

        var (begin, end) = (GameSceneDefine.Logic2Scene(begin_x, begin_y), GameSceneDefine.Logic2Scene(end_x, end_y));
        var second = GameSceneDefine.Logic2Scene(second_end_x, second_end_y);
        var known = _foundPaths.GetValueOrDefault(uid);
        if (known == null || Vector3.Distance(end, known.end) > FarMoveWithSecondEnd
            && NeedsNew(known, Vector3.Distance(second, known.end), FarMoveWithSecondEnd))
        {
            known = Find(begin, end, uid) ?? Find(begin, second, uid, isSecond: true) ?? known;
        }

        var result = Follow(known, begin, uid, isLogic: true, out var corner, out _);
        next = result == 1 ? GameSceneDefine.Scene2Logic(corner) : new Vector2(begin_x, begin_y);
        return result;
    }

    /// <summary>The next corner of the path, in logic coordinates; null without a path.</summary>
    /// <param name="isSecond">Whether this is the mover's second destination, used until there is a straight path to the first.</param>
    internal Vector2? FindCorner(Vector2 from, Vector2 to, int uid, bool isSecond)
    {
        if (_pathFinder == null)
        {
            RemovePath(uid);
            return to;
        }

        // Search again if the current path leads to the other destination, or if it is old, because a straight path may have become
        // possible.
        var (begin, end) = (GameSceneDefine.Logic2Scene(from.X, from.Y), GameSceneDefine.Logic2Scene(to.X, to.Y));
        var known = _foundPaths.GetValueOrDefault(uid);
        if (known == null || known.end != end || IsOld(known))
            known = Find(begin, end, uid, isSecond);
        if (known == null)
            return null;

        if (known.path.Count > 1 && Vector3.Distance(begin, known.path[0]) < ArrivedDistance)
            known.path.RemoveAt(0);
        return GameSceneDefine.Scene2Logic(known.path[0]);
    }

    private static bool NeedsNew(FinderResult known, float move, float farMove) =>
        move > farMove || move > ShortMove && IsOld(known);

    private static bool IsOld(FinderResult result) => Engine.Current.Clock.Time - result.last_find_time > PathLifetime;

    private FinderResult? Find(Vector3 begin, Vector3 end, int uid, bool isSecond = false)
    {
        var now = Engine.Current.Clock.Time;
        if (_failures.TryGetValue((uid, isSecond), out var failure) && now - failure.last_find_time <= PathLifetime
            && Vector3.Distance(begin, failure.begin) <= FarMove && Vector3.Distance(end, failure.end) <= FarMove)
        {
            return null;
        }

        var found = new FinderResult(begin, end, _pathFinder!.CalculatePath(begin, end) ?? [], now);
        if (found.path.Count == 0)
        {
            // Stored, because a mover without a path would otherwise search again in every step.
            _failures[(uid, isSecond)] = found;
            return null;
        }

        _failures.Remove((uid, isSecond));
        return _foundPaths[uid] = found;
    }

    private int Follow(FinderResult? known, Vector3 begin, int uid, bool isLogic, out Vector3 next, out int count)
    {
        (next, count) = (begin, 1);
        if (known == null)
            return 0;

        var distance = Vector3.Distance(begin, known.path[0]);
        var isLogicallyThere = isLogic
            && Vector2.Distance(GameSceneDefine.Scene2Logic(begin), GameSceneDefine.Scene2Logic(known.path[0])) < ArrivedDistance;
        if (distance < ArrivedDistance || isLogicallyThere)
            known.path.RemoveAt(0);
        if (known.path.Count == 0)
        {
            _foundPaths.Remove(uid);
            return 0;
        }

        (next, count) = (known.path[0], known.path.Count);
        return 1;
    }
}
