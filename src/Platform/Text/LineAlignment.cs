namespace Platform;

/// <summary>Horizontal alignment of lines of text.</summary>
public enum LineAlignment
{
    Left,
    Center,
    Right,
}
