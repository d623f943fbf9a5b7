using GameEngine.SceneNS;
using GameEngine.Utils;

// What movers ask in each step: 1 sends them on to the next place, 0 tells that they are there or have no way.
public sealed partial class PathFinderMgr
{
    private const float Reached = 0.01f;

    /// <summary>An end that moves so far needs a new way at once; a shorter move waits until the way is old.</summary>
    private const float FarMove = 0.5f;
    private const float FarMoveOfTwo = 1;
    private const float ShortMove = 0.1f;
    private const float OldAge = 1;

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

    /// <summary>The same in logic places.</summary>
    public int CalculatePath(
        float begin_x, float begin_y, float end_x, float end_y, int uid, out Vector2 next, out int count)
    {
        var (begin, end) = (GameSceneDefine.Logic2Scene(begin_x, begin_y), GameSceneDefine.Logic2Scene(end_x, end_y));
        var answer = CalculatePathVector3(begin, end, uid, out var place, out count);
        next = GameSceneDefine.Scene2Logic(place);
        return answer;
    }

    /// <summary>Leads to the second end where there is no way to the first. In logic places.</summary>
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
        if (known == null || Vector3.Distance(end, known.end) > FarMoveOfTwo
            && NeedsNew(known, Vector3.Distance(second, known.end), FarMoveOfTwo))
        {
            known = Find(begin, end, uid) ?? Find(begin, second, uid, isSecond: true) ?? known;
        }

        var answer = Follow(known, begin, uid, isLogic: true, out var place, out _);
        next = answer == 1 ? GameSceneDefine.Scene2Logic(place) : new Vector2(begin_x, begin_y);
        return answer;
    }

    /// <summary>
    /// The next corner, in logic places, for a mover who goes to his second end while no straight way leads to the first. None
    /// without a way.
    /// </summary>
    internal Vector2? FindCorner(Vector2 from, Vector2 to, int uid, bool isSecond)
    {
        if (_pathFinder == null)
        {
            RemovePath(uid);
            return to;
        }

        // The way to his other end would lead him astray, and a straight one may have opened since this one was found.
        var (begin, end) = (GameSceneDefine.Logic2Scene(from.X, from.Y), GameSceneDefine.Logic2Scene(to.X, to.Y));
        var known = _foundPaths.GetValueOrDefault(uid);
        if (known == null || known.end != end || IsOld(known))
            known = Find(begin, end, uid, isSecond);
        if (known == null)
            return null;

        if (known.path.Count > 1 && Vector3.Distance(begin, known.path[0]) < Reached)
            known.path.RemoveAt(0);
        return GameSceneDefine.Scene2Logic(known.path[0]);
    }

    private static bool NeedsNew(FinderResult known, float move, float farMove) =>
        move > farMove || move > ShortMove && IsOld(known);

    private static bool IsOld(FinderResult result) => Engine.Current.Clock.Time - result.last_find_time > OldAge;

    private FinderResult? Find(Vector3 begin, Vector3 end, int uid, bool isSecond = false)
    {
        var now = Engine.Current.Clock.Time;
        if (_failures.TryGetValue((uid, isSecond), out var failure) && now - failure.last_find_time <= OldAge
            && Vector3.Distance(begin, failure.begin) <= FarMove && Vector3.Distance(end, failure.end) <= FarMove)
        {
            return null;
        }

        var found = new FinderResult(begin, end, _pathFinder!.CalculatePath(begin, end) ?? [], now);
        if (found.path.Count == 0)
        {
            // Else somebody without a way would search in every step.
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
            && Vector2.Distance(GameSceneDefine.Scene2Logic(begin), GameSceneDefine.Scene2Logic(known.path[0])) < Reached;
        if (distance < Reached || isLogicallyThere)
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
