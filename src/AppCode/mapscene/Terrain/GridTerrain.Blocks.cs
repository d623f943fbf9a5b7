using GameEngine.Utils;

namespace GameEngine.SceneNS;

// What enters and leaves the window, block by block. Objects, big blocks of data and cities have windows of their own.
internal sealed partial class GridTerrain
{
    private const int ObjectItems = 0;
    private const int DataItems = 1;
    private const int CityItems = 2;

    /// <summary>Blocks by which the cities' window is wider.</summary>
    private const int CityMargin = 2;

    /// <summary>What a moved view brings up to date, in this order.</summary>
    private static readonly int[] s_itemTypes = [DataItems, ObjectItems, CityItems];

    private readonly BlockWindow _objectWindow = new();
    private readonly BlockWindow _dataWindow = new();
    private readonly BlockWindow _cityWindow = new();

    /// <summary>Shows the map's objects anew.</summary>
    public void RefrashObj() => ShowAnew(ObjectItems, _objectWindow);

    /// <summary>Shows and tells the objects and cities of an edited map anew.</summary>
    public void EditorRefrashObj()
    {
        _toldResources.Clear();
        _toldStates.Clear();
        _toldCities.Clear();
        RefrashObj();
        ShowAnew(CityItems, _cityWindow);
        HexShowHelper.instance.ForceRefrash();
        foreach (var city in Map?.grid_npccity_dic ?? [])
            EventDispatcher.TriggerLuaEvent("RefrashOneCity", new[] { city.Key, city.Value.rc_index });
    }

    /// <summary>Tells the states of the window's cells anew.</summary>
    public void EditorRefrashLogic()
    {
        _toldStates.Clear();
        foreach (var key in _objectWindow.Told.Order().ToArray())
            TellStates(key);
        HexShowHelper.instance.ForceRefrash();
    }

    private void UpdateItems(int item_type, int min_r, int min_c, int max_r, int max_c)
    {
        const int size = GridSceneDefine.obj_update_rc;
        const int dataSize = GridSceneDefine.data_update_rc;
        switch (item_type)
        {
            case ObjectItems:
                Refresh(item_type, _objectWindow, new BlockRange(min_r / size, min_c / size, max_r / size, max_c / size));
                break;
            case DataItems:
                Refresh(item_type, _dataWindow,
                    new BlockRange(min_r / dataSize, min_c / dataSize, max_r / dataSize, max_c / dataSize));
                break;
            case CityItems:
                Refresh(item_type, _cityWindow, new BlockRange(
                    Math.Max(0, min_r / size - CityMargin), Math.Max(0, min_c / size - CityMargin),
                    max_r / size + CityMargin, max_c / size + CityMargin));
                break;
            default:
                GameLogger.Error("UpdateItem_Obj cant be happen");
                break;
        }
    }

    /// <summary>Brings a window up to date: first everything that leaves it, then what enters, side after side.</summary>
    private void Refresh(int item_type, BlockWindow window, BlockRange wanted)
    {
        var old = window.Range;
        window.Range = wanted;
        var kept = old.Overlap(wanted);

        for (var side = 0; side < BlockRange.Sides; side++)
            RemoveBlocks(item_type, window, old.Beyond(kept, side));
        for (var side = 0; side < BlockRange.Sides; side++)
            AddBlocks(item_type, window, wanted.Beyond(kept, side));
    }

    /// <summary>A callback may move the view, which brings the window up to date by itself: what is done by then is left out.</summary>
    private void RemoveBlocks(int item_type, BlockWindow window, BlockRange range)
    {
        for (var row = range.StartRow; row <= range.EndRow && !range.IsNone; row++)
        {
            for (var col = range.StartCol; col <= range.EndCol; col++)
            {
                if (!window.Range.Contains(row, col) && window.Told.Remove(GridSceneDefine.GetDataIDByRC(row, col)))
                    DelGridItem(item_type, row, col);
            }
        }
    }

    private void AddBlocks(int item_type, BlockWindow window, BlockRange range)
    {
        for (var row = range.StartRow; row <= range.EndRow && !range.IsNone; row++)
        {
            for (var col = range.StartCol; col <= range.EndCol; col++)
            {
                if (window.Range.Contains(row, col) && window.Told.Add(GridSceneDefine.GetDataIDByRC(row, col)))
                    AddGridItem(item_type, row, col);
            }
        }
    }

    private void AddGridItem(int item_type, int row, int col)
    {
        var key = GridSceneDefine.GetDataIDByRC(row, col);
        switch (item_type)
        {
            case ObjectItems:
                // Before the callbacks, which may move the view on.
                AddPieces(key, row, col);
                _onObjectsAdded?.Invoke(row, col);
                TellResources(key, row, col);
                TellStates(key);
                break;
            case DataItems:
                _onDataAdded?.Invoke(row, col);
                break;
            case CityItems:
                TellCities(key);
                break;
        }
    }

    private void DelGridItem(int item_type, int row, int col)
    {
        var key = GridSceneDefine.GetDataIDByRC(row, col);
        switch (item_type)
        {
            case ObjectItems:
                DelPieces(key);
                _onObjectsRemoved?.Invoke(row, col);
                break;
            case DataItems:
                _onDataRemoved?.Invoke(row, col);
                break;
            case CityItems:
                TellCitiesGone(key);
                break;
        }
    }

    /// <summary>Tells the scripts that everything leaves, and begins anew.</summary>
    private void ForgetWindows()
    {
        Forget(ObjectItems, _objectWindow);
        Forget(DataItems, _dataWindow);
        Forget(CityItems, _cityWindow);

        // A callback may leave the map while other cities of its block still wait to be told.
        foreach (var key in Map?.grid_rc_npccity_dic.Keys.ToArray() ?? [])
            TellCitiesGone(key);
        _toldResources.Clear();
        _toldStates.Clear();
        _toldCities.Clear();
    }

    private void Forget(int item_type, BlockWindow window)
    {
        window.Range = BlockRange.None;
        ShowAnew(item_type, window);
    }

    /// <summary>Lets all blocks leave, also those of an older window that still wait for it, and the window's enter again.</summary>
    private void ShowAnew(int item_type, BlockWindow window)
    {
        foreach (var key in window.Told.Order().ToArray())
        {
            GridSceneDefine.GetRC(key, out var row, out var col);
            if (window.Told.Remove(key))
                DelGridItem(item_type, row, col);
        }

        AddBlocks(item_type, window, window.Range);
    }

    /// <summary>The blocks that one kind of thing is shown for, and those whose coming was told already.</summary>
    private sealed class BlockWindow
    {
        public BlockRange Range { get; set; } = BlockRange.None;

        public HashSet<int> Told { get; } = [];
    }
}
