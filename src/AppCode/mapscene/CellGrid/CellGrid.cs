namespace GameEngine.SceneNS;

/// <summary>
/// A flat grid of colored cells that reports pointer events. It extends from -0.5 to 0.5 on its object's x and y axes, so the object's
/// scale is the grid's size. Cells are numbered row by row.
/// </summary>
public sealed class CellGrid : Component, IStep, ILateStep
{
    private const int NoCell = -1;
    private const int MouseButtonCount = 3;

    private CellShape _cellShape = new(GridTopology.Square);
    private int _rowCount;
    private int _columnCount;

    /// <summary>The colors by cell index. Only the outline of a transparent cell is visible.</summary>
    private Color[] _cellColors = [];

    private readonly Mesh _mesh = new();
    private MeshBatch? _batch;
    private bool _isMeshStale;

    /// <summary>Where each button was last pressed on the grid; null if it was last pressed elsewhere.</summary>
    private readonly Vector2?[] _pressPositions = new Vector2?[MouseButtonCount];

    private int _cellUnderPointer = NoCell;

    /// <summary>Arguments: the grid's name and the cell's index.</summary>
    public event Action<string, int>? CellEntered;

    /// <summary>Arguments: the grid's name, the cell's index and the button (0 left, 1 right, 2 middle).</summary>
    public event Action<string, int, int>? CellPressed;

    /// <inheritdoc cref="CellPressed"/>
    public event Action<string, int, int>? CellReleased;

    /// <inheritdoc cref="CellPressed"/>
    public event Action<string, int, int>? CellClicked;

    public Camera? Camera { get; set; }

    public void SetTopology(GridTopology topology)
    {
        _cellShape = new CellShape(topology);
        _batch = null;
        _isMeshStale = true;
    }

    /// <summary>Sets the grid's size and clears all colors, because the cells' indices change.</summary>
    public void SetSize(int rowCount, int columnCount)
    {
        (_rowCount, _columnCount) = (rowCount, columnCount);
        _cellColors = new Color[rowCount * columnCount];
        _isMeshStale = true;
    }

    /// <summary>Returns the index of a cell. Rows and columns are clamped to the grid.</summary>
    public int GetCellIndex(int row, int col) =>
        Math.Max(0, Math.Min(row, _rowCount - 1)) * _columnCount + Math.Max(0, Math.Min(col, _columnCount - 1));

    public GridRCInfo GetCell(int index) => new(index / _columnCount, index % _columnCount);

    public void SetCellColor(int index, Color color)
    {
        if ((uint)index >= (uint)_cellColors.Length)
            return;

        _cellColors[index] = color;
        _isMeshStale = true;
    }

    public void ClearCellColors()
    {
        Array.Clear(_cellColors);
        _isMeshStale = true;
    }

    void ILateStep.LateStep(in FrameTime time)
    {
        if (!_isMeshStale)
            return;

        _isMeshStale = false;
        _batch ??= new MeshBatch(_mesh, _cellShape.CornerCount + 1, CreateFanTriangles(_cellShape.CornerCount));
        _batch.Clear();
        for (var index = 0; index < _cellColors.Length; index++)
            AddCell(_batch, GetCell(index), _cellColors[index]);
        _batch.UpdateMesh();
    }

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

        for (var button = 0; button < MouseButtonCount; button++)
            HandleMouseButton(button, pointer, cell);
    }

    protected override void OnCreated() => GetComponent<MeshRenderer>()!.Mesh = _mesh;

    protected override void OnDestroyed() => _mesh.DestroyNow();

    private static int[] CreateFanTriangles(int cornerCount) =>
        [.. Enumerable.Range(0, cornerCount).SelectMany(corner => new[] { cornerCount, corner, (corner + 1) % cornerCount })];

    /// <summary>Adds a cell. Its texture coordinates are 0 at the edge and 1 in the center, so that the shader can draw the grid's lines.</summary>
    private void AddCell(MeshBatch batch, GridRCInfo cell, Color color)
    {
        var first = batch.Add();
        var vertices = batch.GetVertices(first);
        var center = Vector3.Zero;
        for (var corner = 0; corner < _cellShape.CornerCount; corner++)
        {
            var position = _cellShape.GetCorner(cell.row, cell.col, corner) / new Vector2(_columnCount, _rowCount) - new Vector2(0.5f);
            vertices[corner] = new Vector3(position, 0);
            center += vertices[corner] / _cellShape.CornerCount;
        }

        vertices[^1] = center;
        var uvs = batch.GetUvs(0, first);
        uvs.Clear();
        uvs[^1] = Vector2.One;
        batch.GetColors(first).Fill(color.ToVector4());
    }

    private void HandleMouseButton(int button, Vector2 pointer, int cell)
    {
        var input = Engine.Current.Input;
        if (input.WasButtonPressed(button))
        {
            _pressPositions[button] = cell == NoCell ? null : pointer;
            if (cell != NoCell)
                CellPressed?.Invoke(Name, cell, button);
        }

        if (!input.WasButtonReleased(button) || cell == NoCell)
            return;

        CellReleased?.Invoke(Name, cell, button);

        // Dragging the map doesn't count as a click.
        if (_pressPositions[button] is { } start && !input.IsPressCanceled
            && Vector2.Distance(start, pointer) < Engine.Current.UI.Events.DragThreshold)
        {
            CellClicked?.Invoke(Name, cell, button);
        }
    }

    private int FindCellAt(Vector2 screenPoint)
    {
        if (Camera == null || Engine.Current.UI.Events.IsOverUI(screenPoint))
            return NoCell;

        var ray = Camera.ScreenPointToRay(screenPoint);
        var toGrid = Transform.WorldToLocal;
        var start = Vector3.Transform(ray.Origin, toGrid);
        var direction = Vector3.TransformNormal(ray.Direction, toGrid);
        var distance = -start.Z / direction.Z;
        if (distance is not (> 0 and < float.PositiveInfinity))
            return NoCell;

        var hit = start + direction * distance;
        return FindCell(new Vector2((hit.X + 0.5f) * _columnCount, (hit.Y + 0.5f) * _rowCount));
    }

    private int FindCell(Vector2 gridPoint)
    {
        // Irregular and hexagonal cells extend beyond their own square, so the cells of the neighboring squares are checked, too.
        var (row, col) = ((int)MathF.Floor(gridPoint.Y), (int)MathF.Floor(gridPoint.X));
        for (var r = Math.Max(0, row - 1); r <= Math.Min(row + 1, _rowCount - 1); r++)
        {
            for (var c = Math.Max(0, col - 1); c <= Math.Min(col + 1, _columnCount - 1); c++)
            {
                if (_cellShape.Contains(r, c, gridPoint))
                    return r * _columnCount + c;
            }
        }

        return NoCell;
    }
}
