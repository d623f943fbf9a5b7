namespace Platform;

/// <summary>Where the arrow keys lead from a control.</summary>
public sealed class Navigation
{
    public NavigationMode mode;
    public Selectable? left;
    public Selectable? up;
    public Selectable? right;
    public Selectable? down;
}
