namespace Platform;

/// <summary>Can take its object out of the parent's layout.</summary>
public interface ILayoutIgnorer
{
    bool IgnoreLayout { get; }
}
