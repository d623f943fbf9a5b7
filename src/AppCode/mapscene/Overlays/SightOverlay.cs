using System.Runtime.CompilerServices;

namespace GameEngine.SceneNS;

/// <summary>
/// Covers the cells of the window that the player does not see. The texture coordinates of a corner lead to the middle of that cell of
/// the three around it which is seen alone, or covered alone: there its material may cut corners, as that of borders does.
/// </summary>
/// <param name="lands">Where two owners meet at the mask, each border rounds its own land, and the mask reaches between them.</param>
internal sealed class SightOverlay(TerritoryOverlay lands)
{
    /// <summary>Hides the seams between hexagons.</summary>
    private const float Overlap = 0.0005f;

    /// <summary>How much the mask covers, of the scripts' own cells and of others.</summary>
    private const float CustomAlpha = 0.05f;
    private const float UsualAlpha = 0.1f;

    private readonly HexLayer _layer = new(
        "HexSight", 0.16f, "scene/GridScene/mat/hex_mat_sight.assetbundle", HexShape.Sides, HexShape.Triangles,
        hasColors: false) { IsShown = true };

    private readonly HashSet<int> _seenCells = [];

    /// <summary>Cells that are seen in place of the player's own for a while.</summary>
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

    /// <summary>To be called when a cell has another owner.</summary>
    public void Forget() => _drawn = CellWindow.None;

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
        UseCustom(false, UsualAlpha);
    }

    /// <summary>Forgets the cells and what is drawn of them.</summary>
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

    /// <summary>Draws a window if it or its cells have changed and the mask is shown; false without its material.</summary>
    [MethodImpl(MethodImplOptions.AggressiveOptimization)]
    public bool Draw(in CellWindow window)
    {
        if (!_layer.IsReady)
            return false;
        if (!_layer.IsShown || window == _drawn)
            return true;

        _drawn = window;
        var pieces = _layer.Pieces!;
        pieces.Clear();
        _seen.Read(window, _usesCustom ? _customCells : _seenCells);
        for (var row = window.MinRow; row < window.MaxRow; row++)
        {
            var place = _seen.PlaceOf(row, window.MinCol);
            for (var col = window.MinCol; col < window.MaxCol; col++, place++)
            {
                if (!_seen[place])
                    FindCuts(place, row, col, pieces.Uvs(0, pieces.AddHexagon(row, col, Overlap)));
            }
        }

        pieces.Apply();
        return true;
    }

    [MethodImpl(MethodImplOptions.AggressiveOptimization)]
    private void FindCuts(int place, int row, int col, Span<Vector2> cuts)
    {
        // Most cells lie among others that are covered.
        var seen = _seen.Around(place, col);
        if (seen == 0)
        {
            cuts.Clear();
            return;
        }

        for (var corner = 0; corner < cuts.Length; corner++)
        {
            // Two neighbours meet at a corner: those over the edge that ends there, and over the next one.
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
