namespace Platform;

internal sealed class MoveTween(Transform target, Vector3 end, Axes axes, bool isLocal, float duration, int easing)
    : Tween(target, duration, easing)
{
    private Vector3 _start;

    private protected override void Begin(Transform target) => _start = isLocal ? target.LocalPosition : target.Position;

    private protected override void Apply(Transform target, float progress)
    {
        var position = isLocal ? target.LocalPosition : target.Position;
        var next = _start + (end - _start) * progress;
        if ((axes & Axes.X) != 0)
            position.X = next.X;
        if ((axes & Axes.Y) != 0)
            position.Y = next.Y;
        if ((axes & Axes.Z) != 0)
            position.Z = next.Z;

        if (isLocal)
            target.LocalPosition = position;
        else
            target.Position = position;
    }
}
