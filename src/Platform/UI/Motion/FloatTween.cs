using System.Collections;

namespace Platform;

/// <summary>Animates a number linearly in real time, regardless of the time scale. A new run replaces the current one.</summary>
public sealed class FloatTween(Component owner)
{
    private Coroutine? _coroutine;

    /// <summary>
    /// Passes the current value to the callback in each frame, and finally the end value. Stops if the owner's object is deactivated.
    /// </summary>
    public void Run(float from, float to, float seconds, Action<float> apply)
    {
        Stop();
        _coroutine = owner.StartCoroutine(Animate(from, to, seconds, apply));
    }

    public void Stop()
    {
        owner.StopCoroutine(_coroutine);
        _coroutine = null;
    }

    private static IEnumerator Animate(float from, float to, float seconds, Action<float> apply)
    {
        for (var elapsed = 0f; elapsed < seconds; elapsed += Engine.Current.Clock.UnscaledDeltaTime)
        {
            apply(float.Lerp(from, to, elapsed / seconds));
            yield return null;
        }

        apply(to);
    }
}
