namespace GameEngine.SceneNS;

/// <summary>The cells of a state with their weights, in the order in which they came. A cell is named by its place in it.</summary>
public sealed class WeightTable
{
    /// <summary>From this weight on nothing is put on a cell.</summary>
    public const int Blocked = 100;

    private readonly CellTable<int> _places = new();

    private int[] _cells = new int[1024];
    private int[] _weights = new int[1024];

    /// <summary>The part of each weight of which only the largest counts.</summary>
    private int[] _zones = new int[1024];
    private bool[] _covered = new bool[1024];

    public int Count { get; private set; }

    /// <summary>RC indices.</summary>
    public ReadOnlySpan<int> Cells => _cells.AsSpan(0, Count);

    public Span<int> Weights => _weights.AsSpan(0, Count);

    /// <summary>Whether the resources around a city have been laid over each cell.</summary>
    public Span<bool> Covered => _covered.AsSpan(0, Count);

    /// <summary>-1 for a cell that is not here.</summary>
    public int PlaceOf(int row, int col) => _places.TryGetValue(row, col, out var place) ? place : -1;

    /// <summary>Enters a cell unless it is here, and sets its weight.</summary>
    public void Set(int row, int col, int weight)
    {
        var place = PlaceOf(row, col);
        if (place < 0)
            place = Add(GridSceneDefine.GetDataIDByRC(row, col));
        _weights[place] = weight;
    }

    /// <param name="isZone">Whether zones that overlap don't add up: the largest counts.</param>
    public void Raise(int place, int by, bool isZone)
    {
        if (!isZone)
        {
            _weights[place] += by;
            return;
        }

        var old = _zones[place];
        if (old != 0 && old >= by)
            return;

        _weights[place] += by - old;
        _zones[place] = by;
    }

    /// <summary>Takes all weights away and keeps the cells.</summary>
    public void ClearWeights()
    {
        Weights.Clear();
        _zones.AsSpan(0, Count).Clear();
    }

    public void Clear()
    {
        ClearWeights();
        Covered.Clear();
        _places.Clear();
        Count = 0;
    }

    private int Add(int cell)
    {
        if (Count == _cells.Length)
        {
            Array.Resize(ref _cells, Count * 2);
            Array.Resize(ref _weights, Count * 2);
            Array.Resize(ref _zones, Count * 2);
            Array.Resize(ref _covered, Count * 2);
        }

        _cells[Count] = cell;
        _places[cell] = Count;
        return Count++;
    }
}
