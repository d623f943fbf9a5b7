/// <summary>Plays the timelines of a UI screen in real time, independent of the time scale.</summary>
[LuaVisible]
public sealed class UIAnimationHelper : Component, IStep
{
    private const int NoTimeline = -1;

    /// <summary>Used by the actions that call scripts. If null, these actions are skipped.</summary>
    public LuaScriptMgr? scriptMgr;

    public UIAnimationInfo[]? playable_list;

    private readonly HashSet<(SceneObject Object, UIAnimationType Type)> _preparedTargets = [];
    private int _playingIndex = NoTimeline;

    /// <summary>
    /// Start of the timeline, in real seconds since startup. Counting from the start of the frame instead would skip part of the
    /// animation, because opening the screen takes time.
    /// </summary>
    private double _startTime;

    /// <summary>Changes whenever a timeline starts or stops.</summary>
    private int _playId;

    private Action? _callback;

    private UIAnimationInfo? PlayingTimeline => HasTimeline(_playingIndex) ? playable_list![_playingIndex] : null;

    /// <summary>Plays the first timeline.</summary>
    public void StartPlay(Action? callback)
    {
        if (playable_list is { Length: > 0 })
        {
            BeginTimeline(0, callback);
            return;
        }

        StopToEnd();
        GameConsole.Error("ui_animation no any action");
        callback?.Invoke();
    }

    /// <param name="callback">Called at the end, or at once if there is no such timeline.</param>
    public void StartPlay(string info_name, Action? callback)
    {
        if (playable_list is not { Length: > 0 })
        {
            StartPlay(callback);
            return;
        }

        var order = GetPlayOrder(info_name);
        if (order >= 0)
        {
            BeginTimeline(order, callback);
            return;
        }

        StopToEnd();
        GameConsole.Error($"ui_animation no action: {info_name}. node: {Name}");
        callback?.Invoke();
    }

    /// <summary>Jumps to the end of the running timeline. Its callback is not called.</summary>
    public void StopToEnd()
    {
        var playing = PlayingTimeline;
        StopPlay();
        EndActions(playing);
    }

    /// <summary>Stops the running timeline where it is. Its callback is not called.</summary>
    public void StopPlay()
    {
        (_playingIndex, _callback) = (NoTimeline, null);
        _playId++;
    }

    /// <summary>Shows a timeline at the given time without playing it.</summary>
    /// <param name="time">In seconds.</param>
    public void PlayToTime(string info_name, float time)
    {
        StopPlay();
        var order = GetPlayOrder(info_name);
        if (order < 0)
            return;

        var info = playable_list![order];
        PrepareActions(info);
        UpdateActions(info, Math.Min(info.last_time, time));
    }

    public void AddPlayable()
    {
        var info = new UIAnimationInfo();
        info.InitDefault();
        playable_list = [.. playable_list ?? [], info];
    }

    /// <summary>Adds a copy of a timeline.</summary>
    public void CopyPlayable(int order)
    {
        if (HasTimeline(order))
            playable_list = [.. playable_list!, playable_list![order].Clone()];
    }

    /// <summary>Removes a timeline. Returns the index of the last remaining one (-1 if none is left), or 0 if there was no list.</summary>
    public int RemovePlayable(int order)
    {
        if (playable_list == null)
            return 0;

        if (HasTimeline(order))
        {
            if (order == _playingIndex)
                StopPlay();
            else if (order < _playingIndex)
                _playingIndex--;
            playable_list = [.. playable_list.Where((_, index) => index != order)];
        }

        return playable_list.Length - 1;
    }

    /// <summary>Does nothing; kept for the scripts.</summary>
    public void EditorUpdate()
    {
    }

    [LuaVisible(false)]
    public int GetPlayOrder(string info_name) =>
        playable_list == null ? NoTimeline : Array.FindIndex(playable_list, info => info.name == info_name);

    void IStep.Step(in FrameTime time)
    {
        if (PlayingTimeline is not { } info)
            return;

        var elapsed = (float)(Engine.Current.Clock.RealSeconds - _startTime);
        if (elapsed <= info.last_time)
        {
            UpdateActions(info, elapsed);
            return;
        }

        var callback = _callback;
        StopToEnd();
        callback?.Invoke();
    }

    private bool HasTimeline(int index) => playable_list != null && index >= 0 && index < playable_list.Length;

    private void BeginTimeline(int index, Action? callback)
    {
        StopToEnd();
        (_playingIndex, _callback, _startTime) = (index, callback, Engine.Current.Clock.RealSeconds);
        PrepareActions(playable_list![index]);
    }

    /// <summary>Applies the initial values of every element at once, even if its first action starts later.</summary>
    private void PrepareActions(UIAnimationInfo info)
    {
        _preparedTargets.Clear();
        foreach (var action in info.action_list ?? [])
        {
            if (action.bind_obj != null)
                action.Prepare(_preparedTargets.Add((action.bind_obj, action.action_type)), scriptMgr);
        }
    }

    private void UpdateActions(UIAnimationInfo info, float time)
    {
        var playId = _playId;
        foreach (var action in info.action_list ?? [])
        {
            // An action may have called a script that stopped the timeline.
            if (playId != _playId)
                return;

            action.ActionUpdate(time, scriptMgr);
        }
    }

    private static void EndActions(UIAnimationInfo? info)
    {
        foreach (var action in info?.action_list ?? [])
            action.ActionEnd();
    }
}
