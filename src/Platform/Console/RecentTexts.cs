namespace Platform;

/// <summary>Remembers the last texts that were told, so that their repeats can be left out. Any thread.</summary>
public sealed class RecentTexts(int most)
{
    private readonly Queue<string> _texts = new();

    /// <summary>Whether a text is one of them; another one is added in place of the oldest.</summary>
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
