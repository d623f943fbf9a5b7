namespace Platform;

public partial class Selectable
{
    [Saved]
    public Navigation Navigation { get; set; } = new();

    public virtual void OnMove(MoveEvent eventData)
    {
        var next = Navigation.mode == NavigationMode.None ? null : FindNext(eventData.Direction);
        if (next != null && next.IsActive())
            next.Select();
    }

    /// <summary>Returns the next control in a direction, or null.</summary>
    protected Selectable? FindNext(MoveDirection direction) => direction switch
    {
        MoveDirection.Left => Navigation.left,
        MoveDirection.Up => Navigation.up,
        MoveDirection.Right => Navigation.right,
        MoveDirection.Down => Navigation.down,
        _ => null,
    };
}
