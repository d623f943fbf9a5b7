/// <summary>A named timeline of a UI screen. Methods ignore an index that is out of range.</summary>
[LuaVisible]
public sealed class UIAnimationInfo
{
    public string name = "";

    /// <summary>Duration in seconds.</summary>
    public float last_time;

    public UIAction[]? action_list;

    public void InitDefault() => (name, last_time, action_list) = ("default", 10, null);

    public UIAnimationInfo Clone() => new()
    {
        name = name + "_clone",
        last_time = last_time,
        action_list = action_list == null ? null : [.. action_list.Select(static action => action.Clone())],
    };

    /// <summary>Adds an action and returns its index.</summary>
    public int AddAction(UIAnimationType action_type)
    {
        var action = new UIAction();
        action.Init(action_type);
        action_list = [.. action_list ?? [], action];
        return action_list.Length - 1;
    }

    /// <summary>Moves an action up by one. Returns its new index, or 0 if it can't be moved.</summary>
    public int UpAction(int order) => SwapActions(order, order - 1);

    /// <summary>Moves an action down by one. Returns its new index, or 0 if it can't be moved.</summary>
    public int DownAction(int order) => SwapActions(order, order + 1);

    /// <summary>Removes an action. Returns the index of the last remaining one (-1 if none is left), or 0 if there was no list.</summary>
    public int RemoveAction(int order)
    {
        if (action_list == null)
            return 0;

        action_list = [.. action_list.Where((_, index) => index != order)];
        return action_list.Length - 1;
    }

    private int SwapActions(int index, int otherIndex)
    {
        if (action_list == null || Math.Min(index, otherIndex) < 0 || Math.Max(index, otherIndex) >= action_list.Length)
            return 0;

        (action_list[index], action_list[otherIndex]) = (action_list[otherIndex], action_list[index]);
        return otherIndex;
    }
}
