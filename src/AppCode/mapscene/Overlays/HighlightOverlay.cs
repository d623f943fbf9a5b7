namespace GameEngine.SceneNS;

/// <summary>Highlights a group of cells with outlines and, optionally, fills. The group pulsates around its center.</summary>
internal sealed class HighlightOverlay(string name)
{
    /// <summary>The layer's height above its parent until the first group is drawn, in world units.</summary>
    private const float InitialHeight = 0.15f;
    private const float LayerHeight = 0.11f;

    private const float HeightAboveLayer = 0.01f;

    private readonly HexLayer _layer = new(name, InitialHeight, "scene/GridScene/mat/hex_mat_hl.assetbundle", 4, MeshBatch.QuadTriangles);
    private readonly List<Vector2i> _cells = [];
    private readonly HashSet<Vector2i> _cellSet = [];
    private Vector3 _groupCenter;
    private bool _hasFills;
    private bool _needsRedraw;

    /// <summary>The group's maximum growth while it pulsates, as a fraction of its size.</summary>
    private float _pulseAmplitude;

    /// <summary>The color of the next group's fills.</summary>
    public Color FillColor { get; set; }

    /// <summary>The color of the next group's outlines.</summary>
    public Color EdgeColor { get; set; }

    public void Create(SceneObject parent) => _layer.Create(parent, static () => { });

    /// <param name="fillCells">Whether to fill the cells as well as outline them.</param>
    public void Show(int row, int col, ReadOnlySpan<Vector2i> cells, bool fillCells)
    {
        ArgumentOutOfRangeException.ThrowIfGreaterThan(cells.Length, CellWindow.MaxCells);
        _groupCenter = HexCoordinates.RCToWorld(row, col);
        _cells.Clear();
        _cells.AddRange(cells);
        _cellSet.Clear();
        foreach (var cell in cells)
            _cellSet.Add(cell);

        _hasFills = fillCells;
        _pulseAmplitude = Math.Max(0.01f, 0.1f - 0.01f * cells.Length);
        _needsRedraw = true;
        _layer.IsShown = true;
    }

    public void Hide()
    {
        _needsRedraw = false;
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

        if (_needsRedraw)
            Draw();
        var scale = 1 + _pulseAmplitude * (1 - MathF.Abs(time % 2 - 1));
        _layer.Transform!.LocalScale = new Vector3(scale, 1, scale);
    }

    private void Draw()
    {
        _needsRedraw = false;
        _layer.Transform!.LocalPosition = new Vector3(_groupCenter.X, LayerHeight, _groupCenter.Z);
        var batch = _layer.Batch!;
        batch.Clear();
        if (_hasFills)
        {
            foreach (var cell in _cells)
                batch.AddCell(GetOrigin(cell), HeightAboveLayer - _groupCenter.Y, FillColor.ToVector4());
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

            batch.AddOutline(GetOrigin(cell), HeightAboveLayer - _groupCenter.Y, edges, EdgeColor.ToVector4());
        }

        batch.UpdateMesh();
    }

    private Vector2 GetOrigin(Vector2i cell) => HexShape.GetOrigin(cell.x, cell.y) - new Vector2(_groupCenter.X, _groupCenter.Z);
}
