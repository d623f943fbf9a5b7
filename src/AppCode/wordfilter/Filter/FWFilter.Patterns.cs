namespace WordFilter;

// Regular expressions, which are checked after the words.
internal sealed partial class FWFilter
{
    private FWPattern[]? _patterns;

    public bool IsRegicesMatched(string? input)
    {
        if (input == null)
            return false;

        _lock.EnterReadLock();
        try
        {
            return FindMatches(input, null, isOneEnough: true) != null;
        }
        finally
        {
            _lock.ExitReadLock();
        }
    }

    /// <summary>Adds the first match of each pattern to the ranges, in the order of the patterns.</summary>
    private List<FWRange>? FindMatches(ReadOnlySpan<char> input, List<FWRange>? ranges, bool isOneEnough = false)
    {
        foreach (var pattern in _patterns ?? [])
        {
            if (pattern.FindMatch(input) is not { } match)
                continue;

            (ranges ??= []).Add(match);
            if (isOneEnough)
                break;
        }

        return ranges;
    }
}
