using System.Runtime.CompilerServices;

namespace GameEngine.SceneNS;

/// <summary>The free ones among some weights by their size; equal ones keep their order. Counting them spares the sort.</summary>
internal readonly ref struct WeightOrder
{
    private readonly ReadOnlySpan<int> _weights;
    private readonly Counts _counts;

    public WeightOrder(ReadOnlySpan<int> weights)
    {
        _weights = weights;
        foreach (var weight in weights)
        {
            if (weight >= WeightTable.Blocked)
                continue;

            _counts[weight]++;
            Count++;
        }
    }

    /// <summary>How many are free.</summary>
    public int Count { get; }

    /// <summary>Where the weight stands that comes at a rank, the lightest being 0.</summary>
    /// <param name="first">Where the order of equal ones begins; after the last follow those before it.</param>
    public int PlaceAt(int rank, int first = 0)
    {
        var weight = 0;
        while (rank >= _counts[weight])
            rank -= _counts[weight++];

        var place = first - 1;
        for (; rank >= 0; rank--)
        {
            var step = _weights[(place + 1)..].IndexOf(weight);
            place = step >= 0 ? place + 1 + step : _weights.IndexOf(weight);
        }

        return place;
    }

    [InlineArray(WeightTable.Blocked)]
    private struct Counts
    {
        private int _first;
    }
}
