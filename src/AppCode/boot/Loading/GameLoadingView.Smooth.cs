using System.Collections;
using GameEngine.Utils;

// Animates the progress bar while a scene loads.
public sealed partial class GameLoadingView
{
    private const int Steps = 100;

    private FrameTask? _moving;

    /// <summary>Animates the bar up to a given progress.</summary>
    /// <param name="time">Duration in real seconds. 0 or less moves the bar immediately.</param>
    /// <param name="content">Text shown with the bar.</param>
    public void SmoothLoading(float dest_progress, float time, string content)
    {
        isAutoShowHide = true;
        delayDisapperTime = 0.1f;
        _customContent = content;
        var isGoingOn = HasOnlySceneTask() && !IsFinished;
        if (!HasOnlySceneTask())
            WaitForScene();

        // A new scene starts at 0, since other tasks may have moved the bar.
        SetTaskProg(GameLoadingTaskType.GameScene, isGoingOn ? progress : 0);
        EndSmoothLoading();
        var moving = CoroutineHelper.Instance.StartCoroutine(Move(Math.Max(0, dest_progress - progress) / Steps, time));
        _moving ??= moving;     // if the duration is 0, this coroutine has already ended, and a callback may have started another one
    }

    /// <summary>Fills the bar, then hides the screen.</summary>
    /// <param name="delay_disapper">Seconds until the screen is hidden.</param>
    public void SmoothFinish(float delay_disapper, Action? autoHideCallback)
    {
        isAutoShowHide = true;
        if (!HasOnlySceneTask())
            WaitForScene();

        delayDisapperTime = delay_disapper;
        _autoHideCallback = autoHideCallback;
        SetTaskProg(GameLoadingTaskType.GameScene, 1);
    }

    public void EndSmoothLoading() => Stop(ref _moving);

    private bool HasOnlySceneTask() => _tasks.Count == 1 && _tasks.ContainsKey(GameLoadingTaskType.GameScene);

    private void WaitForScene()
    {
        StopAll();
        SetTaskProgresses([GameLoadingTaskType.GameScene], [1]);
    }

    private IEnumerator Move(float step, float duration)
    {
        var clock = Engine.Current.Clock;
        var start = clock.UnscaledTime;
        for (var applied = 0; applied < Steps;)
        {
            var elapsed = clock.UnscaledTime - start;
            var due = elapsed >= duration ? Steps : (int)(elapsed / duration * Steps);
            if (due > applied && _tasks.TryGetValue(GameLoadingTaskType.GameScene, out var task))
                SetTaskProg(GameLoadingTaskType.GameScene, Math.Min(1, task.Progress + step * (due - applied)));

            applied = due;
            yield return null;
        }
    }
}
