/// <summary>The drags that an inner scroll view keeps for itself.</summary>
public enum DragDirection
{
    Horizontal,
    Vertical,
    All,
}
