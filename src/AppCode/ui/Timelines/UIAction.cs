/// <summary>A change of a UI element during part of a timeline.</summary>
[LuaVisible]
public sealed partial class UIAction
{
    /// <summary>Easing curve from 0 to 1. Its values may be outside this range.</summary>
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

    public void Init(UIAnimationType action_type) => (this.action_type, start_time, last_time) = (action_type, 0, 1);

    /// <summary>Copies the action without its playback state.</summary>
    public UIAction Clone()
    {
        var copy = (UIAction)MemberwiseClone();
        copy._shownTime = NotStarted;
        return copy;
    }

    /// <param name="index">1 to 8.</param>
    public float GetFArg(int index)
    {
        if (index is >= 1 and <= 8)
            return NumberAt(index);

        GameConsole.Error($"getfarg err:{index}");
        return 0;
    }

    /// <param name="index">1 to 8.</param>
    public void SetFArg(int index, float value)
    {
        if (index is >= 1 and <= 8)
            NumberAt(index) = value;
        else
            GameConsole.Error($"getfarg err:{index}");
    }

    /// <param name="index">11 to 14.</param>
    public string GetSArg(int index)
    {
        if (index is >= 11 and <= 14)
            return TextAt(index);

        GameConsole.Error($"getsarg err:{index}");
        return "err";
    }

    /// <param name="index">11 to 14.</param>
    public void SetSArg(int index, string value)
    {
        if (index is >= 11 and <= 14)
            TextAt(index) = value;
        else
            GameConsole.Error($"getsarg err:{index}");
    }

    private ref float NumberAt(int index)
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

    private ref string TextAt(int index)
    {
        switch (index)
        {
            case 11: return ref s_arg11;
            case 12: return ref s_arg12;
            case 13: return ref s_arg13;
            default: return ref s_arg14;
        }
    }
}
