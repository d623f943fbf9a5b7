using System.Collections;
using GameEngine.Utils;

/// <summary>
/// The loading screen: what it shows, whether a view for it is there yet or not. The state stays until a view is bound.
/// </summary>
[LuaVisible]
public sealed partial class GameLoadingView
{
    /// <summary>Progress that counts as complete, since it is a sum of fractions.</summary>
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

    /// <summary>A value that the scripts keep here.</summary>
    public double __showSortIndex { get; set; }

    /// <summary>Real seconds that the screen stays after it was to hide.</summary>
    public float delayDisapperTime { get; set; }

    /// <summary>Whether the screen is to be seen.</summary>
    public bool isActive => _isActive;

    /// <summary>Whether the screen shows itself below full progress and hides itself at it.</summary>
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

    /// <summary>None without a view.</summary>
    public SceneObject? gameObject => _view != null ? _view : null;

    /// <summary>None without a view.</summary>
    public Transform? viewTransform => _view != null ? _view.Transform : null;

    /// <summary>Listens to the events that drive the screen.</summary>
    public void Init()
    {
        Listen(GameLoadingEvent.TaskProgUpdated, (Action<GameLoadingTaskType, float>)SetTaskProg);
        Listen(GameLoadingEvent.LoadingViewConfigComplete, OnViewStateChanged);

        // Every start of the game calls this; one listener is enough.
        static void Listen(string eventType, Delegate handler)
        {
            EventDispatcher.RemoveEventListener(eventType, handler);
            EventDispatcher.AddEventListener(eventType, handler);
        }
    }

    /// <summary>Binds a view with its background; none unbinds.</summary>
    public void SetViewGO(SceneObject? viewGO, SceneObject? viewBGGO)
    {
        (_view, _background) = (viewGO, viewBGGO);
        FindParts();
        if (viewGO == null)
            return;

        ShowState();
        SetActive(_isActive);
    }

    /// <param name="at_once">Whether the screen hides without delay.</param>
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

    /// <summary>Ends all that changes the screen by itself.</summary>
    public void StopAll()
    {
        EndDelayTimeChange();
        if (_hiding != null)
            SetActive(false, true);
        EndSmoothLoading();
        _autoHideCallback = null;
    }

    /// <param name="autoHideCallback">Called once, when the screen hides itself at full progress.</param>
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

        // The callback may show the screen for what comes next.
        var callback = _autoHideCallback;
        StopAll();
        _isActive = false;
        callback?.Invoke();
        SetActive(_isActive);
    }
}
