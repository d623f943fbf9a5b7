namespace GameEngine.SceneNS;

// The window of cells around the view whose points and small things are there. Callbacks may change it meanwhile.
public sealed partial class BigMap3D
{
    /// <summary>Rows that are shown beyond the view, where the camera sees far.</summary>
    private const int FarRows = 2;

    private static readonly CellRange s_allCells = new(0, CellsPerSide - 1, 0, CellsPerSide - 1);

    private CellRange _window = CellRange.None;

    /// <summary>Counts changes: one that is overtaken stops, and the next doesn't trust what it finds.</summary>
    private int _lastChange;
    private bool _isChanging;

    /// <summary>Takes the points anew, and shows all cells anew.</summary>
    public void RefrashNode()
    {
        FillCells();
        RemoveAllNode();
        if (IsShown)
            ChangeWindow(FindWindow());
    }

    private void ShowWindow()
    {
        // With each move: ground may come into view without a new cell.
        var (place, view, margin) = (_lookPoint, _viewSize / 2, CellSize / 4);
        _art.CheckSubPrefab(
            place.X - view.X - margin.X, place.X + view.X + margin.X, place.Z - view.Y - margin.Y, place.Z + view.Y + 2 * margin.Y);

        // The map may have become ready by it, and its scripts may have moved or closed it.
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

    private (int Row, int Col) GetPosRC(Vector3 place) =>
        ((int)((place.Z - _bound.Y) / CellSize.Y), (int)((place.X - _bound.X) / CellSize.X));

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

        // What a change has hidden is told before the next one begins, which may bring further changes.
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

    /// <summary>Cells that are there already stay as they are.</summary>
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
