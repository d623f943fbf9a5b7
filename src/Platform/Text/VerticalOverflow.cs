namespace Platform;

public enum VerticalOverflow
{
    /// <summary>Leaves out the lines that don't fit.</summary>
    Truncate,

    /// <summary>Extends beyond the rectangle.</summary>
    Overflow,
}
