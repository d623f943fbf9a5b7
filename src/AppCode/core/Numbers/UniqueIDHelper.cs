namespace GameEngine.Utils;

/// <summary>Hands out ids of a range in turn, from its start again after its end.</summary>
/// <param name="check_used">Whether ids in use are remembered and left out.</param>
[LuaVisible]
public sealed class UniqueIDHelper(int min, int max, bool check_used)
{
    private readonly int _min = min;
    private readonly HashSet<int> _usedIds = [];
    private int _nextId = min;

    /// <summary>The next id; the range's first one when all are in use.</summary>
    public int GetUniqueID()
    {
        if (!check_used)
            return Next();

        for (var left = (long)max - _min + 1; left > 0; left--)
        {
            var id = Next();
            if (_usedIds.Add(id))
                return id;
        }

        _nextId = _min;
        return _min;
    }

    public bool IsExsitUniqueID(int id) => _usedIds.Contains(id);

    /// <summary>Marks an id as used; false when it is already.</summary>
    public bool AddUniqueID(int id)
    {
        if (!_usedIds.Add(id))
            return false;

        _nextId = _min;
        return true;
    }

    public void RemoveUniqueID(int id) => _usedIds.Remove(id);

    /// <summary>Frees an id and hands out the lowest free ones first again.</summary>
    public void RemoveUniqueIDRollBack(int id)
    {
        if (_usedIds.Remove(id))
            _nextId = _min;
    }

    public void RemoveAllUniqueID() => _usedIds.Clear();

    private int Next()
    {
        var id = _nextId;
        _nextId = id == max ? _min : id + 1;
        return id;
    }
}
