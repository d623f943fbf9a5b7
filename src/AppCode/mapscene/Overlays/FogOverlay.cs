using System.Runtime.CompilerServices;

namespace GameEngine.SceneNS;

/// <summary>Lies over the cells that the scripts name, with a soft strip outside of them. Its edge is where v is 1.</summary>
internal sealed class FogOverlay
{
    /// <summary>How far strips reach: the hexagon's own size by this.</summary>
    private const float mark_percent = 1.2f;

    private readonly HexLayer _fog = new(
        "HexFog", 0.17f, "scene/GridScene/mat/hex_mat_fog.assetbundle", HexShape.Sides, HexShape.Triangles, hasColors: false);
    private readonly HexLayer _edges = new(
        "HexFogBord", 0.17f, "scene/GridScene/mat/hex_mat_fog_bord.assetbundle", 4, PieceMesh.Quad, hasColors: false);

    private readonly HashSet<int> _fog_info_dic = [];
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
        if (hasFog ? _fog_info_dic.Add(cell) : _fog_info_dic.Remove(cell))
            _drawn = CellWindow.None;
    }

    /// <summary>Forgets the cells and what is drawn of them.</summary>
    public void Clear()
    {
        _fog_info_dic.Clear();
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
        for (var row = window.MinRow; row < window.MaxRow; row++)
        {
            for (var col = window.MinCol; col < window.MaxCol; col++)
            {
                if (HasFog(row, col))
                    AddCell(row, col);
            }
        }

        _fog.Pieces!.Apply();
        _edges.Pieces!.Apply();
    }

    private bool HasFog(int row, int col) => _fog_info_dic.Contains(GridSceneDefine.GetDataIDByRC(row, col));

    private void AddCell(int row, int col)
    {
        var steps = HexShape.Steps(col);
        var open = 0;
        for (var direction = 0; direction < steps.Length; direction++)
        {
            if (!HasFog(row + steps[direction].x, col + steps[direction].y))
                open |= 1 << HexShape.Sides - 1 - direction;
        }

        var uvs = _fog.Pieces!.Uvs(0, _fog.Pieces.AddHexagon(row, col, overlap: 0));
        for (var corner = 0; corner < uvs.Length; corner++)
            uvs[corner] = IsOpen(open, corner) || IsOpen(open, corner + 1) ? Vector2.One : Vector2.Zero;

        var origin = HexShape.OriginOf(row, col);
        for (var edge = 0; edge < HexShape.Sides; edge++)
        {
            if ((open >> edge & 1) != 0)
                AddStrip(origin, edge, IsOpen(open, edge - 1), IsOpen(open, edge + 1));
        }
    }

    private static bool IsOpen(int open, int edge) => (open >> (edge + HexShape.Sides) % HexShape.Sides & 1) != 0;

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

    private static Vector2 Lengthen(Vector2 from, Vector2 to) => from + (to - from) * mark_percent;
}
