namespace GameEngine.Utils;

/// <summary>A listener does not fit the event that it is added to, removed from or called by.</summary>
public sealed class EventException(string message, Exception? inner = null) : Exception(message, inner);
