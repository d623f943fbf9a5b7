using System.Runtime.CompilerServices;

namespace GameEngine.SceneNS;

// Draws a strip on each side of an edge between two owners. If the border continues along the same cell, the end of the strip is
// mitered. Otherwise the strip ends on the adjacent edge.
internal sealed partial class TerritoryOverlay
{
    /// <summary>The height of a band in the borders' texture, in UV coordinates. Each shape of a strip has its own band.</summary>
    private const float BandHeight = 0.3125f;

    private readonly HexLayer _strips = new("HexBorderShow", 0.1f, "scene/GridScene/mat/hex_border_mat.assetbundle", 4, MeshBatch.QuadTriangles);

    /// <summary>The indices of the cells with borders.</summary>
    private readonly List<int> _borderedCells = [];

    /// <summary>The borders of each cell, with the same indices as <see cref="_cachedCells"/>.</summary>
    private CellBorders[] _borders = [];

    private void ClearBorders()
    {
        foreach (var index in _borderedCells)
            _borders[index] = default;
        _borderedCells.Clear();
    }

    private void FindBorders(int index, int col, byte owner)
    {
        var offsets = HexShape.GetNeighborOffsets(col);
        for (var edge = 0; edge < offsets.Length; edge++)
        {
            var neighbor = index + offsets[edge].x * CachedCols + offsets[edge].y;
            if (_cachedCells[neighbor].main_color_type == owner)
                continue;

            ref var borders = ref _borders[index];
            if (borders.Edges == 0)
            {
                borders.Color = owner;
                _borderedCells.Add(index);
            }

            borders.Edges |= (byte)(1 << edge);
            if (_borders[neighbor].HasEdge(HexShape.GetOppositeEdge(edge)))
                borders.RightHalves |= (byte)(1 << edge);
        }
    }

    /// <summary>Chooses the half of the texture for each strip. It depends on the ends of the strips on both sides of the edge.</summary>
    /// <param name="setsBoth">Whether to set both strips of an edge, not just the neighbor's.</param>
    private void ChooseTextureHalves(bool setsBoth)
    {
        foreach (var index in _borderedCells)
        {
            var offsets = HexShape.GetNeighborOffsets(GetCol(index));
            for (var edge = 0; edge < HexShape.SideCount; edge++)
            {
                ref var borders = ref _borders[index];
                var isMitered = borders.HasEdge(edge + 1);
                if (!borders.HasEdge(edge) || isMitered != borders.HasEdge(edge - 1))
                    continue;

                var offset = offsets[edge];
                ref var neighborBorders = ref _borders[index + offset.x * CachedCols + offset.y];
                if (neighborBorders.HasEdge(HexShape.GetOppositeEdge(edge)))
                    neighborBorders.SetHalf(HexShape.GetOppositeEdge(edge), isMitered);
                if (setsBoth)
                    borders.SetHalf(edge, !isMitered);
            }
        }
    }

    [MethodImpl(MethodImplOptions.AggressiveOptimization)]
    private void DrawBorders()
    {
        var batch = _strips.Batch!;
        batch.Clear();
        foreach (var index in _borderedCells)
        {
            var borders = _borders[index];
            var origin = HexShape.GetOrigin(GetRow(index), GetCol(index));
            var color = GetBorderColor(borders.Color);
            for (var edge = 0; edge < HexShape.SideCount; edge++)
            {
                if (color.W > 0 && borders.HasEdge(edge))
                    AddStrip(batch, origin, borders, edge, color);
            }
        }

        batch.Apply();
    }

    private static void AddStrip(MeshBatch batch, Vector2 origin, in CellBorders borders, int edge, in Vector4 color)
    {
        var (isFirstOpen, isSecondOpen) = (!borders.HasEdge(edge + 1), !borders.HasEdge(edge - 1));
        var half = borders.RightHalves >> edge & 1;
        var first = batch.Add();
        var vertices = batch.GetVertices(first);
        var uvs = batch.GetUvs(0, first);
        for (var end = 0; end < 2; end++)
        {
            var corner = HexShape.GetCorner(edge - end);

            // The end of the strip is on the line from this point through the corner.
            var guide = end == 0
                ? isFirstOpen ? HexShape.GetCorner(edge + 1) : HexShape.Center
                : isSecondOpen ? HexShape.GetCorner(edge - 2) : HexShape.Center;
            var outer = origin + corner * 1.5f - guide * 0.5f;
            var inner = origin + (corner + guide) * 0.5f;
            vertices[end] = new Vector3(outer.X, 0, outer.Y);
            vertices[end + 2] = new Vector3(inner.X, 0, inner.Y);

            var u = (half + end) * 0.5f;
            var v = (isFirstOpen, isSecondOpen) switch
            {
                (false, false) => 0,
                (true, false) => BandHeight,
                (true, true) => 2 * BandHeight,
                (false, true) => BandHeight * (2 - 2 * half),
            };
            uvs[end] = new Vector2(u, v);
            uvs[end + 2] = new Vector2(u, v + BandHeight);
        }

        batch.GetColors(first).Fill(color);
    }

    private Vector4 GetBorderColor(byte owner)
    {
        if (!IsEditor)
            return TerritoryColors.Borders.Get(owner, Opacity, ref _isErrorLogged);

        var color = GetEditorColor(owner).ToVector4() * 1.5f;
        color.W *= Opacity;
        return color;
    }

    private int GetRow(int index) => _cachedWindow.StartRow - 1 + index / CachedCols;

    private int GetCol(int index) => _cachedWindow.StartCol - 1 + index % CachedCols;

    /// <summary>A cell's strips, as a bit per edge: whether it has a strip, and whether that uses the right half of the texture.</summary>
    private struct CellBorders
    {
        public byte Color;
        public byte Edges;
        public byte RightHalves;

        public readonly bool HasEdge(int edge) => HexShape.HasEdge(Edges, edge);

        public void SetHalf(int edge, bool isRight) => RightHalves = (byte)(isRight ? RightHalves | 1 << edge : RightHalves & ~(1 << edge));
    }
}
