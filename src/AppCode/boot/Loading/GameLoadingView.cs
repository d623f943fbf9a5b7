using System.Collections;
using System.Globalization;
using GameEngine.UpdateSys;
using GameEngine.Utils;

/// <summary>The loading screen. Its state can be set before the view exists.</summary>
[LuaVisible]
public sealed partial class GameLoadingView
{
    /// <summary>The progress counts as complete within this distance of 1, since rounding errors add up.</summary>
    private const float ProgressTolerance = 0.001f;

    private const int ProgressSteps = 100;

    private bool _isActive = true;
    private bool _isAutoShowHide;
    private Action? _autoHideCallback;
    private Coroutine? _hideCoroutine;
    private SceneObject? _view;
    private SceneObject? _background;
    private Coroutine? _progressCoroutine;
    private readonly Dictionary<GameLoadingTaskType, (float Weight, float Progress)> _tasks = [];

    /// <summary>If not empty, shown instead of the default text while a scene loads.</summary>
    private string _customContent = "";

    private string _progressContent = "";

    private GameLoadingView()
    {
    }

    public static GameLoadingView Instance { get; } = new();

    /// <summary>Used only by scripts, which store a value in it.</summary>
    public double __showSortIndex { get; set; }

    /// <summary>Delay before the screen is hidden, in real seconds.</summary>
    public float delayDisapperTime { get; set; }

    /// <summary>Whether the screen should be visible. There may be no view yet.</summary>
    public bool isActive => _isActive;

    /// <summary>Whether the screen appears automatically while the progress is incomplete, and is hidden afterwards.</summary>
    public bool isAutoShowHide
    {
        get => _isAutoShowHide;
        set
        {
            if (_isAutoShowHide == value)
                return;

            _isAutoShowHide = value;
            AutoShowOrHide();
        }
    }

    /// <summary>Null if there is no view.</summary>
    public SceneObject? gameObject => _view != null ? _view : null;

    /// <summary>Null if there is no view.</summary>
    public Transform? viewTransform => _view != null ? _view.Transform : null;

    /// <summary>From 0 to 1.</summary>
    public float progress { get; private set; }

    private bool IsFinished => MathF.Abs(1 - progress) < ProgressTolerance;

    /// <summary>Subscribes to the events that control the screen.</summary>
    public void Init()
    {
        Listen(GameLoadingEvent.TaskProgUpdated, (Action<GameLoadingTaskType, float>)SetTaskProg);
        Listen(GameLoadingEvent.LoadingViewConfigComplete, OnViewStateChanged);

        // Init runs at every start of the game, so an earlier listener is removed first.
        static void Listen(string eventType, Delegate handler)
        {
            EventDispatcher.RemoveEventListener(eventType, handler);
            EventDispatcher.AddEventListener(eventType, handler);
        }
    }

    /// <summary>Sets the view and its background. Null removes them.</summary>
    public void SetViewGO(SceneObject? viewGO, SceneObject? viewBGGO)
    {
        (_view, _background) = (viewGO, viewBGGO);
        BindElements();
        if (viewGO == null)
            return;

        UpdateElements();
        SetActive(_isActive);
    }

    /// <param name="at_once">Whether to skip the delay before hiding.</param>
    public void SetActive(bool isActive, bool at_once = false)
    {
        _isActive = isActive;
        if (isActive)
            Stop(ref _hideCoroutine);
        if (_view == null || _view.ActiveSelf == isActive)
            return;

        _autoHideCallback = null;
        if (isActive)
        {
            ShowTip();
            _view.SetActive(true);
        }
        else if (delayDisapperTime > 0 && !at_once)
        {
            // A script may have stopped all coroutines.
            if (_hideCoroutine is null or { IsDone: true })
                _hideCoroutine = CoroutineHelper.Instance.StartCoroutine(HideAfterDelay());
        }
        else
        {
            Stop(ref _hideCoroutine);
            _view.SetActive(false);
        }
    }

