namespace Platform;

/// <summary>What is called at one kind of event.</summary>
public sealed class EventEntry
{
    public UiEventKind kind;
    public List<ListenerEntry> listeners = [];
}
