/// <summary>Moves a floating text away from where it appeared.</summary>
[LuaVisible]
public sealed class FlyTweenPosition : FlyTrackTween
{
    public float positionTweenTime = 0.3f;
    public float positionStartTime = 0.2f;
    public Vector3 positionOffset = new(100, 100, 0);

    [LuaVisible(false)]
    public Curve positionTimeCurve = Curve.Linear;

    /// <summary>If set, the animation changes this text's offset instead of the object's position.</summary>
    public FlyText? flyText;

    private Vector3 _originalPosition;
    private Vector3 _startPosition;

    public override void Init() => _originalPosition = Transform.LocalPosition;

    public override void Reset() => Transform.LocalPosition = _originalPosition;

    public override bool OnUpdate(float deltime)
    {
        if (deltime > positionStartTime)
            MoveTo(_startPosition + positionOffset * GetEasedProgress(deltime, positionStartTime, positionTweenTime, positionTimeCurve));
        return deltime <= positionStartTime + positionTweenTime;
    }

    protected override void OnStart() => _startPosition = flyText?.GetUIPos() ?? Transform.LocalPosition;

    private void MoveTo(Vector3 position)
    {
        if (flyText != null)
            flyText.SetUIPos(position);
        else
            Transform.LocalPosition = position;
    }
}
