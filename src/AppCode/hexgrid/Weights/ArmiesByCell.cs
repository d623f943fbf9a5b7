namespace GameEngine.SceneNS;

/// <summary>The IDs of the armies on each cell, in order of arrival.</summary>
internal sealed class ArmiesByCell
{
    private readonly Dictionary<int, List<double>> _cells = [];
    private readonly Stack<List<double>> _pool = [];

    /// <summary>Returns the armies on a cell; null if there are none.</summary>
    public List<double>? Find(int cell) => _cells.GetValueOrDefault(cell);

    public void Add(int cell, double id)
    {
        if (!_cells.TryGetValue(cell, out var ids))
            _cells[cell] = ids = _pool.TryPop(out var pooled) ? pooled : [];
        if (!ids.Contains(id))
            ids.Add(id);
    }

    public void Remove(int cell, double id)
    {
        if (!_cells.TryGetValue(cell, out var ids) || !ids.Remove(id) || ids.Count > 0)
            return;

        _cells.Remove(cell);
        _pool.Push(ids);
    }

    public void Clear() => _cells.Clear();
}
