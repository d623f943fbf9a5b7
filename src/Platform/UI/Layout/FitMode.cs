namespace Platform;

public enum FitMode
{
    /// <summary>The size stays as it is.</summary>
    Unconstrained,
    MinSize,
    PreferredSize,
}
