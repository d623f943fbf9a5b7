namespace GameEngine.SceneNS;

// The window of cells around the view. Only points and small objects inside it are shown. Callbacks may move the window during an update.
public sealed partial class BigMap3D
{
    /// <summary>Number of additional rows at the far end of the view, where the tilted camera sees further.</summary>
    private const int FarRows = 2;

    private static readonly CellRange s_allCells = new(0, CellsPerSide - 1, 0, CellsPerSide - 1);

    private CellRange _window = CellRange.None;

    /// <summary>
    /// Number of the latest change. If a callback starts another change, the interrupted one stops and leaves the window incomplete.
    /// </summary>
    private int _lastChange;
    private bool _isChanging;

    /// <summary>Reloads the points, and shows all cells again.</summary>
    public void RefrashNode()
    {
        FillCells();
        RemoveAllNode();
        if (IsShown)
            ChangeWindow(FindWindow());
    }

    private void ShowWindow()
    {
        // The chunks are checked on each move, because one may come into view without a new cell.
        var (center, view, margin) = (_lookPoint, _viewSize / 2, CellSize / 4);
        _art.CheckSubPrefab(
            center.X - view.X - margin.X, center.X + view.X + margin.X, center.Z - view.Y - margin.Y, center.Z + view.Y + 2 * margin.Y);

        // If the chunks completed the initial view, its callback may have moved or closed the map.
        if (IsShown && FindWindow() is var now && now != _window)
            ChangeWindow(now);
    }

    private CellRange FindWindow()
    {
        var (cell, z, x) = (CellSize, _lookPoint.Z - _bound.Y, _lookPoint.X - _bound.X);
        return new CellRange(
            Math.Max(0, (int)((z - _viewSize.Y * 0.5f) / cell.Y) - side_cells),
            Math.Min(CellsPerSide - 1, (int)((z + _viewSize.Y * 0.25f) / cell.Y) + FarRows),
            Math.Max(0, (int)((x - _viewSize.X * 0.5f) / cell.X) - side_cells),
            Math.Min(CellsPerSide - 1, (int)((x + _viewSize.X * 0.5f) / cell.X) + side_cells));
    }

    private (int Row, int Col) GetPosRC(Vector3 position) =>
        ((int)((position.Z - _bound.Y) / CellSize.Y), (int)((position.X - _bound.X) / CellSize.X));

    private void FillCells()
    {
        foreach (var nodes in _nodesByType)
            nodes.ClearDataDic();
        foreach (var point in Data.GetPointDic().Values)
        {
            var (row, col) = GetPosRC(point.Place);
            foreach (var nodes in _nodesByType)
            {
                if (nodes.PushToDataDic(row, col, point))
                    break;
            }
        }
    }

    private void RemoveAllNode()
    {
        _lastChange++;
        (_window, _isChanging) = (CellRange.None, false);
        _art.HideAllRCObj();
        foreach (var nodes in _nodesByType)
            nodes.RemoveAllNode();
        TellLeaving();
    }

    private void TellLeaving()
    {
        foreach (var nodes in _nodesByType)
            nodes.TellLeaving();
    }

    /// <summary>Hides the cells that leave the window and shows the new ones.</summary>
    private void ChangeWindow(CellRange window)
    {
        var (last, isKnown, change) = (_window, !_isChanging, ++_lastChange);
        (_window, _isChanging) = (window, true);
        var both = last.CutWith(window);

        // First report the objects that the previous change has hidden. The callbacks may start another change.
        TellLeaving();
        if (change != _lastChange)
            return;

        if (!isKnown)
            ShowOnly(window, change);
        else if (last.IsNone || both.IsEmpty)
            ShowOther(last, window, change);
        else
            Move(last, window, both, change);
        if (change == _lastChange)
            _isChanging = false;
    }

    /// <summary>Hides all cells outside the window and shows those inside it. Cells that are already visible don't change.</summary>
    private void ShowOnly(CellRange window, int change)
    {
        Hide(s_allCells with { EndRow = window.Row - 1 }, change);
        Hide(s_allCells with { Row = window.EndRow + 1 }, change);
        Hide(s_allCells with { EndCol = window.Col - 1 }, change);
        Hide(s_allCells with { Col = window.EndCol + 1 }, change);
        Show(window, change);
    }

    private void ShowOther(CellRange last, CellRange window, int change)
    {
        Show(window, change);
        if (!last.IsNone)
            Hide(last, change);
    }

    private void Move(CellRange last, CellRange window, CellRange both, int change)
    {
        Hide(last with { EndRow = both.Row - 1 }, change);
        Hide(last with { Row = both.EndRow + 1 }, change);
        Hide(last with { EndCol = both.Col - 1 }, change);
        Hide(last with { Col = both.EndCol + 1 }, change);
        Show(window with { EndRow = both.Row - 1 }, change);
        Show(window with { Row = both.EndRow + 1 }, change);
        Show(window with { EndCol = both.Col - 1 }, change);
        Show(window with { Col = both.EndCol + 1 }, change);
    }

    private void Show(CellRange cells, int change)
    {
        for (var row = cells.Row; row <= cells.EndRow; row++)
        {
            for (var col = cells.Col; col <= cells.EndCol; col++)
            {
                for (var i = 0; i < _nodesByType.Length && change == _lastChange; i++)
                    _nodesByType[i].AddGridObj(row, col);
                if (change != _lastChange)
                    return;
                _art.SetRCObjVisible(row, col, true);
            }
        }
    }

    private void Hide(CellRange cells, int change)
    {
        for (var row = cells.Row; row <= cells.EndRow; row++)
        {
            for (var col = cells.Col; col <= cells.EndCol; col++)
            {
                for (var i = 0; i < _nodesByType.Length && change == _lastChange; i++)
                    _nodesByType[i].DelGridNode(row, col);
                if (change != _lastChange)
                    return;
                _art.SetRCObjVisible(row, col, false);
            }
        }
    }
}
