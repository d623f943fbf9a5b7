/// <summary>Shows where a figure of a 3D scene is walking to. Of two that aim at each other only one has a line.</summary>
[LuaVisible]
public sealed class PathLine : LineBase
{
    /// <summary>A straight way that is shorter isn't drawn.</summary>
    private const float ShortestWay = 12;

    /// <summary>The figure's number for the path finder.</summary>
    public int uid;

    /// <summary>Of two that aim at each other, the one with less has no line.</summary>
    public int priority = 1;

    /// <summary>Whether a target was set; it may be gone by now.</summary>
    private bool _hasTarget;
    private Vector3 _targetPos;

    /// <summary>The other line that this one has taken the place of.</summary>
    private PathLine? _hiddenOpponent;

    public Transform? targetTrans
    {
        get;
        set
        {
            // A target that is gone equals none, but must be forgotten.
            if (ReferenceEquals(field, value))
                return;

            field = value;
            _targetPos = Vector3.Zero;
            _hasTarget = value != null;
        }
    }

    /// <summary>The place to which it goes when there is no target object.</summary>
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

    private Vector3 Target => targetTrans == null ? _targetPos : targetTrans.Position;

    public bool GetLineEnable() => _hasMaterial && lineRender != null && lineRender.IsActiveAndEnabled;

    public void GenLinePosition()
    {
        var corners = PathFinderMgr.Instance.GetPath(uid);
        var count = corners?.Count ?? 0;
        var isShown = count > 0 || Vector3.Distance(Target, Transform.Position) >= ShortestWay;
        ShowRibbon(isShown);
        if (!isShown || lineRender == null)
            return;

        // From the target back to the figure.
        lineRender.PointCount = Math.Max(count, 1) + 1;
        for (var i = 0; i < count; i++)
            lineRender.SetPoint(count - 1 - i, corners![i]);
        if (count == 0 || targetTrans != null)
            lineRender.SetPoint(0, Target);
        lineRender.SetPoint(lineRender.PointCount - 1, Transform.Position);
    }

    private protected override void Redraw()
    {
        var opponent = FindOpponent();
        if (!_hasTarget || targetTrans is { IsDestroyed: true } || (opponent != null && GivesWayTo(opponent)))
        {
            ShowRibbon(false);
            return;
        }

        GenLinePosition();
        _hiddenOpponent = opponent != null && GetLineEnable() ? opponent : null;
        if (_hiddenOpponent != null)
            _hiddenOpponent.ShowRibbon(false);
    }

    /// <summary>The line of a target that aims at this figure.</summary>
    private PathLine? FindOpponent()
    {
        var other = targetTrans != null ? targetTrans.GetComponent<PathLine>() : null;
        return other != null && other.targetTrans == Transform ? other : null;
    }

    private bool GivesWayTo(PathLine other) =>
        other.GetLineEnable() && (priority < other.priority || (priority == other.priority && other._hiddenOpponent == this));
}
