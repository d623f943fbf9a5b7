namespace Platform;

/// <summary>All running tweens. They advance with game time, before components are updated.</summary>
public sealed class Tweens
{
    private readonly List<Tween> _running = [];

    /// <param name="easing">See <see cref="Easing.Ease"/>.</param>
    public Tween Move(Transform target, Vector3 end, float duration, int easing = 0, Axes axes = Axes.All, bool isLocal = false) =>
        Add(new MoveTween(target, end, axes, isLocal, duration, easing));

    public Tween Rotate(Transform target, Vector3 eulerAngles, float duration, int easing = 0) =>
        Add(new RotateTween(target, eulerAngles, duration, easing));

    /// <summary>Stops all tweens of an object where they are, without calling <see cref="Tween.Completed"/>.</summary>
    public void Kill(Transform target)
    {
        // A callback may start new tweens, which continue.
        var count = _running.Count;
        for (var i = 0; i < count; i++)
        {
            if (ReferenceEquals(_running[i].Target, target))
                _running[i].Kill();
        }
    }

    public void Pause(Transform target)
    {
        foreach (var tween in _running)
        {
            if (ReferenceEquals(tween.Target, target))
                tween.IsPaused = true;
        }
    }

    internal void Step(float delta)
    {
        var count = _running.Count;
        for (var i = 0; i < count; i++)
            _running[i].Step(delta);
        _running.RemoveAll(static tween => tween.IsOver);
    }

    private Tween Add(Tween tween)
    {
        _running.Add(tween);
        return tween;
    }
}
