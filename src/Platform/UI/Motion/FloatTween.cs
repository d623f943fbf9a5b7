using System.Collections;

namespace Platform;

/// <summary>Changes a number evenly over real time, whatever the time scale; a new run replaces the last one.</summary>
public sealed class FloatTween(Component owner)
{
    private FrameTask? _task;

    /// <summary>Runs from one value to another and hands over each value on the way. It ends with the owner's object.</summary>
    public void Run(float from, float to, float seconds, Action<float> apply)
    {
        Stop();
        _task = owner.StartTask(Steps(from, to, seconds, apply));
    }

    public void Stop()
    {
        owner.StopTask(_task);
        _task = null;
    }

    private static IEnumerator Steps(float from, float to, float seconds, Action<float> apply)
    {
        for (var passed = 0f; passed < seconds; passed += Engine.Current.Clock.UnscaledDeltaTime)
        {
            apply(float.Lerp(from, to, passed / seconds));
            yield return null;
        }

        apply(to);
    }
}
