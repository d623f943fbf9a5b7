using System.Runtime.CompilerServices;

namespace GameEngine.SceneNS;

/// <summary>
/// Lies over the cells that the scripts name, with a soft strip outside of them. It is thinner towards its edge, where v is 1.
/// </summary>
internal sealed class FogOverlay
{
    /// <summary>How far strips reach: the hexagon's own size by this.</summary>
    private const float StripReach = 1.2f;

    /// <summary>Cells around the window whose fog decides how thick its own is.</summary>
    private const int Rings = 2;

    /// <summary>How much thinner each open side of the three cells at a corner lets the fog be.</summary>
    private const float Thinning = 0.12f;

    private readonly HexLayer _fog = new(
        "HexFog", 0.17f, "scene/GridScene/mat/hex_mat_fog.assetbundle", HexShape.Sides, HexShape.Triangles, hasColors: false);
    private readonly HexLayer _edges = new(
        "HexFogBord", 0.17f, "scene/GridScene/mat/hex_mat_fog_bord.assetbundle", 4, PieceMesh.Quad, hasColors: false);

    private readonly HashSet<int> _fogCells = [];
    private readonly CellFlags _hasFog = new(Rings);
    private CellWindow _drawn = CellWindow.None;

    public bool IsShown
    {
        get => _fog.IsShown;
        set => _fog.IsShown = _edges.IsShown = value;
    }

    public void Create(SceneObject parent, Action onReady)
    {
        _fog.Create(parent, onReady);
        _edges.Create(parent, onReady);
    }

    public void Push(int row, int col, bool hasFog)
    {
        var cell = GridSceneDefine.GetDataIDByRC(row, col);
        if (hasFog ? _fogCells.Add(cell) : _fogCells.Remove(cell))
            _drawn = CellWindow.None;
    }

    /// <summary>Forgets the cells and what is drawn of them.</summary>
    public void Clear()
    {
        _fogCells.Clear();
        _fog.Clear();
        _edges.Clear();
        _drawn = CellWindow.None;
    }

    public void Destroy()
    {
        _fog.Destroy();
        _edges.Destroy();
        _drawn = CellWindow.None;
    }

    /// <summary>Draws a window if it or its cells have changed and the fog can be seen.</summary>
    [MethodImpl(MethodImplOptions.AggressiveOptimization)]
    public void Draw(in CellWindow window)
    {
        if (!_fog.IsReady || !_edges.IsReady || !IsShown || window == _drawn)
            return;

        _drawn = window;
        _fog.Clear();
        _edges.Clear();
        _hasFog.Read(window, _fogCells);
        for (var row = window.MinRow; row < window.MaxRow; row++)
        {
            var place = _hasFog.PlaceOf(row, window.MinCol);
            for (var col = window.MinCol; col < window.MaxCol; col++, place++)
            {
                if (_hasFog[place])
                    AddCell(place, row, col);
            }
        }

        _fog.Pieces!.Apply();
        _edges.Pieces!.Apply();
    }

    /// <param name="place">Among the cells that were looked at.</param>
    private void AddCell(int place, int row, int col)
    {
        var covered = _hasFog.Around(place, col);
        var (open, own) = (~covered, CountOpen(covered));
        var uvs = _fog.Pieces!.Uvs(0, _fog.Pieces.AddHexagon(row, col, overlap: 0));
        for (var corner = 0; corner < uvs.Length; corner++)
        {
            // Two neighbours meet at a corner: those over the edge that ends there, and over the next one.
            var next = (corner + 1) % HexShape.Sides;
            var isOpen = HexShape.Has(open, corner) || HexShape.Has(open, next);
            var openSides = isOpen ? 0 : own + OpenSidesOver(corner, place, col) + OpenSidesOver(next, place, col);
            uvs[corner] = new Vector2(0, isOpen ? 1 : Math.Min(openSides * Thinning, 1));
        }

        var origin = HexShape.OriginOf(row, col);
        for (var edge = 0; edge < HexShape.Sides; edge++)
        {
            if (HexShape.Has(open, edge))
                AddStrip(origin, edge, HexShape.Has(open, edge - 1), HexShape.Has(open, edge + 1));
        }
    }

    private int OpenSidesOver(int edge, int place, int col) =>
        CountOpen(_hasFog.Around(place + _hasFog.StepOver(edge, col), col + HexShape.Steps(col)[edge].y));

    /// <param name="covered">A bit for each edge over which fog lies.</param>
    private static int CountOpen(int covered) => HexShape.Sides - BitOperations.PopCount((uint)covered);

    /// <summary>Its corners go outwards where the next edge is open too; else they follow the line between the neighbours.</summary>
    private void AddStrip(Vector2 origin, int edge, bool isStartOpen, bool isEndOpen)
    {
        var (start, end) = (HexShape.Corner(edge - 1), HexShape.Corner(edge));
        var outerStart = Lengthen(isStartOpen ? HexShape.Center : HexShape.Corner(edge - 2), start);
        var outerEnd = Lengthen(isEndOpen ? HexShape.Center : HexShape.Corner(edge + 1), end);

        var pieces = _edges.Pieces!;
        var first = pieces.Add();
        ReadOnlySpan<Vector2> places = [start, end, outerStart, outerEnd];
        var vertices = pieces.Vertices(first);
        var uvs = pieces.Uvs(0, first);
        for (var i = 0; i < places.Length; i++)
        {
            vertices[i] = new Vector3(origin.X + places[i].X, 0, origin.Y + places[i].Y);
            uvs[i] = i < 2 ? Vector2.Zero : Vector2.One;
        }
    }

    private static Vector2 Lengthen(Vector2 from, Vector2 to) => from + (to - from) * StripReach;
}
