namespace GameEngine.Utils;

/// <summary>Thrown if a listener's type doesn't match its event.</summary>
public sealed class EventException(string message, Exception? inner = null) : Exception(message, inner);
