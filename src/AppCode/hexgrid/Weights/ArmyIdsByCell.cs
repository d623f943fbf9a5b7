namespace GameEngine.SceneNS;

/// <summary>The IDs of the armies on each cell, in order of arrival.</summary>
internal sealed class ArmyIdsByCell
{
    private readonly Dictionary<int, List<double>> _idsByCell = [];
    private readonly Stack<List<double>> _pool = [];

    /// <summary>Returns the armies on a cell; null if there are none.</summary>
    public List<double>? FindIds(int cell) => _idsByCell.GetValueOrDefault(cell);

    public void Add(int cell, double armyId)
    {
        if (!_idsByCell.TryGetValue(cell, out var ids))
            _idsByCell[cell] = ids = _pool.TryPop(out var pooled) ? pooled : [];
        if (!ids.Contains(armyId))
            ids.Add(armyId);
    }

    public void Remove(int cell, double armyId)
    {
        if (!_idsByCell.TryGetValue(cell, out var ids) || !ids.Remove(armyId) || ids.Count > 0)
            return;

        _idsByCell.Remove(cell);
        _pool.Push(ids);
    }

    public void Clear() => _idsByCell.Clear();
}
