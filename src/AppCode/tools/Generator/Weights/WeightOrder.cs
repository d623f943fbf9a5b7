using System.Runtime.CompilerServices;

namespace GameEngine.SceneNS;

/// <summary>
/// Ranks cells by weight, starting with the lowest, and ignores blocked cells. Cells of equal weight keep their order. Uses a counting
/// sort, because there are only a few different weights.
/// </summary>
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

    /// <summary>The number of free cells.</summary>
    public int Count { get; }

    /// <summary>Returns the index of the cell with the given rank. The cell with rank 0 has the lowest weight.</summary>
    /// <param name="first">The index from which cells of equal weight are ranked. The ranking wraps around after the last cell.</param>
    public int GetIndexOfRank(int rank, int first = 0)
    {
        var weight = 0;
        while (rank >= _counts[weight])
            rank -= _counts[weight++];

        var index = first - 1;
        for (; rank >= 0; rank--)
        {
            var offset = _weights[(index + 1)..].IndexOf(weight);
            index = offset >= 0 ? index + 1 + offset : _weights.IndexOf(weight);
        }

        return index;
    }

    [InlineArray(WeightTable.Blocked)]
    private struct Counts
    {
        private int _first;
    }
}
