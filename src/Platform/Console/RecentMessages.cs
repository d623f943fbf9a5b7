namespace Platform;

/// <summary>Remembers the latest messages, so that repeats can be skipped. Thread-safe.</summary>
public sealed class RecentMessages(int most)
{
    private readonly Queue<string> _texts = new();

    /// <summary>
    /// Returns whether a message is a repeat. If not, remembers it, and forgets the oldest message if there are too many.
    /// </summary>
    public bool IsRepeat(string text)
    {
        lock (_texts)
        {
            if (_texts.Contains(text))
                return true;

            _texts.Enqueue(text);
            if (_texts.Count > most)
                _texts.Dequeue();
            return false;
        }
    }
}
