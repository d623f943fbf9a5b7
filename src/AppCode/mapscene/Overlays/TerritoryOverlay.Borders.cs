using System.Runtime.CompilerServices;

namespace GameEngine.SceneNS;

// A strip lies on each edge between two owners, on both sides of it. Where the border goes on along the cell its ends are
// mitred; where it turns away they stop on the next edge.
internal sealed partial class TerritoryOverlay
{
    /// <summary>The height of a band of the borders' texture, which has one for each shape.</summary>
    private const float BandHeight = 0.3125f;

    private readonly HexLayer _strips = new("HexBorderShow", 0.1f, "scene/GridScene/mat/hex_border_mat.assetbundle", 4, PieceMesh.Quad);

    /// <summary>The places of the cells with borders, in the order in which they were found.</summary>
    private readonly List<int> _borderedCells = [];

    /// <summary>By the places of <see cref="_seen"/>.</summary>
    private CellBorders[] _borders = [];

    private void ClearBorders()
    {
        foreach (var place in _borderedCells)
            _borders[place] = default;
        _borderedCells.Clear();
    }

    private void FindBorders(int place, int col, byte owner)
    {
        var steps = HexShape.Steps(col);
        for (var edge = 0; edge < steps.Length; edge++)
        {
            var near = place + steps[edge].x * SeenCols + steps[edge].y;
            if (_seen[near].main_color_type == owner)
                continue;

            ref var borders = ref _borders[place];
            if (borders.Edges == 0)
            {
                borders.Color = owner;
                _borderedCells.Add(place);
            }

            borders.Edges |= (byte)(1 << edge);
            if (_borders[near].Has(HexShape.Opposite(edge)))
                borders.Sides |= (byte)(1 << edge);
        }
    }

    /// <summary>Finds the side of the texture that each strip shows, which its own ends and those beyond the edge decide.</summary>
    /// <param name="setsBoth">Whether both strips of an edge get a side of their own.</param>
    private void ShapeBorders(bool setsBoth)
    {
        foreach (var place in _borderedCells)
        {
            var steps = HexShape.Steps(ColOf(place));
            for (var edge = 0; edge < HexShape.Sides; edge++)
            {
                ref var borders = ref _borders[place];
                var isMitred = borders.Has(edge + 1);
                if (!borders.Has(edge) || isMitred != borders.Has(edge - 1))
                    continue;

                var step = steps[edge];
                ref var beyond = ref _borders[place + step.x * SeenCols + step.y];
                if (beyond.Has(HexShape.Opposite(edge)))
                    beyond.SetSide(HexShape.Opposite(edge), isMitred);
                if (setsBoth)
                    borders.SetSide(edge, !isMitred);
            }
        }
    }

    [MethodImpl(MethodImplOptions.AggressiveOptimization)]
    private void DrawBorders()
    {
        var pieces = _strips.Pieces!;
        pieces.Clear();
        foreach (var place in _borderedCells)
        {
            var borders = _borders[place];
            var origin = HexShape.OriginOf(RowOf(place), ColOf(place));
            var color = BorderColor(borders.Color);
            for (var edge = 0; edge < HexShape.Sides; edge++)
            {
                if (color.W > 0 && borders.Has(edge))
                    AddStrip(pieces, origin, borders, edge, color);
            }
        }

        pieces.Apply();
    }

    private static void AddStrip(PieceMesh pieces, Vector2 origin, in CellBorders borders, int edge, in Vector4 color)
    {
        var (isFirstOpen, isSecondOpen) = (!borders.Has(edge + 1), !borders.Has(edge - 1));
        var side = borders.Sides >> edge & 1;
        var first = pieces.Add();
        var vertices = pieces.Vertices(first);
        var uvs = pieces.Uvs(0, first);
        for (var end = 0; end < 2; end++)
        {
            var corner = HexShape.Corner(edge - end);
            var guide = end == 0
                ? isFirstOpen ? HexShape.Corner(edge + 1) : HexShape.Center
                : isSecondOpen ? HexShape.Corner(edge - 2) : HexShape.Center;
            var outer = origin + corner * 1.5f - guide * 0.5f;
            var inner = origin + (corner + guide) * 0.5f;
            vertices[end] = new Vector3(outer.X, 0, outer.Y);
            vertices[end + 2] = new Vector3(inner.X, 0, inner.Y);

            var u = (side + end) * 0.5f;
            var v = (isFirstOpen, isSecondOpen) switch
            {
                (false, false) => 0,
                (true, false) => BandHeight,
                (true, true) => 2 * BandHeight,
                (false, true) => BandHeight * (2 - 2 * side),
            };
            uvs[end] = new Vector2(u, v);
            uvs[end + 2] = new Vector2(u, v + BandHeight);
        }

        pieces.Colors(first).Fill(color);
    }

    private Vector4 BorderColor(byte owner)
    {
        if (!IsEditor)
            return TerritoryColors.Borders.Get(owner, FixValue, ref _isFaultTold);

        var color = EditorColor(owner).ToVector4() * 1.5f;
        color.W *= FixValue;
        return color;
    }

    private int RowOf(int place) => _seenWindow.MinRow - 1 + place / SeenCols;

    private int ColOf(int place) => _seenWindow.MinCol - 1 + place % SeenCols;

    /// <summary>The strips of a cell: a bit for each edge that has one, and for each that shows the texture's right side.</summary>
    private struct CellBorders
    {
        public byte Color;
        public byte Edges;
        public byte Sides;

        public readonly bool Has(int edge) => HexShape.Has(Edges, edge);

        public void SetSide(int edge, bool isRight) => Sides = (byte)(isRight ? Sides | 1 << edge : Sides & ~(1 << edge));
    }
}
