namespace Platform;

/// <summary>Remembers the latest messages so that repeats can be skipped. Thread-safe.</summary>
public sealed class RecentMessages(int maxMessages)
{
    private readonly Queue<string> _messages = new();

    /// <summary>
    /// Returns whether the message is already known. If not, adds it, and drops the oldest message if there are too many.
    /// </summary>
    public bool ContainsOrAdd(string message)
    {
        lock (_messages)
        {
            if (_messages.Contains(message))
                return true;

            _messages.Enqueue(message);
            if (_messages.Count > maxMessages)
                _messages.Dequeue();
            return false;
        }
    }
}
