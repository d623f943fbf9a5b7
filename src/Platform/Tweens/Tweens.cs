namespace Platform;

/// <summary>All running tweens. They advance with game time, before components are updated.</summary>
public sealed class Tweens
{
    private readonly List<Tween> _runningTweens = [];

    /// <param name="easingId">See <see cref="Easing.Ease"/>.</param>
    public Tween Move(
        Transform target, Vector3 endPosition, float duration, int easingId = 0, Axes axes = Axes.All, bool isLocal = false) =>
        Add(new MoveTween(target, endPosition, axes, isLocal, duration, easingId));

    public Tween Rotate(Transform target, Vector3 eulerAngles, float duration, int easingId = 0) =>
        Add(new RotateTween(target, eulerAngles, duration, easingId));

    /// <summary>Stops all tweens of an object where they are, without calling <see cref="Tween.Completed"/>.</summary>
    public void Kill(Transform target)
    {
        // A callback may start new tweens, which continue.
        var count = _runningTweens.Count;
        for (var i = 0; i < count; i++)
        {
            if (ReferenceEquals(_runningTweens[i].Target, target))
                _runningTweens[i].Kill();
        }
    }

    public void Pause(Transform target)
    {
        foreach (var tween in _runningTweens)
        {
            if (ReferenceEquals(tween.Target, target))
                tween.IsPaused = true;
        }
    }

    internal void Step(float deltaTime)
    {
        var count = _runningTweens.Count;
        for (var i = 0; i < count; i++)
            _runningTweens[i].Step(deltaTime);
        _runningTweens.RemoveAll(static tween => tween.IsOver);
    }

    private Tween Add(Tween tween)
    {
        _runningTweens.Add(tween);
        return tween;
    }
}
