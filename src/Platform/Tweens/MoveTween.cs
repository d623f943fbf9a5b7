/*
 * Moves a transform by blending from the position stored at the first step to a fixed end, in
 * local or world space.
 */
namespace Platform;

internal sealed class MoveTween(Transform target, Vector3 endPosition, Axes axes, bool isLocal, float duration, int easingId)
    : Tween(target, duration, easingId)
{
    private Vector3 _startPosition;

    private protected override void StoreStartValue(Transform target) => _startPosition = isLocal ? target.LocalPosition : target.Position;

    private protected override void Apply(Transform target, float progress)
    {
        // Read afresh in each step, so axes outside the mask keep what other code sets meanwhile.
        // With Axes.X, only X is overwritten.
        var position = isLocal ? target.LocalPosition : target.Position;
        var next = _startPosition + (endPosition - _startPosition) * progress;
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
