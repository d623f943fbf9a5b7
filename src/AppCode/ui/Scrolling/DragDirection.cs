/// <summary>Direction of the drags that an inner scroll view handles itself. The outer view gets all others.</summary>
public enum DragDirection
{
    Horizontal,
    Vertical,
    All,
}
