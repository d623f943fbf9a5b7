/// <summary>A timed action: changes a UI element or calls a script.</summary>
[LuaVisible]
public sealed class UIAction
{
    private const float NotStarted = -1;

    /// <summary>Added to the duration to mark an action as ended.</summary>
    private const float EndedTimeOffset = 0.1f;

    /// <summary>An action counts as ended this many seconds early, because its start and duration are rounded.</summary>
    private const float TimeTolerance = 0.0001f;

    /// <summary>Easing curve from 0 to 1, which may overshoot. Without one, the values change linearly.</summary>
    public Curve? curve;

    public SceneObject? bind_obj;

    /// <summary>Seconds from the timeline's start.</summary>
    public float start_time;

    /// <summary>Duration in seconds.</summary>
    public float last_time;

    public UIAnimationType action_type;

    public float f_arg1;
    public float f_arg2;
    public float f_arg3;
    public float f_arg4;
    public float f_arg5;
    public float f_arg6;
    public float f_arg7;
    public float f_arg8;

    public string s_arg11 = "";
    public string s_arg12 = "";
    public string s_arg13 = "";
    public string s_arg14 = "";

    /// <summary>Seconds since the start. -1 until the initial values are applied, above <see cref="last_time"/> after the end.</summary>
    private float _playbackTime = NotStarted;

    private Vector3 StartValue => new(f_arg1, f_arg2, f_arg3);

    private Vector3 EndValue => new(f_arg4, f_arg5, f_arg6);

    public void Init(UIAnimationType action_type) => (this.action_type, start_time, last_time) = (action_type, 0, 1);

    /// <summary>Copies the action without its playback state.</summary>
    public UIAction Clone()
    {
        var copy = (UIAction)MemberwiseClone();
        copy._playbackTime = NotStarted;
        return copy;
    }

    /// <param name="index">1 to 8.</param>
    public float GetFArg(int index)
    {
        if (index is >= 1 and <= 8)
            return GetFloatArgumentRef(index);

        GameConsole.Error($"getfarg err:{index}");
        return 0;
    }

    /// <param name="index">1 to 8.</param>
    public void SetFArg(int index, float value)
    {
        if (index is >= 1 and <= 8)
            GetFloatArgumentRef(index) = value;
        else
            GameConsole.Error($"getfarg err:{index}");
    }

    /// <param name="index">11 to 14.</param>
    public string GetSArg(int index)
    {
        if (index is >= 11 and <= 14)
            return GetStringArgumentRef(index);

        GameConsole.Error($"getsarg err:{index}");
        return "err";
    }

    /// <param name="index">11 to 14.</param>
    public void SetSArg(int index, string value)
    {
        if (index is >= 11 and <= 14)
            GetStringArgumentRef(index) = value;
        else
            GameConsole.Error($"getsarg err:{index}");
    }

    /// <summary>Resets the action before the timeline is played.</summary>
    /// <param name="isFirst">Whether to apply the initial values now, because no earlier action changes the same property.</param>
    internal void Prepare(bool isFirst, LuaScriptMgr? scripts)
    {
        _playbackTime = isFirst ? 0 : NotStarted;
        if (isFirst)
            ActionBegin(scripts, isInitial: true);
    }

    /// <param name="time">Seconds since the timeline's start.</param>
    internal void ActionUpdate(float time, LuaScriptMgr? scripts)
    {
        time -= start_time;
        if (time < 0)
            return;

        if (time < last_time - TimeTolerance)
            ActionExecToTime(time, scripts);
        else
            ActionEnd();
    }

    /// <summary>Applies the final values, once.</summary>
    internal void ActionEnd()
    {
        if (bind_obj == null || _playbackTime > last_time)
            return;

        _playbackTime = last_time + EndedTimeOffset;
        if (action_type == UIAnimationType.Active)
            bind_obj.SetActive(f_arg2 > 0);
        else
            ApplyValues(1);
    }

    private ref float GetFloatArgumentRef(int index)
    {
        switch (index)
        {
            case 1: return ref f_arg1;
            case 2: return ref f_arg2;
            case 3: return ref f_arg3;
            case 4: return ref f_arg4;
            case 5: return ref f_arg5;
            case 6: return ref f_arg6;
            case 7: return ref f_arg7;
            default: return ref f_arg8;
        }
    }

