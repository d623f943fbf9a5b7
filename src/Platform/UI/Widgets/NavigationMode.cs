namespace Platform;

public enum NavigationMode
{
    None,

    /// <summary>The arrow keys lead to the controls that are named.</summary>
    Explicit,
}
