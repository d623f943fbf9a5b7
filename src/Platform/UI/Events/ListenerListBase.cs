namespace Platform;

/// <summary>What all listener lists share: the listeners that came with a template.</summary>
public abstract class ListenerListBase
{
    /// <summary>Called before those that code has added.</summary>
    public List<ListenerEntry> stored = [];
}
