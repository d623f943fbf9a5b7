using CheckCityPassFunc = GameEngine.SceneNS.BigMap3DPathFinder.CheckCityPassFunc;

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
        AssignPointsToCells();
        RemoveAllNode();
        if (IsShown)
            ChangeWindow(FindWindow());
    }

    public Vector4 GetNodePos(int node_id) => BigMap3DPathFinder.GetNodePos(node_id);

    /// <summary>Returns the IDs of the cities that can be reached without passing through another city.</summary>
    public int[] GetCityLinkID(int city_id) => BigMap3DPathFinder.GetCurrentInstance().GetCityLinkID(city_id);

    /// <summary>Finds the shortest path between two points. Returns its length, or -1 if there is none.</summary>
    /// <param name="check_dist">Length at which the search abandons paths through a city. Negative for no limit.</param>
    /// <param name="func">Returns whether a point may be entered.</param>
    public float GetNodePath(
        int start_node, int end_node, float check_dist, CheckCityPassFunc? func, out Vector4[]? pos_path, out int[]? id_path)
    {
        if (Data.loadcomplete)
            return BigMap3DPathFinder.GetCurrentInstance().GetNodePath(start_node, end_node, check_dist, func, out pos_path, out id_path, out _);

        (pos_path, id_path) = (null, null);
        return -1;
    }

    /// <summary>Finds the fastest path between two cities. Returns its duration, or -1 if there is none.</summary>
    /// <param name="func">Returns whether a city may be entered.</param>
    public int GetCityPath(int start_city, int end_city, CheckCityPassFunc? func, out Vector4[]? pos_path, out int[]? id_path)
    {
        if (Data.loadcomplete)
            return BigMap3DPathFinder.GetCurrentInstance().GetCityPath(start_city, end_city, func, out pos_path, out id_path, out _, out _);

        (pos_path, id_path) = (null, null);
        return -1;
    }

    public Vector4[]? GetCityLink(int start_city, int end_city, float move_time, ref float total_time, out float total_dict) =>
        GetCityLinkWithCheck(start_city, end_city, move_time, ref total_time, out total_dict, null);

    /// <summary>Returns the current position on the fastest route between two cities, followed by its remaining points.</summary>
    /// <param name="move_time">Time since the start of the journey. If 0, the whole route is returned.</param>
    /// <param name="total_time">
    /// In: the actual duration of the journey, or 0 if it is the route's regular duration. The elapsed time is scaled accordingly. Out: the
    /// route's regular duration, or -1 if there is no route.
    /// </param>
    /// <param name="total_dict">Length of the route. -1 if there is no route, or if both cities are the same.</param>
    public Vector4[]? GetCityLinkWithCheck(
        int start_city, int end_city, float move_time, ref float total_time, out float total_dict, CheckCityPassFunc? func)
    {
        var journeyTime = total_time;
        (total_time, total_dict) = (-1, -1);
        if (!Data.loadcomplete)
            return null;

        if (start_city == end_city)
            return CreateStationaryPath(start_city, ref total_time);

        var time = BigMap3DPathFinder.GetCurrentInstance()
            .GetCityPath(start_city, end_city, func, out var positions, out _, out var times, out total_dict);
        if (time == -1)
            return null;

        total_time = time;
        return GetRemainingPath(GetNodePos(start_city), positions!, times!, journeyTime > 0 ? time / journeyTime * move_time : move_time);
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
        _lastChange++;
        (_window, _isChanging) = (CellRange.None, false);
        _art.HideAllRCObj();
        foreach (var nodes in _nodesByType)
            nodes.RemoveAllNode();
        ReleaseHiddenObjects();
    }

    private void ReleaseHiddenObjects()
    {
        foreach (var nodes in _nodesByType)
            nodes.ReleaseHiddenObjects();
    }

    /// <summary>Hides the cells that leave the window and shows the new ones.</summary>
    private void ChangeWindow(CellRange window)
    {
        var (last, isKnown, change) = (_window, !_isChanging, ++_lastChange);
        (_window, _isChanging) = (window, true);
        var both = last.Intersect(window);

        // First report the objects that the previous change has hidden. The callbacks may start another change.
        ReleaseHiddenObjects();
        if (change != _lastChange)
            return;

        if (!isKnown)
            ShowOnly(window, change);
        else if (last.IsNone || both.IsEmpty)
            ReplaceWindow(last, window, change);
        else
            MoveWindow(last, window, both, change);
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

    private void ReplaceWindow(CellRange last, CellRange window, int change)
    {
        Show(window, change);
        if (!last.IsNone)
            Hide(last, change);
    }

    private void MoveWindow(CellRange last, CellRange window, CellRange both, int change)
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

    private static Vector4[]? CreateStationaryPath(int city, ref float total_time)
    {
        if (Data.GetCityPoint(city) is not { } point)
        {
            GameConsole.Error("not city" + city);
            return null;
        }

        total_time = 0;
        return [point.pos];
    }

    private static Vector4[] GetRemainingPath(Vector4 start, Vector4[] positions, int[] times, float passed)
    {
        if (passed <= 0)
            return [start, .. positions];

        var last = start;
        for (var i = 0; i < positions.Length; i++)
        {
            if (passed < times[i])
            {
                var current = Vector4.Lerp(last, positions[i], Math.Clamp(passed / times[i], 0, 1));
                current.W = last.W >= 1 && positions[i].W >= 1 ? 1 : 0;
                return [current, .. positions.AsSpan(i)];
            }

            passed -= times[i];
            last = positions[i];
        }

        return [last];
    }
}

/// <summary>A rectangle of the overview map's cells. The end row and column are inclusive.</summary>
internal readonly record struct CellRange(int Row, int EndRow, int Col, int EndCol)
{
    public static readonly CellRange None = new(-1, -1, -1, -1);

    public bool IsNone => Row < 0;

    public bool IsEmpty => Row > EndRow || Col > EndCol;

    /// <summary>Returns the intersection, which may be empty.</summary>
    public CellRange Intersect(CellRange other) => new(
        Math.Max(Row, other.Row), Math.Min(EndRow, other.EndRow), Math.Max(Col, other.Col), Math.Min(EndCol, other.EndCol));
}
