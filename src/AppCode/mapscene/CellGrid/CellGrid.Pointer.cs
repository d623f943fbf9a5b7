namespace GameEngine.SceneNS;

// Finds the cell under the pointer with a ray from the camera, unless the UI covers the grid.
public sealed partial class CellGrid
{
    private const int ButtonCount = 3;

    /// <summary>The pointer's position when each button was pressed on the grid. Null if it was pressed elsewhere.</summary>
    private readonly Vector2?[] _pressedAt = new Vector2?[ButtonCount];
    private int _cellUnderPointer = NoCell;

    /// <summary>Arguments: the grid's name and the cell's index.</summary>
    public event Action<string, int>? CellEntered;

    /// <summary>Arguments: the grid's name, the cell's index and the button (0 left, 1 right, 2 middle).</summary>
    public event Action<string, int, int>? ButtonPressed;
    public event Action<string, int, int>? ButtonReleased;
    public event Action<string, int, int>? Clicked;

    public Camera? Camera { get; set; }

    void IStep.Step(in FrameTime time)
    {
        var pointer = Engine.Current.Input.PointerPosition;
        var cell = FindCellAt(pointer);
        if (cell != _cellUnderPointer)
        {
            _cellUnderPointer = cell;
            if (cell != NoCell)
                CellEntered?.Invoke(Name, cell);
        }

        for (var button = 0; button < ButtonCount; button++)
            ReadButton(button, pointer, cell);
    }

    private void ReadButton(int button, Vector2 pointer, int cell)
    {
        var input = Engine.Current.Input;
        if (input.IsButtonDown(button))
        {
            _pressedAt[button] = cell == NoCell ? null : pointer;
            if (cell != NoCell)
                ButtonPressed?.Invoke(Name, cell, button);
        }

        if (!input.IsButtonUp(button) || cell == NoCell)
            return;

        ButtonReleased?.Invoke(Name, cell, button);

        // Dragging the map doesn't count as a click.
        if (_pressedAt[button] is { } start && !input.IsPressLost
            && Vector2.Distance(start, pointer) < Engine.Current.Ui.Events.DragThreshold)
        {
            Clicked?.Invoke(Name, cell, button);
        }
    }

    private int FindCellAt(Vector2 screenPoint)
    {
        if (Camera == null || Engine.Current.Ui.Events.IsCovered(screenPoint))
            return NoCell;

        var ray = Camera.ScreenPointToRay(screenPoint);
        var toGrid = Transform.WorldToLocal;
        var start = Vector3.Transform(ray.Origin, toGrid);
        var direction = Vector3.TransformNormal(ray.Direction, toGrid);
        var distance = -start.Z / direction.Z;
        if (distance is not (> 0 and < float.PositiveInfinity))
            return NoCell;

        var hit = start + direction * distance;
        return FindCell(new Vector2((hit.X + 0.5f) * _cols, (hit.Y + 0.5f) * _rows));
    }

    private int FindCell(Vector2 point)
    {
        // A cell's outline may extend into the neighboring squares, so these are checked, too.
        var (row, col) = ((int)MathF.Floor(point.Y), (int)MathF.Floor(point.X));
        for (var r = Math.Max(0, row - 1); r <= Math.Min(row + 1, _rows - 1); r++)
        {
            for (var c = Math.Max(0, col - 1); c <= Math.Min(col + 1, _cols - 1); c++)
            {
                if (_shape.Contains(r, c, point))
                    return r * _cols + c;
            }
        }

        return NoCell;
    }
}
