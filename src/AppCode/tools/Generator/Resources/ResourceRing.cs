namespace GameEngine.SceneNS;

/// <summary>The free cells around a city or player, and the number of resource points that still have to be placed there.</summary>
internal sealed class ResourceRing
{
    private readonly WeightTable _weightTable;

    /// <summary>The indices of the ring's cells in the state's table.</summary>
    private readonly List<int> _indices = [];
    private int[] _weights = [];

    public ResourceRing(StateGenerateInfo state, int pointCount)
    {
        State = state;
        _weightTable = state.weight_info_dic;
        RemainingPoints = pointCount;
        QuotasByType = Array.ConvertAll(GMapCityLuaHelper.RESCNT_LIMIT_PERCENT, percent => (int)MathF.Ceiling(pointCount * percent / 100f));
    }

    public StateGenerateInfo State { get; }

    /// <summary>
    /// The number of points that still have to be placed. Negative if the settings require more points than the ring was created for.
    /// </summary>
    public int RemainingPoints { get; set; }

    /// <summary>How many points of each type can still be placed.</summary>
    public int[] QuotasByType { get; }

    /// <summary>Converts an index in the ring to an index in the state's table.</summary>
    public int this[int index] => _indices[index];

    public void Add(int index) => _indices.Add(index);

    /// <summary>Sorts the free cells by their current weights, starting with the lowest.</summary>
    public WeightRanking SortFreeCells()
    {
        if (_weights.Length < _indices.Count)
            _weights = new int[_indices.Count];
        for (var i = 0; i < _indices.Count; i++)
            _weights[i] = _weightTable.Weights[_indices[i]];
        return new WeightRanking(_weights.AsSpan(0, _indices.Count));
    }
}
