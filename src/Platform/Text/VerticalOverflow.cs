namespace Platform;

public enum VerticalOverflow
{
    /// <summary>Leaves out the lines that do not fit.</summary>
    Truncate,

    /// <summary>Runs out of the rectangle.</summary>
    Overflow,
}
