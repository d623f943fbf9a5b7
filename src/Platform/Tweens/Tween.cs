/*
 * Drives one animation through repeated Step calls. A step adds its time, eases the elapsed share
 * and hands it to the subclass's Apply. Reaching the duration or calling Kill sets IsOver, and
 * later steps then change nothing.
 */
namespace Platform;

/// <summary>Animates the position or rotation of an object.</summary>
public abstract class Tween
{
    private readonly float _duration;
    private readonly int _easingId;
    private float _elapsedTime;
    private bool _hasBegun;

    private protected Tween(Transform target, float duration, int easingId)
    {
        Target = target;
        _duration = duration;
        _easingId = easingId;
    }

    /// <summary>Called when the tween reaches its end.</summary>
    public Action? Completed { get; set; }

    /// <summary>Called whenever the tween stops, finished or not; after <see cref="Completed"/>.</summary>
    public Action? Killed { get; set; }

    public bool IsPaused { get; set; }

    internal Transform Target { get; }

    internal bool IsOver { get; private set; }

    internal void Kill()
    {
        if (IsOver)
            return;

        // Set before the callback, so a Killed handler that kills this tween again doesn't run
        // twice.
        IsOver = true;
        InvokeSafely(Killed);
    }

    internal void Step(float deltaTime)
    {
        if (Target == null)
        {
            Kill();
            return;
        }

        if (IsOver || IsPaused)
            return;

        if (!_hasBegun)
        {
            _hasBegun = true;
            // Waits for the first unpaused step, so the tween starts from wherever the target is
            // by then.
            StoreStartValue(Target);
        }

        _elapsedTime += deltaTime;
        // A duration of 0 is at its end at once, which also avoids dividing by zero below.
        var isAtEnd = _elapsedTime >= _duration;
        Apply(Target, isAtEnd ? 1 : Easing.Ease(_easingId, _elapsedTime / _duration));
        if (!isAtEnd)
            return;

        // IsOver is still false here, so a Completed handler may call Kill; the call below then
        // does nothing.
        InvokeSafely(Completed);
        Kill();
    }

    private protected abstract void StoreStartValue(Transform target);

    private protected abstract void Apply(Transform target, float progress);

    private static void InvokeSafely(Action? callback)
    {
        try
        {
            callback?.Invoke();
        }
        catch (Exception exception)
        {
            GameConsole.LogException(exception);
        }
    }
}
