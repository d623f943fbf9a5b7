/*
 * Turns a transform in world space from the rotation stored at the first step to the given Euler
 * angles.
 */
namespace Platform;

/// <summary>Rotates along the shortest path.</summary>
internal sealed class RotateTween(Transform target, Vector3 eulerAngles, float duration, int easingId)
    : Tween(target, duration, easingId)
{
    private readonly Quaternion _endRotation = Quaternion.Euler(eulerAngles);
    private Quaternion _startRotation;

    private protected override void StoreStartValue(Transform target) => _startRotation = target.Rotation;

    /// <summary>
    /// Progress 1 assigns the end rotation itself, so no Slerp rounding remains.
    /// </summary>
    private protected override void Apply(Transform target, float progress) =>
        target.Rotation = progress == 1 ? _endRotation : Quaternion.Slerp(_startRotation, _endRotation, progress);
}
