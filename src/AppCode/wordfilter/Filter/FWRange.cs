namespace WordFilter;

/// <summary>A stretch of the text under test.</summary>
internal readonly record struct FWRange(int start, int length) : IComparable<FWRange>
{
    public int CompareTo(FWRange other) => start.CompareTo(other.start);
}
