using GameEngine.Utils;

namespace GameEngine.SceneNS;

/// <summary>
/// What enters and leaves the window, block by block. Objects, big blocks of data and cities have windows of their own.
/// </summary>
internal sealed partial class GridTerrain
{
    private const int IOT_NORMAL_OBJ = 0;
    private const int IOT_DATA = 1;
    private const int IOT_NPCCity = 2;
    private const int IOT_EDITOR_LOGIC = 10;

    /// <summary>Blocks by which the cities' window is wider.</summary>
    private const int NPCCITY_RANGE_FIX = 2;

    /// <summary>What a moved view brings up to date, in this order.</summary>
    private static readonly int[] s_itemTypes = [IOT_DATA, IOT_NORMAL_OBJ, IOT_NPCCity];

    private readonly BlockWindow _objectWindow = new();
    private readonly BlockWindow _dataWindow = new();
    private readonly BlockWindow _cityWindow = new();

    /// <summary>Shows the map's objects anew.</summary>
    public void RefrashObj() => Refresh(IOT_NORMAL_OBJ, _objectWindow, _objectWindow.Range, force: true);

    /// <summary>Shows and tells the objects and cities of an edited map anew.</summary>
    public void EditorRefrashObj()
    {
        _res_func_dic.Clear();
        _logic_func_dic.Clear();
        _rc_npccity_func_dic.Clear();
        RefrashObj();
        Refresh(IOT_NPCCity, _cityWindow, _cityWindow.Range, force: true);
        HexShowHelper.instance.ForceRefrash();
        foreach (var city in _scene_data?.grid_npccity_dic ?? [])
            EventDispatcher.TriggerLuaEvent("RefrashOneCity", new[] { city.Key, city.Value.rc_index });
    }

    /// <summary>Tells the states of the window's cells anew.</summary>
    public void EditorRefrashLogic()
    {
        _logic_func_dic.Clear();
        Refresh(IOT_EDITOR_LOGIC, _objectWindow, _objectWindow.Range, force: true);
        HexShowHelper.instance.ForceRefrash();
    }

    private void UpdateItem_Obj(int item_type, int min_r, int min_c, int max_r, int max_c, bool force)
    {
        const int size = GridSceneDefine.obj_update_rc;
        const int dataSize = GridSceneDefine.data_update_rc;
        switch (item_type)
        {
            case IOT_NORMAL_OBJ or IOT_EDITOR_LOGIC:
                Refresh(item_type, _objectWindow, new BlockRange(min_r / size, min_c / size, max_r / size, max_c / size), force);
                break;
            case IOT_DATA:
                Refresh(item_type, _dataWindow,
                    new BlockRange(min_r / dataSize, min_c / dataSize, max_r / dataSize, max_c / dataSize), force);
                break;
            case IOT_NPCCity:
                Refresh(item_type, _cityWindow, new BlockRange(
                    Math.Max(0, min_r / size - NPCCITY_RANGE_FIX), Math.Max(0, min_c / size - NPCCITY_RANGE_FIX),
                    max_r / size + NPCCITY_RANGE_FIX, max_c / size + NPCCITY_RANGE_FIX), force);
                break;
            default:
                GameLogger.Error("UpdateItem_Obj cant be happen");
                break;
        }
    }

    /// <summary>Brings a window up to date: first everything that leaves it, then what enters.</summary>
    /// <param name="force">Whether what stays leaves and enters too.</param>
    private void Refresh(int item_type, BlockWindow window, BlockRange wanted, bool force)
    {
        var old = window.Range;
        window.Range = wanted;
        var kept = force ? BlockRange.None : old.Overlap(wanted);

        RemoveBlocks(item_type, window, old, kept, force);
        AddBlocks(item_type, window, wanted, kept);
    }

    /// <summary>A callback may move the view, which brings the window up to date by itself: what is done by then is left out.</summary>
    private void RemoveBlocks(int item_type, BlockWindow window, BlockRange range, BlockRange kept, bool force)
    {
        for (var row = range.StartRow; row <= range.EndRow && !range.IsNone; row++)
        {
            for (var col = range.StartCol; col <= range.EndCol; col++)
            {
                var isWanted = kept.Contains(row, col) || (!force && window.Range.Contains(row, col));
                if (!isWanted && window.Told.Remove(GridSceneDefine.GetDataIDByRC(row, col)))
                    DelGridItem(item_type, row, col);
            }
        }
    }

    private void AddBlocks(int item_type, BlockWindow window, BlockRange range, BlockRange kept)
    {
        for (var row = range.StartRow; row <= range.EndRow && !range.IsNone; row++)
        {
            for (var col = range.StartCol; col <= range.EndCol; col++)
            {
                var isWanted = !kept.Contains(row, col) && window.Range.Contains(row, col);
                if (isWanted && window.Told.Add(GridSceneDefine.GetDataIDByRC(row, col)))
                    AddGridItem(item_type, row, col);
            }
        }
    }

    private void AddGridItem(int item_type, int row, int col)
    {
        var key = GridSceneDefine.GetDataIDByRC(row, col);
        switch (item_type)
        {
            case IOT_NORMAL_OBJ:
                // Before the callbacks, which may move the view on.
                AddPieces(key, row, col);
                _luaobj_add_func?.Invoke(row, col);
                AddGridItem_ResData(key, row, col);
                AddGridItem_EditorLogic(key, row, col);
                break;
            case IOT_DATA:
                _data_add_func?.Invoke(row, col);
                break;
            case IOT_NPCCity:
                AddGridItem_NpcCity(key);
                break;
            case IOT_EDITOR_LOGIC:
                AddGridItem_EditorLogic(key, row, col);
                break;
        }
    }

    private void DelGridItem(int item_type, int row, int col)
    {
        var key = GridSceneDefine.GetDataIDByRC(row, col);
        switch (item_type)
        {
            case IOT_NORMAL_OBJ:
                DelPieces(key);
                _luaobj_del_func?.Invoke(row, col);
                break;
            case IOT_DATA:
                _data_del_func?.Invoke(row, col);
                break;
            case IOT_NPCCity:
                DelGridItem_NpcCity(key);
                break;
        }
    }

    /// <summary>Tells the scripts that everything leaves, and begins anew.</summary>
    private void ForgetWindows()
    {
        Forget(IOT_NORMAL_OBJ, _objectWindow);
        Forget(IOT_DATA, _dataWindow);
        Forget(IOT_NPCCity, _cityWindow);
        _res_func_dic.Clear();
        _logic_func_dic.Clear();
        _rc_npccity_func_dic.Clear();
    }

    /// <summary>A callback may leave the map while blocks of an older window still wait to be told: they leave, too.</summary>
    private void Forget(int item_type, BlockWindow window)
    {
        window.Range = BlockRange.None;
        foreach (var key in window.Told.ToArray())
        {
            GridSceneDefine.GetRC(key, out var row, out var col);
            if (window.Told.Remove(key))
                DelGridItem(item_type, row, col);
        }
    }

    /// <summary>The blocks that one kind of thing is shown for, and those whose coming was told already.</summary>
    private sealed class BlockWindow
    {
        public BlockRange Range { get; set; } = BlockRange.None;

        public HashSet<int> Told { get; } = [];
    }
}
