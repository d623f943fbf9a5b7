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
        if (axes.HasFlag(Axes.X))
            place.X = wanted.X;
        if (axes.HasFlag(Axes.Y))
            place.Y = wanted.Y;
        if (axes.HasFlag(Axes.Z))
            place.Z = wanted.Z;

        if (isLocal)
            target.LocalPosition = place;
        else
            target.Position = place;
    }
}
