using System.Runtime.CompilerServices;

namespace GameEngine.SceneNS;

/// <summary>
/// Covers the cells that the player can't see. Three cells meet at each corner. If one of them differs from the other two, the corner's
/// texture coordinates point to the center of that cell so that the shader can cut the corner as it does for borders.
/// </summary>
/// <param name="lands">
/// Provides the owners of cells. Where the land of two owners meets, their borders are rounded separately, so the mask extends into the gap
/// between them.
/// </param>
internal sealed class SightOverlay(TerritoryOverlay lands)
{
    /// <summary>How far hexagons overlap to hide the gaps between them, in world units.</summary>
    private const float Overlap = 0.0005f;

    /// <summary>The mask's opacity: while the scripts choose the visible cells, and otherwise.</summary>
    private const float CustomAlpha = 0.05f;
    private const float DefaultAlpha = 0.1f;

    private readonly HexLayer _layer = new(
        "HexSight", 0.16f, "scene/GridScene/mat/hex_mat_sight.assetbundle", HexShape.Sides, HexShape.Triangles,
        hasColors: false) { IsShown = true };

    private readonly HashSet<int> _seenCells = [];

    /// <summary>Cells that the scripts show as visible instead of those that the player sees.</summary>
    private readonly HashSet<int> _customCells = [];
    private readonly CellFlags _seen = new(rings: 1);
    private bool _usesCustom;
    private CellWindow _drawn = CellWindow.None;

    public bool IsShown
    {
        get => _layer.IsShown;
        set => _layer.IsShown = value;
    }

    public void Create(SceneObject parent, Action onReady) => _layer.Create(parent, onReady);

    public void Push(int row, int col, bool isSeen)
    {
        var cell = GridSceneDefine.GetDataIDByRC(row, col);
        if ((isSeen ? _seenCells.Add(cell) : _seenCells.Remove(cell)) && !_usesCustom)
            _drawn = CellWindow.None;
    }

    /// <summary>Makes the next call of <see cref="Draw"/> redraw the mask. Call this when the owner of a cell has changed.</summary>
    public void Invalidate() => _drawn = CellWindow.None;

    public void SetCustom(ReadOnlySpan<Vector2i> cells)
    {
        _customCells.Clear();
        foreach (var cell in cells)
            _customCells.Add(GridSceneDefine.GetDataIDByRC(cell.x, cell.y));
        UseCustom(true, CustomAlpha);
    }

    public void ClearCustom()
    {
        _customCells.Clear();
        UseCustom(false, DefaultAlpha);
    }

    public void Clear()
    {
        _seenCells.Clear();
        _customCells.Clear();
        _layer.Clear();
        _drawn = CellWindow.None;
    }

    public void Destroy()
    {
        _layer.Destroy();
        _drawn = CellWindow.None;
    }

    /// <summary>Covers a window of cells, if the mask is visible and outdated. Returns false if the material isn't loaded yet.</summary>
    [MethodImpl(MethodImplOptions.AggressiveOptimization)]
    public bool Draw(in CellWindow window)
    {
        if (!_layer.IsReady)
            return false;
        if (!_layer.IsShown || window == _drawn)
            return true;

        _drawn = window;
        var pieces = _layer.Batch!;
        pieces.Clear();
        _seen.Read(window, _usesCustom ? _customCells : _seenCells);
        for (var row = window.MinRow; row < window.MaxRow; row++)
        {
            var index = _seen.IndexOf(row, window.MinCol);
            for (var col = window.MinCol; col < window.MaxCol; col++, index++)
            {
                if (!_seen[index])
                    FindCuts(index, row, col, pieces.Uvs(0, pieces.AddHexagon(row, col, Overlap)));
            }
        }

        pieces.Apply();
        return true;
    }

    [MethodImpl(MethodImplOptions.AggressiveOptimization)]
    private void FindCuts(int index, int row, int col, Span<Vector2> cuts)
    {
        // Shortcut: most covered cells only have covered neighbors and therefore no cut corners.
        var seen = _seen.GetNeighborMask(index, col);
        if (seen == 0)
        {
            cuts.Clear();
            return;
        }

        for (var corner = 0; corner < cuts.Length; corner++)
        {
            // Two neighbors meet at a corner: across the edge that ends there, and across the next edge.
            cuts[corner] = (HexShape.Has(seen, corner), HexShape.Has(seen, corner + 1)) switch
            {
                (true, true) => (HexShape.Center - HexShape.Corner(corner)) * (HaveOneOwner(corner, row, col) ? 1 : -2),
                (true, false) => HexShape.Corner(corner - 1) - HexShape.Center,
                (false, true) => HexShape.Corner(corner + 1) - HexShape.Center,
                _ => Vector2.Zero,
            };
        }
    }

    private bool HaveOneOwner(int corner, int row, int col)
    {
        var (one, other) = (HexShape.Steps(col)[corner], HexShape.Steps(col)[(corner + 1) % HexShape.Sides]);
        return lands.GetInfo(row + one.x, col + one.y).main_color_type == lands.GetInfo(row + other.x, col + other.y).main_color_type;
    }

    private void UseCustom(bool isCustom, float alpha)
    {
        _usesCustom = isCustom;
        _layer.ChangeMaterial(material => material.SetFloat("_SightAlpha", alpha));
        _drawn = CellWindow.None;
    }
}
