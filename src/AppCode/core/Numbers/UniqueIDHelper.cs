namespace GameEngine.Utils;

/// <summary>Hands out ids of a range in turn, from its start again after its end.</summary>
/// <param name="check_used">Whether ids in use are remembered and left out.</param>
[LuaVisible]
public sealed class UniqueIDHelper(int min, int max, bool check_used)
{
    private readonly int m_dwMin = min;
    private readonly HashSet<int> m_UniqueIDSet = [];
    private int m_dwUniqueID = min;

    /// <summary>The next id; the range's first one when all are in use.</summary>
    public int GetUniqueID()
    {
        if (!check_used)
            return Next();

        for (var left = (long)max - m_dwMin + 1; left > 0; left--)
        {
            var id = Next();
            if (m_UniqueIDSet.Add(id))
                return id;
        }

        m_dwUniqueID = m_dwMin;
        return m_dwMin;
    }

    public bool IsExsitUniqueID(int id) => m_UniqueIDSet.Contains(id);

    /// <summary>Marks an id as used; false when it is already.</summary>
    public bool AddUniqueID(int id)
    {
        if (!m_UniqueIDSet.Add(id))
            return false;

        m_dwUniqueID = m_dwMin;
        return true;
    }

    public void RemoveUniqueID(int id) => m_UniqueIDSet.Remove(id);

    /// <summary>Frees an id and hands out the lowest free ones first again.</summary>
    public void RemoveUniqueIDRollBack(int id)
    {
        if (m_UniqueIDSet.Remove(id))
            m_dwUniqueID = m_dwMin;
    }

    public void RemoveAllUniqueID() => m_UniqueIDSet.Clear();

    private int Next()
    {
        var id = m_dwUniqueID;
        m_dwUniqueID = id == max ? m_dwMin : id + 1;
        return id;
    }
}
