namespace Platform;

public sealed class EventEntry
{
    public UiEventKind kind;
    public List<ListenerEntry> listeners = [];
}
