namespace Platform;

/// <summary>The controls that the arrow keys select.</summary>
public sealed class Navigation
{
    public NavigationMode mode;
    public Selectable? left;
    public Selectable? up;
    public Selectable? right;
    public Selectable? down;
}
