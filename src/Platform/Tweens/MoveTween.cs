namespace Platform;

internal sealed class MoveTween(Transform target, Vector3 end, Axes axes, bool isLocal, float duration, int easing)
    : Tween(target, duration, easing)
{
    private Vector3 _start;

    private protected override void Begin(Transform target) => _start = isLocal ? target.LocalPosition : target.Position;

    private protected override void Apply(Transform target, float progress)
    {
        var place = isLocal ? target.LocalPosition : target.Position;
        var wanted = _start + (end - _start) * progress;
        if ((axes & Axes.X) != 0)
            place.X = wanted.X;
        if ((axes & Axes.Y) != 0)
            place.Y = wanted.Y;
        if ((axes & Axes.Z) != 0)
            place.Z = wanted.Z;

        if (isLocal)
            target.LocalPosition = place;
        else
            target.Position = place;
    }
}
