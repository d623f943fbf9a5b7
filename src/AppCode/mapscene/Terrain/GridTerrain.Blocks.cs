using GameEngine.Utils;

namespace GameEngine.SceneNS;

// Adds and removes content as the view moves. Objects, data blocks and cities each have their own window of blocks.
internal sealed partial class GridTerrain
{
    // Types of content.
    private const int ObjectItemType = 0;      // decoration and the scripts' objects, in blocks of 10 × 10 cells
    private const int DataItemType = 1;        // the scripts' data, in blocks of 50 × 50 cells
    private const int CityItemType = 2;

    /// <summary>Additional blocks on each side of the cities' window.</summary>
    private const int CityMargin = 2;

    /// <summary>All types of content, in the order in which they are updated when the view moves.</summary>
    private static readonly int[] s_itemTypes = [DataItemType, ObjectItemType, CityItemType];

    private readonly BlockWindow _objectWindow = new();
    private readonly BlockWindow _dataWindow = new();
    private readonly BlockWindow _cityWindow = new();

    /// <summary>Removes all objects and adds the visible ones again.</summary>
    public void RefrashObj() => Reload(ObjectItemType, _objectWindow);

    /// <summary>Rebuilds all objects and cities after an edit, and notifies the scripts.</summary>
    public void EditorRefrashObj()
    {
        _reportedResourceBlocks.Clear();
        _reportedStateBlocks.Clear();
        _reportedCityCells.Clear();
        RefrashObj();
        Reload(CityItemType, _cityWindow);
        HexShowHelper.instance.ForceRefrash();
        foreach (var city in Map?.grid_npccity_dic ?? [])
            EventDispatcher.TriggerLuaEvent("RefrashOneCity", new[] { city.Key, city.Value.rc_index });
    }

    /// <summary>Notifies the map editor's scripts again of the visible states.</summary>
    public void EditorRefrashLogic()
    {
        _reportedStateBlocks.Clear();
        foreach (var key in _objectWindow.ReportedBlocks.Order().ToArray())
            ReportStates(key);
        HexShowHelper.instance.ForceRefrash();
    }

    private void UpdateItems(int item_type, int min_r, int min_c, int max_r, int max_c)
    {
        const int size = GridSceneDefine.obj_update_rc;
        const int dataSize = GridSceneDefine.data_update_rc;
        switch (item_type)
        {
            case ObjectItemType:
                Refresh(item_type, _objectWindow, new BlockRange(min_r / size, min_c / size, max_r / size, max_c / size));
                break;
            case DataItemType:
                Refresh(item_type, _dataWindow,
                    new BlockRange(min_r / dataSize, min_c / dataSize, max_r / dataSize, max_c / dataSize));
                break;
            case CityItemType:
                Refresh(item_type, _cityWindow, new BlockRange(
                    Math.Max(0, min_r / size - CityMargin), Math.Max(0, min_c / size - CityMargin),
                    max_r / size + CityMargin, max_c / size + CityMargin));
                break;
            default:
                GameLogger.Error("UpdateItem_Obj cant be happen");
                break;
        }
    }

    /// <summary>Updates the visible blocks: first removes all that left the view, then adds the new ones, one side at a time.</summary>
    private void Refresh(int item_type, BlockWindow window, BlockRange target)
    {
        var previous = window.VisibleBlocks;
        window.VisibleBlocks = target;
        var overlap = previous.Intersect(target);

        for (var side = 0; side < BlockRange.SideCount; side++)
            RemoveBlocks(item_type, window, previous.GetBlocksBeside(overlap, side));
        for (var side = 0; side < BlockRange.SideCount; side++)
            AddBlocks(item_type, window, target.GetBlocksBeside(overlap, side));
    }

    /// <summary>Removes blocks. A callback may move the view, so blocks that the nested update has handled are skipped.</summary>
    private void RemoveBlocks(int item_type, BlockWindow window, BlockRange range)
    {
        for (var row = range.FirstRow; row <= range.LastRow && !range.IsNone; row++)
        {
            for (var col = range.FirstCol; col <= range.LastCol; col++)
            {
                if (!window.VisibleBlocks.Contains(row, col) && window.ReportedBlocks.Remove(GridSceneDefine.GetDataIDByRC(row, col)))
                    DelGridItem(item_type, row, col);
            }
        }
    }

    private void AddBlocks(int item_type, BlockWindow window, BlockRange range)
    {
        for (var row = range.FirstRow; row <= range.LastRow && !range.IsNone; row++)
        {
            for (var col = range.FirstCol; col <= range.LastCol; col++)
            {
                if (window.VisibleBlocks.Contains(row, col) && window.ReportedBlocks.Add(GridSceneDefine.GetDataIDByRC(row, col)))
                    AddGridItem(item_type, row, col);
            }
        }
    }

    private void AddGridItem(int item_type, int row, int col)
    {
        var key = GridSceneDefine.GetDataIDByRC(row, col);
        switch (item_type)
        {
            case ObjectItemType:
                // Added before the callbacks, since those may move the view.
                AddDecorations(key, row, col);
                _onObjectsAdded?.Invoke(row, col);
                ReportResources(key, row, col);
                ReportStates(key);
                break;
            case DataItemType:
                _onDataAdded?.Invoke(row, col);
                break;
            case CityItemType:
                ReportCities(key);
                break;
        }
    }

    private void DelGridItem(int item_type, int row, int col)
    {
        var key = GridSceneDefine.GetDataIDByRC(row, col);
        switch (item_type)
        {
            case ObjectItemType:
                RemoveDecorations(key);
                _onObjectsRemoved?.Invoke(row, col);
                break;
            case DataItemType:
                _onDataRemoved?.Invoke(row, col);
                break;
            case CityItemType:
                ReportRemovedCities(key);
                break;
        }
    }

    /// <summary>Resets the visible blocks and notifies the scripts that their content was removed.</summary>
    private void ResetBlockWindows()
    {
        Reset(ObjectItemType, _objectWindow);
        Reset(DataItemType, _dataWindow);
        Reset(CityItemType, _cityWindow);

        // If a city's callback released the map, the other cities in its block still have to be reported.
        foreach (var key in Map?.grid_rc_npccity_dic.Keys.ToArray() ?? [])
            ReportRemovedCities(key);
        _reportedResourceBlocks.Clear();
        _reportedStateBlocks.Clear();
        _reportedCityCells.Clear();
    }

    private void Reset(int item_type, BlockWindow window)
    {
        window.VisibleBlocks = BlockRange.None;
        Reload(item_type, window);
    }

    /// <summary>Removes all blocks, including leftovers of an older view, and adds the visible ones again.</summary>
    private void Reload(int item_type, BlockWindow window)
    {
        foreach (var key in window.ReportedBlocks.Order().ToArray())
        {
            GridSceneDefine.GetRC(key, out var row, out var col);
            if (window.ReportedBlocks.Remove(key))
                DelGridItem(item_type, row, col);
        }

        AddBlocks(item_type, window, window.VisibleBlocks);
    }

    /// <summary>For one type of content, the blocks in view and the blocks that have been added.</summary>
    private sealed class BlockWindow
    {
        public BlockRange VisibleBlocks { get; set; } = BlockRange.None;

        public HashSet<int> ReportedBlocks { get; } = [];
    }
}
