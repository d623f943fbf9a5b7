using GameEngine.Utils;

namespace GameEngine.SceneNS;

/// <summary>
/// Outlines areas of effect (buffs). Where they overlap, only the strongest one is drawn: friends' before enemies', then the highest level.
/// </summary>
internal sealed class BuffOverlay
{
    private const float HeightAboveLayer = 0.01f;

    /// <summary>Colors of friends' buffs by level, starting at 1. Enemies' buffs always have the first color.</summary>
    private static readonly Vector4[] s_levelColors =
        [new(0.411f, 0.411f, 0.411f, 1), new(1, 0, 0, 1), new(1, 1, 0, 1), new(0, 0.8f, 0.113f, 0.6f)];

    private readonly HexLayer _layer = new("HexBuff", 0.13f, "scene/GridScene/mat/hex_mat_buff.assetbundle", 4, MeshBatch.QuadTriangles);

    /// <summary>The cells of each buff, by the RC index of its center.</summary>
    private readonly Dictionary<int, Vector2i[]> _cellsByCenter = [];

    /// <summary>The buffs on each cell. The strongest is last.</summary>
    private readonly Dictionary<Vector2i, List<Buff>> _buffsByCell = [];
    private bool _needsRedraw;

    public void Create(SceneObject parent) => _layer.Create(parent, static () => { });

    /// <summary>Adds a buff. Remove an existing buff with the same center first, or some of its cells might never be removed.</summary>
    public void Add(int center_rc, Vector2i[] cells, byte level, byte relation)
    {
        ArgumentOutOfRangeException.ThrowIfGreaterThan(cells.Length, CellWindow.MaxCells);
        Show();
        _cellsByCenter[center_rc] = cells;
        foreach (var cell in cells)
        {
            var buffs = _buffsByCell.GetOrAdd(cell);
            buffs.Add(new Buff(relation, level, center_rc));
            buffs.Sort();
        }
    }

    public void Update(int center_rc, byte level, byte relation)
    {
        if (!_cellsByCenter.TryGetValue(center_rc, out var cells))
            return;

        Show();
        foreach (var cell in cells)
        {
            if (!_buffsByCell.TryGetValue(cell, out var buffs))
                continue;

            buffs.RemoveAll(buff => buff.CenterIndex == center_rc);
            buffs.Add(new Buff(relation, level, center_rc));
            buffs.Sort();
        }
    }

    public void Remove(int centerIndex)
    {
        if (!_cellsByCenter.Remove(centerIndex, out var cells))
            return;

        Show();
        foreach (var cell in cells)
        {
            if (!_buffsByCell.TryGetValue(cell, out var buffs))
                continue;

            buffs.RemoveAll(buff => buff.CenterIndex == centerIndex);
            if (buffs.Count == 0)
                _buffsByCell.Remove(cell);
        }
    }

    /// <summary>Hides all buffs until one is added, updated or removed.</summary>
    public void Hide()
    {
        _needsRedraw = false;
        _layer.IsShown = false;

        // Cleared, because the old outlines would otherwise reappear briefly when the next change shows the layer.
        _layer.Clear();
    }

    public void Clear()
    {
        _cellsByCenter.Clear();
        _buffsByCell.Clear();
        _layer.Clear();
    }

    public void Destroy() => _layer.Destroy();

    public void Step()
    {
        if (_needsRedraw && _layer.IsShown && _layer.IsReady)
            Draw();
    }

    private void Show()
    {
        _needsRedraw = true;
        _layer.IsShown = true;
    }

    private void Draw()
    {
        _needsRedraw = false;
        var isErrorLogged = false;
        var batch = _layer.Batch!;
        batch.Clear();
        foreach (var (cell, buffs) in _buffsByCell)
        {
            var offsets = HexShape.GetNeighborOffsets(cell.y);
            var edges = 0;
            for (var edge = 0; edge < offsets.Length; edge++)
            {
                var neighbor = new Vector2i(cell.x + offsets[edge].x, cell.y + offsets[edge].y);
                if (HasBorder(buffs[^1], neighbor))
                    edges |= 1 << edge;
            }

            batch.AddOutline(HexShape.GetOrigin(cell.x, cell.y), HeightAboveLayer, edges, GetColor(buffs[^1], ref isErrorLogged));
        }

        batch.UpdateMesh();
    }

    /// <summary>
    /// Whether to outline the edge to a neighbor. This is the case if the neighbor has no buff or a weaker one: an enemy's next to a
    /// friend's, or a friend's with a lower level.
    /// </summary>
    private bool HasBorder(in Buff buff, Vector2i neighbor)
    {
        if (!_buffsByCell.TryGetValue(neighbor, out var others))
            return true;

        var other = others[^1];
        return buff.Relation != other.Relation ? buff.Relation > other.Relation : buff.Relation switch
        {
            (byte)BUFF_RELATION.ENEMY => false,
            (byte)BUFF_RELATION.FRIEND => buff.Level > other.Level,
            _ => true,
        };
    }

    private static Vector4 GetColor(in Buff buff, ref bool isErrorLogged)
    {
        if (buff.Relation == (byte)BUFF_RELATION.ENEMY)
            return s_levelColors[0];
        if (buff.Level is > 0 and <= 4)
            return s_levelColors[buff.Level - 1];

        if (!isErrorLogged)
            GameLogger.Error("The map's buffs have no level {0}", buff.Level);
        isErrorLogged = true;
        return s_levelColors[0];
    }

    private readonly record struct Buff(byte Relation, byte Level, int CenterIndex) : IComparable<Buff>
    {
        public int CompareTo(Buff other) =>
            Relation != other.Relation ? Relation.CompareTo(other.Relation) : Level.CompareTo(other.Level);
    }
}

/// <summary>Whether an area of effect belongs to an enemy or a friend of the player.</summary>
public enum BUFF_RELATION : byte
{
    ENEMY,
    FRIEND,
}
