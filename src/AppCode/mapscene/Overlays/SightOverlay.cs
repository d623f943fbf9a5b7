using System.Runtime.CompilerServices;

namespace GameEngine.SceneNS;

/// <summary>
/// Covers the cells that the player can't see. Three cells meet at each corner. If only one of them is visible, or only one is
/// covered, the corner's texture coordinates point to the center of that cell. The shader needs this to cut the corner, as for
/// borders.
/// </summary>
/// <param name="territory">
/// Provides the owners of cells. Where the land of two owners meets, their borders are rounded separately, so the mask extends into
/// the gap between them.
/// </param>
internal sealed class SightOverlay(TerritoryOverlay territory)
{
    /// <summary>How far hexagons overlap to hide the gaps between them, in world units.</summary>
    private const float HexagonOverlap = 0.0005f;

    // The mask's opacity.
    private const float CustomAlpha = 0.05f;        // while the scripts choose the visible cells
    private const float DefaultAlpha = 0.1f;

    private readonly HexLayer _layer = new(
        "HexSight", 0.16f, "scene/GridScene/mat/hex_mat_sight.assetbundle", HexShape.SideCount, HexShape.Triangles,
        hasColors: false) { IsShown = true };

    private readonly HashSet<int> _seenCells = [];

    /// <summary>Cells that the scripts show as visible instead of those that the player sees.</summary>
    private readonly HashSet<int> _customSeenCells = [];

    private readonly CellLookup _seenLookup = new(margin: 1);
    private bool _usesCustomSight;
    private CellWindow _drawnCells = CellWindow.None;

    public bool IsShown
    {
        get => _layer.IsShown;
        set => _layer.IsShown = value;
    }

    public void Create(SceneObject parent, Action onReady) => _layer.Create(parent, onReady);

    public void SetSeen(int row, int col, bool isSeen)
    {
        var cell = GridSceneDefine.GetDataIDByRC(row, col);
        if ((isSeen ? _seenCells.Add(cell) : _seenCells.Remove(cell)) && !_usesCustomSight)
            _drawnCells = CellWindow.None;
    }

    /// <summary>Makes the next call of <see cref="TryDraw"/> redraw the mask. Call this when the owner of a cell has changed.</summary>
    public void Invalidate() => _drawnCells = CellWindow.None;

    public void SetCustomSight(ReadOnlySpan<Vector2i> cells)
    {
        _customSeenCells.Clear();
        foreach (var cell in cells)
            _customSeenCells.Add(GridSceneDefine.GetDataIDByRC(cell.x, cell.y));
        UseCustomCells(true, CustomAlpha);
    }

    public void ClearCustomSight()
    {
        _customSeenCells.Clear();
        UseCustomCells(false, DefaultAlpha);
    }

    public void Clear()
    {
        _seenCells.Clear();
        _customSeenCells.Clear();
        _layer.Clear();
        _drawnCells = CellWindow.None;
    }

    public void Destroy()
    {
        _layer.Destroy();
        _drawnCells = CellWindow.None;
    }

    /// <summary>Covers a window of cells, if the mask is visible and outdated. Returns false if the material isn't loaded yet.</summary>
    [MethodImpl(MethodImplOptions.AggressiveOptimization)]
    public bool TryDraw(in CellWindow window)
    {
        if (!_layer.IsReady)
            return false;
        if (!_layer.IsShown || window == _drawnCells)
            return true;

        _drawnCells = window;
        var batch = _layer.Batch!;
        batch.Clear();
        _seenLookup.Rebuild(window, _usesCustomSight ? _customSeenCells : _seenCells);
        for (var row = window.StartRow; row < window.EndRow; row++)
        {
            var index = _seenLookup.IndexOf(row, window.StartCol);
            for (var col = window.StartCol; col < window.EndCol; col++, index++)
            {
                if (!_seenLookup[index])
                    SetCornerUvs(index, row, col, batch.GetUvs(0, batch.AddHexagon(row, col, HexagonOverlap)));
            }
        }

        batch.UpdateMesh();
        return true;
    }

    [MethodImpl(MethodImplOptions.AggressiveOptimization)]
    private void SetCornerUvs(int lookupIndex, int row, int col, Span<Vector2> cuts)
    {
        // Shortcut: most covered cells only have covered neighbors and therefore no cut corners.
        var seen = _seenLookup.GetNeighborMask(lookupIndex, col);
        if (seen == 0)
        {
            cuts.Clear();
            return;
        }

        for (var corner = 0; corner < cuts.Length; corner++)
        {
            // Edges n and n + 1 meet at corner n.
            cuts[corner] = (HexShape.HasEdge(seen, corner), HexShape.HasEdge(seen, corner + 1)) switch
            {
                (true, true) => (HexShape.Center - HexShape.GetCorner(corner)) * (DoNeighborsShareOwner(corner, row, col) ? 1 : -2),
                (true, false) => HexShape.GetCorner(corner - 1) - HexShape.Center,
                (false, true) => HexShape.GetCorner(corner + 1) - HexShape.Center,
                _ => Vector2.Zero,
            };
        }
    }

    private bool DoNeighborsShareOwner(int corner, int row, int col)
    {
        var (one, other) = (HexShape.GetNeighborOffsets(col)[corner], HexShape.GetNeighborOffsets(col)[(corner + 1) % HexShape.SideCount]);
        return territory.GetCellInfo(row + one.x, col + one.y).main_color_type
            == territory.GetCellInfo(row + other.x, col + other.y).main_color_type;
    }

    private void UseCustomCells(bool isCustom, float alpha)
    {
        _usesCustomSight = isCustom;
        _layer.ModifyMaterial(material => material.SetFloat("_SightAlpha", alpha));
        _drawnCells = CellWindow.None;
    }
}
