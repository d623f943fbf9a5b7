/// <summary>Shows where a character in a 3D scene is going. If two characters target each other, only one has a line.</summary>
[LuaVisible]
public sealed class PathLine : LineBase
{
    /// <summary>Minimum length of a straight path. Shorter ones aren't drawn.</summary>
    private const float MinPathLength = 12;

    /// <summary>The character's ID in <see cref="PathFinderMgr"/>.</summary>
    public int uid;

    /// <summary>If two characters target each other, the one with the lower priority has no line.</summary>
    public int priority = 1;

    /// <summary>Whether a target was set, even if it no longer exists.</summary>
    private bool _hasTarget;

    private Vector3 _targetPos;

    /// <summary>The target's line, if it is hidden because this line is shown.</summary>
    private PathLine? _hiddenOpponentLine;

    public Transform? targetTrans
    {
        get;
        set
        {
            // A destroyed target equals null, but still has to be replaced.
            if (ReferenceEquals(field, value))
                return;

            field = value;
            _targetPos = Vector3.Zero;
            _hasTarget = value != null;
        }
    }

    /// <summary>The destination if there is no target object.</summary>
    public Vector3 targetPos
    {
        get => _targetPos;
        set
        {
            if (targetTrans == null && _targetPos == value)
                return;

            targetTrans = null;
            (_targetPos, _hasTarget) = (value, true);
        }
    }

    private Vector3 TargetPosition => targetTrans == null ? _targetPos : targetTrans.Position;

    public bool GetLineEnable() => _hasMaterial && lineRender != null && lineRender.IsActiveAndEnabled;

    public void GenLinePosition()
    {
        var waypoints = PathFinderMgr.Instance.GetPath(uid);
        var count = waypoints?.Count ?? 0;
        var isShown = count > 0 || Vector3.Distance(TargetPosition, Transform.Position) >= MinPathLength;
        SetLineVisible(isShown);
        if (!isShown || lineRender == null)
            return;

        // The points go from the target back to the character.
        lineRender.PointCount = Math.Max(count, 1) + 1;
        for (var i = 0; i < count; i++)
            lineRender.SetPoint(count - 1 - i, waypoints![i]);
        if (count == 0 || targetTrans != null)
            lineRender.SetPoint(0, TargetPosition);
        lineRender.SetPoint(lineRender.PointCount - 1, Transform.Position);
    }

    private protected override void Redraw()
    {
        var opponent = FindOpponentLine();
        if (!_hasTarget || targetTrans is { IsDestroyed: true } || (opponent != null && GivesWayTo(opponent)))
        {
            SetLineVisible(false);
            return;
        }

        GenLinePosition();
        _hiddenOpponentLine = opponent != null && GetLineEnable() ? opponent : null;
        if (_hiddenOpponentLine != null)
            _hiddenOpponentLine.SetLineVisible(false);
    }

    /// <summary>Returns the target's line if the target is a character that targets this one.</summary>
    private PathLine? FindOpponentLine()
    {
        var other = targetTrans != null ? targetTrans.GetComponent<PathLine>() : null;
        return other != null && other.targetTrans == Transform ? other : null;
    }

    private bool GivesWayTo(PathLine other) =>
        other.GetLineEnable() && (priority < other.priority || (priority == other.priority && other._hiddenOpponentLine == this));
}
