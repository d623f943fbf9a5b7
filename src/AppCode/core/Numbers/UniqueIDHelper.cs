namespace GameEngine.Utils;

/// <summary>Assigns the IDs of a range in order and wraps around at its end.</summary>
[LuaVisible]
public sealed class UniqueIDHelper(int min, int max, bool check_used)
{
    private readonly int _min = min;
    private readonly HashSet<int> _usedIds = [];
    private int _nextId = min;

    /// <summary>Returns the next ID. If all are in use, returns the first one.</summary>
    public int GetUniqueID()
    {
        if (!check_used)
            return TakeNextId();

        for (var left = (long)max - _min + 1; left > 0; left--)
        {
            var id = TakeNextId();
            if (_usedIds.Add(id))
                return id;
        }

        _nextId = _min;
        return _min;
    }

    public bool IsExsitUniqueID(int id) => _usedIds.Contains(id);

    /// <summary>Marks an ID as used. Returns false if it already was.</summary>
    public bool AddUniqueID(int id)
    {
        if (!_usedIds.Add(id))
            return false;

        _nextId = _min;
        return true;
    }

    public void RemoveUniqueID(int id) => _usedIds.Remove(id);

    /// <summary>Frees an ID. The next search starts at the beginning of the range.</summary>
    public void RemoveUniqueIDRollBack(int id)
    {
        if (_usedIds.Remove(id))
            _nextId = _min;
    }

    public void RemoveAllUniqueID() => _usedIds.Clear();

    private int TakeNextId()
    {
        var id = _nextId;
        _nextId = id == max ? _min : id + 1;
        return id;
    }
}