    private ref string GetStringArgumentRef(int index)
    {
        switch (index)
        {
            case 11: return ref s_arg11;
            case 12: return ref s_arg12;
            case 13: return ref s_arg13;
            default: return ref s_arg14;
        }
    }

    private void ActionExecToTime(float time, LuaScriptMgr? scripts)
    {
        if (bind_obj == null)
            return;

        var isNew = _playbackTime == NotStarted;
        _playbackTime = time;
        if (isNew)
            ActionBegin(scripts, isInitial: false);

        var progress = time / last_time;
        ApplyValues(curve is { KeyCount: > 0 } ? curve.Evaluate(progress) : progress);
    }

    private void ActionBegin(LuaScriptMgr? scripts, bool isInitial)
    {
        if (bind_obj == null)
            return;

        if (action_type == UIAnimationType.Active)
            bind_obj.SetActive(f_arg1 > 0);
        else if (action_type is not (UIAnimationType.UIEffect or UIAnimationType.CustomFunction))
            ApplyValues(0);
        else if (isInitial)
            _playbackTime = NotStarted;     // scripts are only called at the start time
        else
            CallScript(scripts);
    }

    private void CallScript(LuaScriptMgr? scripts)
    {
        var remaining = last_time - _playbackTime;
        if (action_type == UIAnimationType.UIEffect)
            scripts?.CallLuaFunction("UIManager.PlayUIEffectOnce", bind_obj, s_arg11, f_arg1, remaining);
        else
            scripts?.CallLuaFunction("UIManager.UICallFunc", bind_obj, s_arg11, s_arg12, s_arg13, s_arg14, remaining);
    }

    /// <summary>Applies the interpolated values, unless the object lacks the component that the action changes.</summary>
    private void ApplyValues(float progress)
    {
        var transform = bind_obj!.Transform;
        switch (action_type)
        {
            case UIAnimationType.Position when transform is UIRect rect:
                rect.AnchoredPosition3D = Lerp(StartValue, EndValue, progress);
                break;
            case UIAnimationType.Scale:
                transform.LocalScale = Lerp(StartValue, EndValue, progress);
                break;
            case UIAnimationType.Alpha when bind_obj.GetComponent<Graphic>() is Graphic graphic:
                graphic.Color = graphic.Color with { a = Lerp(f_arg1, f_arg2, progress) };
                break;
            case UIAnimationType.CanvasAlpha when bind_obj.GetComponent<CanvasGroup>() is CanvasGroup group:
                group.Alpha = Lerp(f_arg1, f_arg2, progress);
                break;
            case UIAnimationType.Rotation:
                transform.LocalEulerAngles = Lerp(StartValue, EndValue, progress);
                break;
            case UIAnimationType.Size when transform is UIRect rect:
                rect.SizeDelta = new Vector2(Lerp(f_arg1, f_arg4, progress), Lerp(f_arg2, f_arg5, progress));
                break;
            case UIAnimationType.FillAmount when bind_obj.GetComponent<Image>() is Image image:
                image.FillAmount = Lerp(f_arg1, f_arg2, progress);
                break;
            case UIAnimationType.UV when bind_obj.GetComponent<RawImage>() is RawImage rawImage:
                rawImage.UvRect = new Rect(
                    Lerp(f_arg1, f_arg5, progress), Lerp(f_arg2, f_arg6, progress),
                    Lerp(f_arg3, f_arg7, progress), Lerp(f_arg4, f_arg8, progress));
                break;
        }
    }

    /// <summary>Linear interpolation. Exact at the end, and not clamped.</summary>
    private static float Lerp(float from, float to, float progress) => progress == 1 ? to : from + (to - from) * progress;

    private static Vector3 Lerp(Vector3 from, Vector3 to, float progress) => progress == 1 ? to : from + (to - from) * progress;
}

/// <summary>Determines what a <see cref="UIAction"/> changes or calls.</summary>
[LuaVisible]
public enum UIAnimationType
{
    Position = 0,
    Scale = 1,

    /// <summary>Shows or hides the object.</summary>
    Active = 2,
    Alpha = 3,
    CanvasAlpha = 4,

    /// <summary>Calls the scripts to play an effect.</summary>
    UIEffect = 5,
    Rotation = 6,

    /// <summary>Calls a script function.</summary>
    CustomFunction = 7,
    Size = 8,
    FillAmount = 9,

    /// <summary>Moves the texture of a raw image within its rectangle.</summary>
    UV = 10,
}
