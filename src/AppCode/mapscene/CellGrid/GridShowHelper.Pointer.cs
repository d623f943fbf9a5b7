namespace GameEngine.SceneNS;

// Converts the pointer events of a grid to cells of the map.
public static partial class GridShowHelper
{
    private const int RightButton = 1;

    /// <summary>Sets the callbacks for the pointer's movement and for the right button.</summary>
    public static void BindTGSEnterFunc(
        string tgs_name, TgsCellEvent? enter_call, TgsCellEvent? mousedown_call, TgsCellEvent? mouseup_call)
    {
        if (GetTGSInfo(tgs_name) is { } info)
            (info.enter_call, info.mousedown_call, info.mouseup_call) = (enter_call, mousedown_call, mouseup_call);
    }

    /// <summary>Sets the callback for clicks with any button.</summary>
    public static void BindTGSClickFunc(string tgs_name, TgsCellEvent? click_call)
    {
        if (GetTGSInfo(tgs_name) is { } info)
            info.click_call = click_call;
    }

    private static void Hear(CellGrid grid)
    {
        grid.CellEntered += OnMouseEnter;
        grid.ButtonPressed += OnMouseDown;
        grid.ButtonReleased += OnMouseUp;
        grid.Clicked += OnMouseClick;
    }

    private static void OnMouseEnter(string tgs_name, int cellIndex)
    {
        if (GetTGSInfo(tgs_name) is { need_enter: true } info)
            Tell(info, info.enter_call, cellIndex);
    }

    private static void OnMouseDown(string tgs_name, int cellIndex, int buttonIndex)
    {
        if (buttonIndex == RightButton && GetTGSInfo(tgs_name) is { need_enter: true } info)
            Tell(info, info.mousedown_call, cellIndex);
    }

    private static void OnMouseUp(string tgs_name, int cellIndex, int buttonIndex)
    {
        if (buttonIndex == RightButton && GetTGSInfo(tgs_name) is { need_enter: true } info)
            Tell(info, info.mouseup_call, cellIndex);
    }

    private static void OnMouseClick(string tgs_name, int cellIndex, int buttonIndex)
    {
        if (GetTGSInfo(tgs_name) is { need_click: true } info)
            Tell(info, info.click_call, cellIndex);
    }

    private static void Tell(TGS_INFO info, TgsCellEvent? callback, int cellIndex)
    {
        var cell = info.tgs!.GetCell(cellIndex);
        callback?.Invoke(info.start_row + cell.row, info.start_col + cell.col);
    }
}
