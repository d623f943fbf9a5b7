namespace Platform;

/// <summary>Horizontal alignment of lines of text.</summary>
public enum HorizontalAlignment
{
    Left,
    Center,
    Right,
}
