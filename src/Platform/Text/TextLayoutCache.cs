namespace Platform;

/// <summary>Recently used text layouts of a font.</summary>
internal sealed class TextLayoutCache
{
    /// <summary>The cache has two generations. When the younger one is full, the older one is dropped.</summary>
    private const int MaxCharactersPerGeneration = 50_000;

    private Dictionary<Key, TextLayout> _recentLayouts = [];
    private Dictionary<Key, TextLayout> _olderLayouts = [];
    private int _characterCount;

    public bool TryGet(string text, in TextSettings settings, out TextLayout layout)
    {
        var key = new Key(text, settings);
        if (_recentLayouts.TryGetValue(key, out layout!))
            return true;
        if (!_olderLayouts.TryGetValue(key, out layout!))
            return false;

        Add(key, layout);
        return true;
    }

    public void Add(string text, in TextSettings settings, TextLayout layout) => Add(new Key(text, settings), layout);

    private void Add(in Key key, TextLayout layout)
    {
        if (_characterCount > MaxCharactersPerGeneration)
        {
            (_recentLayouts, _olderLayouts) = (_olderLayouts, _recentLayouts);
            _recentLayouts.Clear();
            _characterCount = 0;
        }

        _characterCount += key.Text.Length + 16;
        _recentLayouts[key] = layout;
    }

    private readonly record struct Key(string Text, TextSettings Settings)
    {
        /// <summary>Hashes only a few characters, since the comparison that follows is faster than hashing a long string.</summary>
        public override int GetHashCode()
        {
            var length = Text.Length;
            var hash = new HashCode();
            hash.Add(length);
            for (var i = 0; i < length; i += 1 + length / 16)
                hash.Add(Text[i]);
            if (length > 0)
                hash.Add(Text[length - 1]);
            hash.Add(Settings.FontSize);
            hash.Add(Settings.Extents);
            hash.Add(Settings.ScaleFactor);
            return hash.ToHashCode();
        }
    }
}
