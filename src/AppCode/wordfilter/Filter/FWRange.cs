namespace WordFilter;

/// <summary>A range of characters in the searched text.</summary>
internal readonly record struct FWRange(int start, int length) : IComparable<FWRange>
{
    public int CompareTo(FWRange other) => start.CompareTo(other.start);
}
