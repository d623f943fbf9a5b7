namespace Platform;

/// <summary>A listener that a template stores: a method of an object, called by name.</summary>
public sealed class ListenerEntry
{
    public EngineObject? target;

    /// <summary>A method, or a property to set.</summary>
    public string method = "";

    /// <summary>Handed over instead of the event's own value; none hands that over, if the method takes it.</summary>
    public string? argument;
}
