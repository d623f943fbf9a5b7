namespace GameEngine.SceneNS;

/// <summary>The weight of each faction on each cell that has any.</summary>
internal sealed class CellWeights
{
    private readonly Dictionary<int, Dictionary<double, int>> _cells = [];
    private readonly Stack<Dictionary<double, int>> _spare = [];

    /// <summary>One bit for each cell with weights: searches ask for thousands of cells, and most have none.</summary>
    private readonly ulong[] _marks = new ulong[GridSceneDefine.IndexCount / 64 + 1];

    public int Get(int cell, double faction) =>
        IsMarked(cell) && _cells.TryGetValue(cell, out var factions) && factions.TryGetValue(faction, out var weight)
            ? weight
            : HexGridWeightMgr.SPACE_WEIGHT;

    /// <summary>Gives a cell the weights that are larger than its own.</summary>
    /// <param name="raised">Takes the factions whose weight has risen.</param>
    /// <returns>Whether any has risen.</returns>
    public bool Raise(int cell, Dictionary<double, int>? weights, HashSet<double>? raised = null)
    {
        if (weights is not { Count: > 0 })
            return false;

        if (!_cells.TryGetValue(cell, out var factions))
        {
            _cells[cell] = factions = _spare.TryPop(out var spare) ? spare : [];
            if ((uint)cell < GridSceneDefine.IndexCount)
                _marks[cell >> 6] |= 1ul << cell;
        }

        var hasRisen = false;
        foreach (var (faction, weight) in weights)
        {
            if (factions.TryGetValue(faction, out var present) && present >= weight)
                continue;

            factions[faction] = weight;
            raised?.Add(faction);
            hasRisen = true;
        }

        return hasRisen;
    }

    public void Remove(int cell)
    {
        if (!_cells.Remove(cell, out var factions))
            return;

        factions.Clear();
        _spare.Push(factions);
        if ((uint)cell < GridSceneDefine.IndexCount)
            _marks[cell >> 6] &= ~(1ul << cell);
    }

    public void Clear()
    {
        _cells.Clear();
        Array.Clear(_marks);
    }

    private bool IsMarked(int cell) => (uint)cell >= GridSceneDefine.IndexCount || (_marks[cell >> 6] & 1ul << cell) != 0;
}
