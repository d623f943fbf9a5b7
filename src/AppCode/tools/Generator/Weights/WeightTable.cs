namespace GameEngine.SceneNS;

/// <summary>
/// The cells of a state with their weights, in the order in which they were added. Cells are identified by their index in this table.
/// </summary>
public sealed class WeightTable
{
    /// <summary>Cells with at least this weight can't be used.</summary>
    public const int BlockedWeight = 100;

    private readonly SparseGrid<int> _indicesByCell = new();

    private int[] _cells = new int[1024];
    private int[] _weights = new int[1024];

    /// <summary>The part of each weight that comes from zones. Where zones overlap, only the largest weight counts.</summary>
    private int[] _zoneWeights = new int[1024];
    private bool[] _isInRing = new bool[1024];

    public int Count { get; private set; }

    /// <summary>The RC index of each cell.</summary>
    public ReadOnlySpan<int> Cells => _cells.AsSpan(0, Count);

    public Span<int> Weights => _weights.AsSpan(0, Count);

    /// <summary>Whether each cell belongs to a ring of resource points.</summary>
    public Span<bool> IsInRing => _isInRing.AsSpan(0, Count);

    /// <summary>Returns the index of a cell; -1 if it isn't in the table.</summary>
    public int IndexOf(int row, int col) => _indicesByCell.TryGetValue(row, col, out var index) ? index : -1;

    /// <summary>Sets the weight of a cell. Adds the cell if necessary.</summary>
    public void SetWeight(int row, int col, int weight)
    {
        var index = IndexOf(row, col);
        if (index < 0)
            index = Add(GridSceneDefine.GetDataIDByRC(row, col));
        _weights[index] = weight;
    }

    /// <param name="isZoneWeight">Whether only the largest weight counts where zones overlap. Otherwise, the weight is added.</param>
    public void RaiseWeight(int index, int amount, bool isZoneWeight)
    {
        if (!isZoneWeight)
        {
            _weights[index] += amount;
            return;
        }

        var old = _zoneWeights[index];
        if (old != 0 && old >= amount)
            return;

        _weights[index] += amount - old;
        _zoneWeights[index] = amount;
    }

    /// <summary>Resets all weights, but keeps the cells.</summary>
    public void ClearWeights()
    {
        Weights.Clear();
        _zoneWeights.AsSpan(0, Count).Clear();
    }

    public void Clear()
    {
        ClearWeights();
        IsInRing.Clear();
        _indicesByCell.Clear();
        Count = 0;
    }

    private int Add(int cell)
    {
        if (Count == _cells.Length)
        {
            Array.Resize(ref _cells, Count * 2);
            Array.Resize(ref _weights, Count * 2);
            Array.Resize(ref _zoneWeights, Count * 2);
            Array.Resize(ref _isInRing, Count * 2);
        }

        _cells[Count] = cell;
        _indicesByCell[cell] = Count;
        return Count++;
    }
}
