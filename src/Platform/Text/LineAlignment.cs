namespace Platform;

/// <summary>Where the shorter lines of a text begin.</summary>
public enum LineAlignment
{
    Left,
    Center,
    Right,
}
