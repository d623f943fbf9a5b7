namespace GameEngine.SceneNS;

// The window of cells around the view. Only points and small objects inside it are shown. Callbacks may move the window during an update.
public sealed partial class BigMap3D
{
    /// <summary>Number of additional rows at the far end of the view, where the tilted camera sees farther.</summary>
    private const int ExtraFarRows = 2;

    private static readonly CellRange s_allCells = new(0, CellsPerSide - 1, 0, CellsPerSide - 1);

    private CellRange _visibleCells = CellRange.None;

    /// <summary>
    /// Incremented whenever the visible cells change. If a callback changes them again, the interrupted change stops, and the new one
    /// checks all cells.
    /// </summary>
    private int _lastVisibilityChangeId;
    private bool _isChanging;

    /// <summary>Reassigns all points to cells, and shows the visible cells again.</summary>
    public void RefrashNode()
    {
        AssignPointsToCells();
        RemoveAllNode();
        if (IsShown)
            SetVisibleCells(FindWindow());
    }

    private void UpdateVisibleCells()
    {
        // The chunks are checked on each move, because one may come into view although the visible cells stay the same.
        var (center, view, margin) = (_lookPoint, _viewSize / 2, CellSize / 4);
        _scenery.CheckSubPrefab(
            center.X - view.X - margin.X, center.X + view.X + margin.X, center.Z - view.Y - margin.Y, center.Z + view.Y + 2 * margin.Y);

        // Checking the chunks may have completed the initial view, whose callback can move or close the map.
        if (IsShown && FindWindow() is var window && window != _visibleCells)
            SetVisibleCells(window);
    }

    private CellRange FindWindow()
    {
        var (cell, z, x) = (CellSize, _lookPoint.Z - _mapBounds.Y, _lookPoint.X - _mapBounds.X);
        return new CellRange(
            Math.Max(0, (int)((z - _viewSize.Y * 0.5f) / cell.Y) - side_cells),
            Math.Min(CellsPerSide - 1, (int)((z + _viewSize.Y * 0.25f) / cell.Y) + ExtraFarRows),
            Math.Max(0, (int)((x - _viewSize.X * 0.5f) / cell.X) - side_cells),
            Math.Min(CellsPerSide - 1, (int)((x + _viewSize.X * 0.5f) / cell.X) + side_cells));
    }

    private (int Row, int Col) GetPosRC(Vector3 position) =>
        ((int)((position.Z - _mapBounds.Y) / CellSize.Y), (int)((position.X - _mapBounds.X) / CellSize.X));

    private void AssignPointsToCells()
    {
        foreach (var nodes in _nodesByType)
            nodes.ClearDataDic();
        foreach (var point in Data.GetPointDic().Values)
        {
            var (row, col) = GetPosRC(point.Position);
            foreach (var nodes in _nodesByType)
            {
                if (nodes.PushToDataDic(row, col, point))
                    break;
            }
        }
    }

    private void RemoveAllNode()
    {
        _lastVisibilityChangeId++;
        (_visibleCells, _isChanging) = (CellRange.None, false);
        _scenery.HideAllRCObj();
        foreach (var nodes in _nodesByType)
            nodes.RemoveAllNode();
        ReleaseHiddenObjects();
    }

    private void ReleaseHiddenObjects()
    {
        foreach (var nodes in _nodesByType)
            nodes.ReleaseHiddenObjects();
    }

    /// <summary>Hides the cells that are no longer visible and shows the new ones.</summary>
    private void SetVisibleCells(CellRange cells)
    {
        var (previous, isComplete, change) = (_visibleCells, !_isChanging, ++_lastVisibilityChangeId);
        (_visibleCells, _isChanging) = (cells, true);
        var overlap = previous.Intersect(cells);

        // First report the objects that the previous change has hidden. The callbacks may start another change.
        ReleaseHiddenObjects();
        if (change != _lastVisibilityChangeId)
            return;

        if (!isComplete)
            ShowOnly(cells, change);
        else if (previous.IsNone || overlap.IsEmpty)
            ReplaceVisibleCells(previous, cells, change);
        else
            ShiftVisibleCells(previous, cells, overlap, change);
        if (change == _lastVisibilityChangeId)
            _isChanging = false;
    }

    /// <summary>Shows these cells and hides all others. Cells that are already visible don't change.</summary>
    private void ShowOnly(CellRange cells, int changeId)
    {
        Hide(s_allCells with { LastRow = cells.FirstRow - 1 }, changeId);
        Hide(s_allCells with { FirstRow = cells.LastRow + 1 }, changeId);
        Hide(s_allCells with { LastCol = cells.FirstCol - 1 }, changeId);
        Hide(s_allCells with { FirstCol = cells.LastCol + 1 }, changeId);
        Show(cells, changeId);
    }

    private void ReplaceVisibleCells(CellRange previous, CellRange cells, int changeId)
    {
        Show(cells, changeId);
        if (!previous.IsNone)
            Hide(previous, changeId);
    }

    private void ShiftVisibleCells(CellRange previous, CellRange cells, CellRange overlap, int changeId)
    {
        Hide(previous with { LastRow = overlap.FirstRow - 1 }, changeId);
        Hide(previous with { FirstRow = overlap.LastRow + 1 }, changeId);
        Hide(previous with { LastCol = overlap.FirstCol - 1 }, changeId);
        Hide(previous with { FirstCol = overlap.LastCol + 1 }, changeId);
        Show(cells with { LastRow = overlap.FirstRow - 1 }, changeId);
        Show(cells with { FirstRow = overlap.LastRow + 1 }, changeId);
        Show(cells with { LastCol = overlap.FirstCol - 1 }, changeId);
        Show(cells with { FirstCol = overlap.LastCol + 1 }, changeId);
    }

    private void Show(CellRange cells, int change)
    {
        for (var row = cells.FirstRow; row <= cells.LastRow; row++)
        {
            for (var col = cells.FirstCol; col <= cells.LastCol; col++)
            {
                for (var i = 0; i < _nodesByType.Length && change == _lastVisibilityChangeId; i++)
                    _nodesByType[i].AddGridObj(row, col);
                if (change != _lastVisibilityChangeId)
                    return;
                _scenery.SetRCObjVisible(row, col, true);
            }
        }
    }

    private void Hide(CellRange cells, int change)
    {
        for (var row = cells.FirstRow; row <= cells.LastRow; row++)
        {
            for (var col = cells.FirstCol; col <= cells.LastCol; col++)
            {
                for (var i = 0; i < _nodesByType.Length && change == _lastVisibilityChangeId; i++)
                    _nodesByType[i].DelGridNode(row, col);
                if (change != _lastVisibilityChangeId)
                    return;
                _scenery.SetRCObjVisible(row, col, false);
            }
        }
    }
}

/// <summary>A rectangle of the overview map's cells. The last row and column are part of it.</summary>
internal readonly record struct CellRange(int FirstRow, int LastRow, int FirstCol, int LastCol)
{
    public static readonly CellRange None = new(-1, -1, -1, -1);

    public bool IsNone => FirstRow < 0;

    public bool IsEmpty => FirstRow > LastRow || FirstCol > LastCol;

    /// <summary>Returns the intersection, which may be empty.</summary>
    public CellRange Intersect(CellRange other) => new(
        Math.Max(FirstRow, other.FirstRow), Math.Min(LastRow, other.LastRow), Math.Max(FirstCol, other.FirstCol), Math.Min(LastCol, other.LastCol));
}