    /// <summary>Stops all animations. If the screen is about to be hidden, hides it immediately.</summary>
    public void StopAll()
    {
        EndDelayTimeChange();
        if (_hideCoroutine != null)
            SetActive(false, true);
        EndSmoothLoading();
        _autoHideCallback = null;
    }

    /// <param name="autoHideCallback">Called once, when the screen is hidden automatically. Set it after the loading has started.</param>
    public void SetAutoHideCallback(Action? autoHideCallback) => _autoHideCallback = autoHideCallback;

    /// <summary>Animates the bar up to a given progress.</summary>
    /// <param name="time">Duration in real seconds. 0 or less moves the bar immediately.</param>
    /// <param name="content">Text shown with the bar.</param>
    public void SmoothLoading(float dest_progress, float time, string content)
    {
        isAutoShowHide = true;
        delayDisapperTime = 0.1f;
        _customContent = content;
        var isLoading = HasOnlySceneTask() && progress < 1 - ProgressTolerance;
        if (!HasOnlySceneTask())
            TrackOnlySceneTask();

        // A new scene starts at 0, since other tasks may have moved the bar.
        SetTaskProg(GameLoadingTaskType.GameScene, isLoading ? progress : 0);
        EndSmoothLoading();
        var step = Math.Max(0, dest_progress - progress) / ProgressSteps;
        var animation = CoroutineHelper.Instance.StartCoroutine(AnimateProgress(step, time));

        // If the duration is 0, this coroutine has already moved the bar, and a callback may have started another one.
        _progressCoroutine ??= animation;
    }

    /// <summary>Fills the bar, then hides the screen.</summary>
    /// <param name="delay_disapper">Seconds until the screen is hidden.</param>
    public void SmoothFinish(float delay_disapper, Action? autoHideCallback)
    {
        isAutoShowHide = true;
        if (!HasOnlySceneTask())
            TrackOnlySceneTask();

        delayDisapperTime = delay_disapper;
        _autoHideCallback = autoHideCallback;
        SetTaskProg(GameLoadingTaskType.GameScene, 1);
    }

    public void EndSmoothLoading() => Stop(ref _progressCoroutine);

    public void SetProgress(float p, GameLoadingTaskType t = GameLoadingTaskType.None)
    {
        var text = t == GameLoadingTaskType.GameScene && _customContent.Length > 0 ? _customContent : GetTaskText(t);
        ShowProgress(p, string.Create(CultureInfo.InvariantCulture, $"{text} {(int)MathF.Round(p * 100)}%"));
        AutoShowOrHide();
    }

    /// <summary>Changes the text only.</summary>
    public void SetProgress(string value)
    {
        _customContent = "";
        ShowProgress(progress, value);
    }

    public void SetProgress(float p, string value)
    {
        _customContent = "";
        ShowProgress(p, value);
        AutoShowOrHide();
    }

    /// <summary>Sets the tasks that make up the progress.</summary>
    /// <param name="subProgList">Weights of the tasks, which add up to 1.</param>
    public void SetTaskProgresses(GameLoadingTaskType[]? subTaskTypeList, float[]? subProgList)
    {
        if (subProgList == null || subTaskTypeList is not { Length: > 0 })
            return;

        _tasks.Clear();
        for (var i = 0; i < subTaskTypeList.Length; i++)
            _tasks[subTaskTypeList[i]] = (subProgList[i], 0);
    }

    /// <param name="l">First all tasks, then their weights.</param>
    public void SetTaskProgresses(object[] l)
    {
        var count = l.Length / 2;
        SetTaskProgresses(
            [.. l.Take(count).Select(static task => (GameLoadingTaskType)Convert.ToInt32(task))],
            [.. l.Skip(count).Take(count).Select(static weight => Convert.ToSingle(weight))]);
    }

