namespace Platform;

public enum HorizontalOverflow
{
    /// <summary>Continues on the next line.</summary>
    Wrap,

    /// <summary>Extends beyond the rectangle.</summary>
    Overflow,
}
