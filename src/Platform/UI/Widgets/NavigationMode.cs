namespace Platform;

public enum NavigationMode
{
    None,

    /// <summary>The arrow keys select the controls that are set in <see cref="Navigation"/>.</summary>
    Explicit,
}
