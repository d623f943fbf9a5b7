namespace Platform;

/// <summary>Base class of listener lists. Contains the listeners from the template.</summary>
public abstract class ListenerListBase
{
    /// <summary>Called before the listeners that code has added.</summary>
    public List<ListenerEntry> stored = [];
}
