namespace GameEngine.SceneNS;

/// <summary>The weights of cells for each faction.</summary>
internal sealed class CellWeights
{
    private readonly Dictionary<int, Dictionary<double, int>> _weightsByCell = [];
    private readonly Stack<Dictionary<double, int>> _pool = [];

    /// <summary>
    /// A bit for each cell, which is set if the cell has weights. This saves a lookup for most of the cells that a path search queries.
    /// </summary>
    private readonly ulong[] _weightedCellBits = new ulong[GridSceneDefine.MaxCellCount / 64 + 1];

    public int Get(int cell, double factionId) =>
        HasWeights(cell) && _weightsByCell.TryGetValue(cell, out var factions) && factions.TryGetValue(factionId, out var weight)
            ? weight
            : HexGridWeightMgr.SPACE_WEIGHT;

    /// <summary>Raises the weights of a cell. Lower weights than the current ones are ignored.</summary>
    /// <param name="raisedFactions">Receives the factions whose weight has increased.</param>
    /// <returns>Whether any weight has increased.</returns>
    public bool RaiseWeights(int cell, Dictionary<double, int>? factionWeights, HashSet<double>? raisedFactions = null)
    {
        if (factionWeights is not { Count: > 0 })
            return false;

        if (!_weightsByCell.TryGetValue(cell, out var factions))
        {
            _weightsByCell[cell] = factions = _pool.TryPop(out var pooled) ? pooled : [];
            if ((uint)cell < GridSceneDefine.MaxCellCount)
                _weightedCellBits[cell >> 6] |= 1ul << cell;
        }

        var isAnyRaised = false;
        foreach (var (faction, weight) in factionWeights)
        {
            if (factions.TryGetValue(faction, out var current) && current >= weight)
                continue;

            factions[faction] = weight;
            raisedFactions?.Add(faction);
            isAnyRaised = true;
        }

        return isAnyRaised;
    }

    public void Remove(int cell)
    {
        if (!_weightsByCell.Remove(cell, out var factions))
            return;

        factions.Clear();
        _pool.Push(factions);
        if ((uint)cell < GridSceneDefine.MaxCellCount)
            _weightedCellBits[cell >> 6] &= ~(1ul << cell);
    }

    public void Clear()
    {
        _weightsByCell.Clear();
        Array.Clear(_weightedCellBits);
    }

    private bool HasWeights(int cell) => (uint)cell >= GridSceneDefine.MaxCellCount || (_weightedCellBits[cell >> 6] & 1ul << cell) != 0;
}
