namespace Platform;

public enum HorizontalOverflow
{
    /// <summary>Goes on in the next line.</summary>
    Wrap,

    /// <summary>Runs out of the rectangle.</summary>
    Overflow,
}
