namespace Platform;

public enum FitMode
{
    /// <summary>Keeps the current size.</summary>
    Unconstrained,
    MinSize,
    PreferredSize,
}
