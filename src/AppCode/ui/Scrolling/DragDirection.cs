/// <summary>Which drags an inner scroll view handles itself. The outer one gets all others.</summary>
public enum DragDirection
{
    Horizontal,
    Vertical,
    All,
}
