using System.Runtime.CompilerServices;

namespace GameEngine.SceneNS;

/// <summary>
/// Draws fog over the cells that the scripts choose, and soft strips around them. The shaders thin out the fog as the texture
/// coordinate v approaches 1.
/// </summary>
internal sealed class FogOverlay
{
    /// <summary>The lines to the hexagon's corners are lengthened by this factor to get the strips' outer corners.</summary>
    private const float StripOuterScale = 1.2f;

    /// <summary>The width of the area around the visible cells that affects the density of their fog, in cells.</summary>
    private const int LookupMargin = 2;

    /// <summary>
    /// An edge is open if there is no fog on its other side. Three cells meet at each corner, and the fog there gets thinner by this fraction
    /// for every open edge of these cells.
    /// </summary>
    private const float FadePerOpenEdge = 0.12f;

    private readonly HexLayer _fogLayer = new(
        "HexFog", 0.17f, "scene/GridScene/mat/hex_mat_fog.assetbundle", HexShape.SideCount, HexShape.Triangles, hasColors: false);
    private readonly HexLayer _edgeLayer = new(
        "HexFogBord", 0.17f, "scene/GridScene/mat/hex_mat_fog_bord.assetbundle", 4, MeshBatch.QuadTriangles, hasColors: false);

    private readonly HashSet<int> _fogCells = [];
    private readonly CellLookup _fogLookup = new(LookupMargin);
    private CellWindow _drawnCells = CellWindow.None;

    public bool IsShown
    {
        get => _fogLayer.IsShown;
        set => _fogLayer.IsShown = _edgeLayer.IsShown = value;
    }

    public void Create(SceneObject parent, Action onReady)
    {
        _fogLayer.Create(parent, onReady);
        _edgeLayer.Create(parent, onReady);
    }

    public void SetFog(int row, int col, bool hasFog)
    {
        var cell = GridSceneDefine.GetDataIDByRC(row, col);
        if (hasFog ? _fogCells.Add(cell) : _fogCells.Remove(cell))
            _drawnCells = CellWindow.None;
    }

    public void Clear()
    {
        _fogCells.Clear();
        _fogLayer.Clear();
        _edgeLayer.Clear();
        _drawnCells = CellWindow.None;
    }

    public void Destroy()
    {
        _fogLayer.Destroy();
        _edgeLayer.Destroy();
        _drawnCells = CellWindow.None;
    }

    /// <summary>Draws the fog in a window of cells, unless it is hidden, still loading or up to date.</summary>
    [MethodImpl(MethodImplOptions.AggressiveOptimization)]
    public void Draw(in CellWindow window)
    {
        if (!_fogLayer.IsReady || !_edgeLayer.IsReady || !IsShown || window == _drawnCells)
            return;

        _drawnCells = window;
        _fogLayer.Clear();
        _edgeLayer.Clear();
        _fogLookup.Rebuild(window, _fogCells);
        for (var row = window.StartRow; row < window.EndRow; row++)
        {
            var index = _fogLookup.IndexOf(row, window.StartCol);
            for (var col = window.StartCol; col < window.EndCol; col++, index++)
            {
                if (_fogLookup[index])
                    AddCell(index, row, col);
            }
        }

        _fogLayer.Batch!.UpdateMesh();
        _edgeLayer.Batch!.UpdateMesh();
    }

    private void AddCell(int lookupIndex, int row, int col)
    {
        var covered = _fogLookup.GetNeighborMask(lookupIndex, col);
        var (open, ownOpenEdges) = (~covered, CountOpenEdges(covered));
        var uvs = _fogLayer.Batch!.GetUvs(0, _fogLayer.Batch.AddHexagon(row, col, overlap: 0));
        for (var corner = 0; corner < uvs.Length; corner++)
        {
            // Edges n and n + 1 meet at corner n.
            var next = (corner + 1) % HexShape.SideCount;
            var isOpen = HexShape.HasEdge(open, corner) || HexShape.HasEdge(open, next);
            var openEdges = isOpen
                ? 0
                : ownOpenEdges + CountNeighborOpenEdges(corner, lookupIndex, col) + CountNeighborOpenEdges(next, lookupIndex, col);
            uvs[corner] = new Vector2(0, isOpen ? 1 : Math.Min(openEdges * FadePerOpenEdge, 1));
        }

        var origin = HexShape.GetOrigin(row, col);
        for (var edge = 0; edge < HexShape.SideCount; edge++)
        {
            if (HexShape.HasEdge(open, edge))
                AddStrip(origin, edge, HexShape.HasEdge(open, edge - 1), HexShape.HasEdge(open, edge + 1));
        }
    }

    private int CountNeighborOpenEdges(int edge, int lookupIndex, int col) =>
        CountOpenEdges(_fogLookup.GetNeighborMask(
            lookupIndex + _fogLookup.GetNeighborIndexOffset(edge, col), col + HexShape.GetNeighborOffsets(col)[edge].y));

    /// <param name="coveredEdgeMask">A bit for each edge with fog on the other side.</param>
    private static int CountOpenEdges(int coveredEdgeMask) => HexShape.SideCount - BitOperations.PopCount((uint)coveredEdgeMask);

    /// <summary>
    /// Adds the strip along an edge. An outer corner points away from the cell's center if the adjacent edge has a strip, too. Otherwise,
    /// it lies on the extended line of the adjacent edge.
    /// </summary>
    private void AddStrip(Vector2 origin, int edge, bool isStartOpen, bool isEndOpen)
    {
        var (start, end) = (HexShape.GetCorner(edge - 1), HexShape.GetCorner(edge));
        var outerStart = Lengthen(isStartOpen ? HexShape.Center : HexShape.GetCorner(edge - 2), start);
        var outerEnd = Lengthen(isEndOpen ? HexShape.Center : HexShape.GetCorner(edge + 1), end);

        var batch = _edgeLayer.Batch!;
        var first = batch.Add();
        ReadOnlySpan<Vector2> positions = [start, end, outerStart, outerEnd];
        var vertices = batch.GetVertices(first);
        var uvs = batch.GetUvs(0, first);
        for (var i = 0; i < positions.Length; i++)
        {
            vertices[i] = new Vector3(origin.X + positions[i].X, 0, origin.Y + positions[i].Y);
            uvs[i] = i < 2 ? Vector2.Zero : Vector2.One;
        }
    }

    private static Vector2 Lengthen(Vector2 from, Vector2 to) => from + (to - from) * StripOuterScale;
}
