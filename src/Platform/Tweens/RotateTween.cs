namespace Platform;

/// <summary>Rotates along the shortest path.</summary>
internal sealed class RotateTween(Transform target, Vector3 eulerAngles, float duration, int easing)
    : Tween(target, duration, easing)
{
    private readonly Quaternion _end = Quaternion.Euler(eulerAngles);
    private Quaternion _start;

    private protected override void Begin(Transform target) => _start = target.Rotation;

    private protected override void Apply(Transform target, float progress) =>
        target.Rotation = progress == 1 ? _end : Quaternion.Slerp(_start, _end, progress);
}
