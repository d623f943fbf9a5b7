namespace GameEngine.SceneNS;

// Looks from the camera through the pointer to the grid, unless a screen lies between.
public sealed partial class CellGrid
{
    private const int ButtonCount = 3;

    /// <summary>Where each button was pressed on the grid.</summary>
    private readonly Vector2?[] _pressedAt = new Vector2?[ButtonCount];
    private int _cellUnderPointer = NoCell;

    /// <summary>Told the grid's name and the cell.</summary>
    public event Action<string, int>? CellEntered;

    /// <summary>Told the grid's name, the cell and the button: 0 left, 1 right, 2 middle.</summary>
    public event Action<string, int, int>? ButtonPressed;
    public event Action<string, int, int>? ButtonReleased;
    public event Action<string, int, int>? Clicked;

    public Camera? Camera { get; set; }

    void IStep.Step(in FrameTime time)
    {
        var place = Engine.Current.Input.PointerPosition;
        var cell = FindCellAt(place);
        if (cell != _cellUnderPointer)
        {
            _cellUnderPointer = cell;
            if (cell != NoCell)
                CellEntered?.Invoke(Name, cell);
        }

        for (var button = 0; button < ButtonCount; button++)
            ReadButton(button, place, cell);
    }

    private void ReadButton(int button, Vector2 place, int cell)
    {
        var input = Engine.Current.Input;
        if (input.IsButtonDown(button))
        {
            _pressedAt[button] = cell == NoCell ? null : place;
            if (cell != NoCell)
                ButtonPressed?.Invoke(Name, cell, button);
        }

        if (!input.IsButtonUp(button) || cell == NoCell)
            return;

        ButtonReleased?.Invoke(Name, cell, button);

        // Whoever drags the map does not click.
        if (_pressedAt[button] is { } start && !input.IsPressLost
            && Vector2.Distance(start, place) < Engine.Current.Ui.Events.DragThreshold)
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
        var way = Vector3.TransformNormal(ray.Direction, toGrid);
        var distance = -start.Z / way.Z;
        if (distance is not (> 0 and < float.PositiveInfinity))
            return NoCell;

        var hit = start + way * distance;
        return FindCell(new Vector2((hit.X + 0.5f) * _cols, (hit.Y + 0.5f) * _rows));
    }

    private int FindCell(Vector2 point)
    {
        // Outlines reach into the squares around their own.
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
