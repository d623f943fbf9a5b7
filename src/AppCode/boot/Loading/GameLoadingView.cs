using System.Collections;
using GameEngine.Utils;

/// <summary>The loading screen. Its state can be set before the view exists.</summary>
[LuaVisible]
public sealed partial class GameLoadingView
{
    /// <summary>The progress counts as complete within this distance of 1, since rounding errors add up.</summary>
    private const float Tolerance = 0.001f;

    private bool _isActive = true;
    private bool _isAutoShowHide;
    private Action? _autoHideCallback;
    private FrameTask? _hiding;
    private SceneObject? _view;
    private SceneObject? _background;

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
            CheckAutoShowHide();
        }
    }

    private bool IsFinished => MathF.Abs(1 - progress) < Tolerance;

    /// <summary>Null if there is no view.</summary>
    public SceneObject? gameObject => _view != null ? _view : null;

    /// <summary>Null if there is no view.</summary>
    public Transform? viewTransform => _view != null ? _view.Transform : null;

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
        FindParts();
        if (viewGO == null)
            return;

        ShowState();
        SetActive(_isActive);
    }

    /// <param name="at_once">Whether to skip the delay before hiding.</param>
    public void SetActive(bool isActive, bool at_once = false)
    {
        _isActive = isActive;
        if (isActive)
            Stop(ref _hiding);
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
            _hiding ??= CoroutineHelper.Instance.StartCoroutine(HideLater());
        }
        else
        {
            Stop(ref _hiding);
            _view.SetActive(false);
        }
    }

    /// <summary>Stops all animations. If the screen is about to be hidden, hides it immediately.</summary>
    public void StopAll()
    {
        EndDelayTimeChange();
        if (_hiding != null)
            SetActive(false, true);
        EndSmoothLoading();
        _autoHideCallback = null;
    }

    /// <param name="autoHideCallback">Called once, when the screen is hidden automatically.</param>
    public void SetAutoHideCallback(Action? autoHideCallback) => _autoHideCallback = autoHideCallback;

    private static void Stop(ref FrameTask? task)
    {
        if (task != null)
            CoroutineHelper.Instance.StopCoroutine(task);
        task = null;
    }

    private IEnumerator HideLater()
    {
        yield return new WaitSeconds(delayDisapperTime, scaled: false);
        _hiding = null;
        SetActive(false, true);
    }

    private void CheckAutoShowHide()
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
}
