namespace Platform;

/// <summary>Can exclude its object from the parent's layout.</summary>
public interface ILayoutIgnorer
{
    bool IgnoreLayout { get; }
}