    /// <summary>Updates a task's progress, from 0 to 1. Ignores tasks that aren't part of the total.</summary>
    public void SetTaskProg(GameLoadingTaskType taskType, float progress)
    {
        if (!_tasks.TryGetValue(taskType, out var task))
            return;

        _tasks[taskType] = task with { Progress = progress };
        var total = 0f;
        foreach (var (weight, taskProgress) in _tasks.Values)
            total += weight * taskProgress;
        SetProgress(total, taskType);
    }

    /// <summary>Sets the tasks that the launcher performs until the scripts run.</summary>
    internal void SetGameStartTasks() => SetTaskProgresses(
        [GameLoadingTaskType.ResDepFile, GameLoadingTaskType.ShaderList, GameLoadingTaskType.GameCritRes, GameLoadingTaskType.GameInit],
        [0.1f, 0.1f, 0.6f, 0.2f]);

    private static void Stop(ref Coroutine? coroutine)
    {
        if (coroutine != null)
            CoroutineHelper.Instance.StopCoroutine(coroutine);
        coroutine = null;
    }

    private IEnumerator HideAfterDelay()
    {
        yield return new WaitForSeconds(delayDisapperTime, useGameTime: false);
        _hideCoroutine = null;
        SetActive(false, true);
    }

    private void AutoShowOrHide()
    {
        if (!_isAutoShowHide)
            return;

        if (!IsFinished)
        {
            SetActive(true);
            return;
        }

        // The callback may show the screen again, for the next task.
        var callback = _autoHideCallback;
        StopAll();
        _isActive = false;
        callback?.Invoke();
        SetActive(_isActive);
    }

    private bool HasOnlySceneTask() => _tasks.Count == 1 && _tasks.ContainsKey(GameLoadingTaskType.GameScene);

    private void TrackOnlySceneTask()
    {
        StopAll();
        SetTaskProgresses([GameLoadingTaskType.GameScene], [1]);
    }

    private IEnumerator AnimateProgress(float progressPerStep, float duration)
    {
        var clock = Engine.Current.Clock;
        var start = clock.UnscaledTime;
        for (var applied = 0; applied < ProgressSteps;)
        {
            var elapsed = clock.UnscaledTime - start;
            var due = elapsed >= duration ? ProgressSteps : (int)(elapsed / duration * ProgressSteps);
            if (due > applied && _tasks.TryGetValue(GameLoadingTaskType.GameScene, out var task))
                SetTaskProg(GameLoadingTaskType.GameScene, Math.Min(1, task.Progress + progressPerStep * (due - applied)));

            applied = due;
            yield return null;
        }
    }

    private static string GetTaskText(GameLoadingTaskType task) => task switch
    {
        GameLoadingTaskType.GameUpdate => GameTPHelper.I18NGetContent("UpdateGame"),
        >= GameLoadingTaskType.ResDepFile and <= GameLoadingTaskType.GameInit => GameTPHelper.I18NGetContent("InitGame"),
        GameLoadingTaskType.Login => GameTPHelper.I18NGetContent("Login"),
        GameLoadingTaskType.ConnectToServer => GameTPHelper.I18NGetContent("Connecting"),
        GameLoadingTaskType.ResPreloadForCreateRole or GameLoadingTaskType.GameScenePreload =>
            GameTPHelper.I18NGetContent("PrepareRes"),
        GameLoadingTaskType.GameScene => GameTPHelper.I18NGetContent("EnterScene"),
        GameLoadingTaskType.ChangeRoles => GameTPHelper.I18NGetContent("ChangeRole"),
        GameLoadingTaskType.DLCUpdate => GameTPHelper.I18NGetContent("UpdateExtraRes"),
        _ => "",
    };

    private void ShowProgress(float newProgress, string text)
    {
        (progress, _progressContent) = (newProgress, text);
        if (_progSlider != null)
            _progSlider.Value = newProgress;
        if (_progInfoText != null)
            _progInfoText.Content = text;
    }
}
