namespace GameEngine.SceneNS;

/// <summary>Highlights a group of cells with outlines and, optionally, fills. The group pulsates around its center.</summary>
internal sealed class HighlightOverlay(string name)
{
    /// <summary>The layer's height above the other overlays' root until the first group is drawn, in world units.</summary>
    private const float InitialHeight = 0.15f;
    private const float Height = 0.11f;

    /// <summary>The height of the shapes above the layer.</summary>
    private const float ShapeHeight = 0.01f;

    private readonly HexLayer _layer = new(name, InitialHeight, "scene/GridScene/mat/hex_mat_hl.assetbundle", 4, MeshBatch.QuadTriangles);
    private readonly List<Vector2i> _cells = [];
    private readonly HashSet<Vector2i> _cellSet = [];
    private Vector3 _center;
    private bool _hasFills;
    private bool _isDirty;

    /// <summary>The group's maximum growth while it pulsates, as a fraction of its size.</summary>
    private float _maxGrowth;

    /// <summary>The color of the next group's fills.</summary>
    public Color FillColor { get; set; }

    /// <summary>The color of the next group's outlines.</summary>
    public Color EdgeColor { get; set; }

    public void Create(SceneObject parent) => _layer.Create(parent, static () => { });

    /// <param name="hasFills">Whether to fill the cells as well as outline them.</param>
    public void Show(int row, int col, ReadOnlySpan<Vector2i> cells, bool hasFills)
    {
        ArgumentOutOfRangeException.ThrowIfGreaterThan(cells.Length, CellWindow.MaxCells);
        _center = HexCoordinates.RCToWorld(row, col);
        _cells.Clear();
        _cells.AddRange(cells);
        _cellSet.Clear();
        foreach (var cell in cells)
            _cellSet.Add(cell);

        _hasFills = hasFills;
        _maxGrowth = Math.Max(0.01f, 0.1f - 0.01f * cells.Length);
        _isDirty = true;
        _layer.IsShown = true;
    }

    public void Hide()
    {
        _isDirty = false;
        _layer.IsShown = false;

        // Cleared, because the old group would otherwise reappear briefly before the next one is drawn.
        _layer.Clear();
    }

    public void Clear()
    {
        _cells.Clear();
        _cellSet.Clear();
        _layer.Clear();
    }

    public void Destroy() => _layer.Destroy();

    /// <param name="time">Game time in seconds. The group pulsates with a period of two seconds.</param>
    public void Step(float time)
    {
        if (!_layer.IsShown || !_layer.IsReady)
            return;

        if (_isDirty)
            Draw();
        var scale = 1 + _maxGrowth * (1 - MathF.Abs(time % 2 - 1));
        _layer.Transform!.LocalScale = new Vector3(scale, 1, scale);
    }

    private void Draw()
    {
        _isDirty = false;
        _layer.Transform!.LocalPosition = new Vector3(_center.X, Height, _center.Z);
        var batch = _layer.Batch!;
        batch.Clear();
        if (_hasFills)
        {
            foreach (var cell in _cells)
                batch.AddCell(GetOrigin(cell), ShapeHeight - _center.Y, FillColor.ToVector4());
        }

        foreach (var cell in _cells)
        {
            var offsets = HexShape.GetNeighborOffsets(cell.y);
            var edges = 0;
            for (var edge = 0; edge < offsets.Length; edge++)
            {
                if (!_cellSet.Contains(new Vector2i(cell.x + offsets[edge].x, cell.y + offsets[edge].y)))
                    edges |= 1 << edge;
            }

            batch.AddOutline(GetOrigin(cell), ShapeHeight - _center.Y, edges, EdgeColor.ToVector4());
        }

        batch.Apply();
    }

    private Vector2 GetOrigin(Vector2i cell) => HexShape.GetOrigin(cell.x, cell.y) - new Vector2(_center.X, _center.Z);
}
