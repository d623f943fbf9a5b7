namespace GameEngine.CharaSLG;

/// <summary>Armies of one type. They can be added and removed during an update.</summary>
internal sealed class ForceList
{
    private readonly Dictionary<long, CharaSLGForce> _forces = [];
    private readonly HashSet<long> _bigMapIds = [];

    /// <summary>A copy of the IDs, because armies can be added and removed during an update.</summary>
    private readonly List<long> _idsToStep = [];

    public CharaSLGForce? Get(long uid) => _forces.GetValueOrDefault(uid);

    public void Add(long uid, CharaSLGForce force, bool isBigMap)
    {
        _forces.Add(uid, force);
        if (isBigMap)
            _bigMapIds.Add(uid);
    }

    public bool Remove(long uid)
    {
        if (!_forces.Remove(uid, out var force))
            return false;

        _bigMapIds.Remove(uid);
        force.dispose();
        return true;
    }

    public void Clear()
    {
        foreach (var uid in _forces.Keys.ToArray())
            Remove(uid);
    }

    /// <summary>Counts the living units, and the armies that have any. Previews, which have negative IDs, are excluded.</summary>
    public (int Armies, int Units) CountLiving()
    {
        var (armies, units) = (0, 0);
        foreach (var (uid, force) in _forces)
        {
            if (uid > 0 && force.getLivingUnit() is > 0 and var living)
                (armies, units) = (armies + 1, units + living);
        }

        return (armies, units);
    }

    public void PlaceUnitsOnBigMap()
    {
        foreach (var uid in _bigMapIds)
        {
            if (_forces[uid].GetVisible())
                _forces[uid].setUnitPos(true, false);
        }
    }

    public void Step(float elapsedTime)
    {
        _idsToStep.Clear();
        _idsToStep.AddRange(_forces.Keys);
        foreach (var uid in _idsToStep)
        {
            if (!_forces.TryGetValue(uid, out var force))
                continue;

            force.MgrUpdate(elapsedTime);
            force.update(elapsedTime);
        }
    }

    public void LateStep(float elapsedTime)
    {
        foreach (var force in _forces.Values)
            force.lateUpdate(elapsedTime);
    }
}
