namespace GameEngine.SceneNS;

/// <summary>The cells around a city that may still get a resource point, and how many points are to come.</summary>
internal sealed class CityRing
{
    private readonly WeightTable _cells;

    /// <summary>Places in the table of cells, in the order of the range.</summary>
    private readonly List<int> _places = [];
    private int[] _weights = [];

    public CityRing(StateGenerateInfo state, int count)
    {
        State = state;
        _cells = state.weight_info_dic;
        Left = count;
        Quotas = Array.ConvertAll(GMapCityLuaHelper.RESCNT_LIMIT_PERCENT, percent => (int)MathF.Ceiling(count * percent / 100f));
    }

    public StateGenerateInfo State { get; }

    /// <summary>Below 0 when more points were prescribed than the ring holds.</summary>
    public int Left { get; set; }

    /// <summary>How many points of each kind may still come.</summary>
    public int[] Quotas { get; }

    /// <summary>The place in the state's table of the cell that stands at a place in the ring.</summary>
    public int this[int place] => _places[place];

    public void Add(int place) => _places.Add(place);

    /// <summary>The free cells as their weights are now, the lightest first.</summary>
    public WeightOrder Sort()
    {
        if (_weights.Length < _places.Count)
            _weights = new int[_places.Count];
        for (var i = 0; i < _places.Count; i++)
            _weights[i] = _cells.Weights[_places[i]];
        return new WeightOrder(_weights.AsSpan(0, _places.Count));
    }
}
