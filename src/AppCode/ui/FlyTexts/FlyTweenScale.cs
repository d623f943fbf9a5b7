/// <summary>Scales a floating text.</summary>
[LuaVisible]
public sealed class FlyTweenScale : FlyTrackTween
{
    public float scaleTweenTime = 0.3f;
    public float scaleStartTime = 0.2f;
    public float scaleBeginValue = 1;
    public float scaleEndValue = 1;

    [LuaVisible(false)]
    public Curve scaleTimeCurve = Curve.Linear;

    private float _originalScale = 1;

    public override void Init() => _originalScale = Transform.LocalScale.X;

    public override void Reset() => Transform.LocalScale = new Vector3(_originalScale);

    public override bool OnUpdate(float deltime)
    {
        if (deltime > scaleStartTime)
        {
            var progress = GetEasedProgress(deltime, scaleStartTime, scaleTweenTime, scaleTimeCurve);
            Transform.LocalScale = new Vector3(scaleBeginValue + progress * (scaleEndValue - scaleBeginValue));
        }

        return deltime <= scaleStartTime + scaleTweenTime;
    }
}
