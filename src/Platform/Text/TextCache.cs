namespace Platform;

/// <summary>The latest layouts of a font's texts. Those that were not asked for in a while go.</summary>
internal sealed class TextCache
{
    /// <summary>Characters in one generation; two are kept.</summary>
    private const int MostCharacters = 50_000;

    private Dictionary<Key, TextLayout> _young = [];
    private Dictionary<Key, TextLayout> _old = [];
    private int _characters;

    public bool TryGet(string text, in TextSettings settings, out TextLayout layout)
    {
        var key = new Key(text, settings);
        if (_young.TryGetValue(key, out layout!))
            return true;
        if (!_old.TryGetValue(key, out layout!))
            return false;

        Add(key, layout);
        return true;
    }

    public void Add(string text, in TextSettings settings, TextLayout layout) => Add(new Key(text, settings), layout);

    private void Add(in Key key, TextLayout layout)
    {
        if (_characters > MostCharacters)
        {
            (_young, _old) = (_old, _young);
            _young.Clear();
            _characters = 0;
        }

        _characters += key.Text.Length + 16;
        _young[key] = layout;
    }

    private readonly record struct Key(string Text, TextSettings Settings)
    {
        /// <summary>Reads a few characters only: the comparison that follows is faster than hashing a long text.</summary>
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
