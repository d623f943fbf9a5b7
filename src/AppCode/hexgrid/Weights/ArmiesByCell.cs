namespace GameEngine.SceneNS;

/// <summary>The ids of the armies on each cell, in the order in which they came.</summary>
internal sealed class ArmiesByCell
{
    private readonly Dictionary<int, List<double>> _cells = [];
    private readonly Stack<List<double>> _spare = [];

    /// <summary>The armies on a cell; none for a free one.</summary>
    public List<double>? Find(int cell) => _cells.GetValueOrDefault(cell);

    public void Add(int cell, double id)
    {
        if (!_cells.TryGetValue(cell, out var ids))
            _cells[cell] = ids = _spare.TryPop(out var spare) ? spare : [];
        if (!ids.Contains(id))
            ids.Add(id);
    }

    public void Remove(int cell, double id)
    {
        if (!_cells.TryGetValue(cell, out var ids) || !ids.Remove(id) || ids.Count > 0)
            return;

        _cells.Remove(cell);
        _spare.Push(ids);
    }

    public void Clear() => _cells.Clear();
}
