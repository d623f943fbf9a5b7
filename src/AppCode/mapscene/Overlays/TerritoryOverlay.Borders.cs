using System.Runtime.CompilerServices;

namespace GameEngine.SceneNS;

// Draws a strip on each side of an edge between two owners. If the border continues along the same cell, the end of the strip is
// mitered. Otherwise the strip ends on the adjacent edge.
internal sealed partial class TerritoryOverlay
{
    /// <summary>The height of a band in the borders' texture, in UV coordinates. Each shape of a strip has its own band.</summary>
    private const float TextureBandHeight = 0.3125f;

    private readonly HexLayer _borderLayer = new(
        "HexBorderShow", 0.1f, "scene/GridScene/mat/hex_border_mat.assetbundle", 4, MeshBatch.QuadTriangles);

    /// <summary>Indices in <see cref="_cachedCells"/>.</summary>
    private readonly List<int> _borderedCellIndices = [];

    /// <summary>The borders of each cell, with the same indices as <see cref="_cachedCells"/>.</summary>
    private CellBorders[] _cellBorders = [];

    private void ClearBorders()
    {
        foreach (var index in _borderedCellIndices)
            _cellBorders[index] = default;
        _borderedCellIndices.Clear();
    }

    private void AddBorders(int index, int col, byte owner)
    {
        var offsets = HexShape.GetNeighborOffsets(col);
        for (var edge = 0; edge < offsets.Length; edge++)
        {
            var neighbor = index + offsets[edge].x * CachedColumnCount + offsets[edge].y;
            if (_cachedCells[neighbor].main_color_type == owner)
                continue;

            ref var borders = ref _cellBorders[index];
            if (borders.EdgeMask == 0)
            {
                borders.Owner = owner;
                _borderedCellIndices.Add(index);
            }

            borders.EdgeMask |= (byte)(1 << edge);
            if (_cellBorders[neighbor].HasEdge(HexShape.GetOppositeEdge(edge)))
                borders.RightHalfMask |= (byte)(1 << edge);
        }
    }

    /// <summary>Chooses the half of the texture for each strip. It depends on the ends of the strips on both sides of the edge.</summary>
    /// <param name="setBothStrips">Whether to set both strips of an edge, not just the neighbor's.</param>
    private void ChooseTextureHalves(bool setBothStrips)
    {
        foreach (var index in _borderedCellIndices)
        {
            var offsets = HexShape.GetNeighborOffsets(GetCol(index));
            for (var edge = 0; edge < HexShape.SideCount; edge++)
            {
                ref var borders = ref _cellBorders[index];
                var isMitered = borders.HasEdge(edge + 1);
                if (!borders.HasEdge(edge) || isMitered != borders.HasEdge(edge - 1))
                    continue;

                var offset = offsets[edge];
                ref var neighborBorders = ref _cellBorders[index + offset.x * CachedColumnCount + offset.y];
                if (neighborBorders.HasEdge(HexShape.GetOppositeEdge(edge)))
                    neighborBorders.SetTextureHalf(HexShape.GetOppositeEdge(edge), isMitered);
                if (setBothStrips)
                    borders.SetTextureHalf(edge, !isMitered);
            }
        }
    }

    [MethodImpl(MethodImplOptions.AggressiveOptimization)]
    private void DrawBorders()
    {
        var batch = _borderLayer.Batch!;
        batch.Clear();
        foreach (var index in _borderedCellIndices)
        {
            var borders = _cellBorders[index];
            var origin = HexShape.GetOrigin(GetRow(index), GetCol(index));
            var color = GetBorderColor(borders.Owner);
            for (var edge = 0; edge < HexShape.SideCount; edge++)
            {
                if (color.W > 0 && borders.HasEdge(edge))
                    AddStrip(batch, origin, borders, edge, color);
            }
        }

        batch.UpdateMesh();
    }

    private static void AddStrip(MeshBatch batch, Vector2 origin, in CellBorders borders, int edge, in Vector4 color)
    {
        var (isFirstOpen, isSecondOpen) = (!borders.HasEdge(edge + 1), !borders.HasEdge(edge - 1));
        var half = borders.RightHalfMask >> edge & 1;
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
                (true, false) => TextureBandHeight,
                (true, true) => 2 * TextureBandHeight,
                (false, true) => TextureBandHeight * (2 - 2 * half),
            };
            uvs[end] = new Vector2(u, v);
            uvs[end + 2] = new Vector2(u, v + TextureBandHeight);
        }

        batch.GetColors(first).Fill(color);
    }

    private Vector4 GetBorderColor(byte owner)
    {
        if (!IsEditorMode)
            return TerritoryPalette.Borders.Get(owner, Opacity, ref _isErrorLogged);

        var color = GetEditorColor(owner).ToVector4() * 1.5f;
        color.W *= Opacity;
        return color;
    }

    private int GetRow(int index) => _cachedWindow.StartRow - 1 + index / CachedColumnCount;

    private int GetCol(int index) => _cachedWindow.StartCol - 1 + index % CachedColumnCount;

    /// <summary>A cell's strips, as a bit per edge: whether it has a strip, and whether that uses the right half of the texture.</summary>
    private struct CellBorders
    {
        public byte Owner;
        public byte EdgeMask;
        public byte RightHalfMask;

        public readonly bool HasEdge(int edge) => HexShape.HasEdge(EdgeMask, edge);

        public void SetTextureHalf(int edge, bool isRight) =>
            RightHalfMask = (byte)(isRight ? RightHalfMask | 1 << edge : RightHalfMask & ~(1 << edge));
    }
}
