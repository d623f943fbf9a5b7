namespace Platform;

/// <summary>Remembers the latest messages so that repeats can be skipped. Thread-safe.</summary>
public sealed class RecentMessages(int maxMessages)
{
    private readonly Queue<string> _messages = new();

    /// <summary>
    /// Returns whether a message is a repeat. If not, remembers it, and forgets the oldest message if there are too many.
    /// </summary>
    public bool IsRepeat(string text)
    {
        lock (_messages)
        {
            if (_messages.Contains(text))
                return true;

            _messages.Enqueue(text);
            if (_messages.Count > maxMessages)
                _messages.Dequeue();
            return false;
        }
    }
}
