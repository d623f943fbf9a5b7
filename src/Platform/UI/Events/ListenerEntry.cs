namespace Platform;

/// <summary>A listener that is stored in a template: a method of an object, called by name.</summary>
public sealed class ListenerEntry
{
    public EngineObject? target;

    /// <summary>Name of a method, or of a property to set.</summary>
    public string method = "";

    /// <summary>Passed instead of the event's own value. If null, a method with a parameter receives the event's value.</summary>
    public string? argument;
}
