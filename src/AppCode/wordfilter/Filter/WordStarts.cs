namespace WordFilter;

/// <summary>
/// Tells quickly that no word begins at a place, which is so nearly everywhere in a clean text. Its 320 KB are worth it for a long
/// list that lasts. Where it finds a start, the words still have to be compared.
/// </summary>
internal sealed class WordStarts
{
    private const int MarkBits = 20;

    private readonly BitSet _pairs;
    private readonly BitSet _threes;
    private readonly Role[] _roles;

    public WordStarts()
    {
        (_pairs, _threes) = (new BitSet(1 << MarkBits), new BitSet(1 << MarkBits));
        _roles = new Role[char.MaxValue + 1];
    }

    private WordStarts(WordStarts source)
    {
        (_pairs, _threes) = (source._pairs.Copy(), source._threes.Copy());
        _roles = [.. source._roles];
        HasWholeCharacters = source.HasWholeCharacters;
    }

    /// <summary>What a character is in the words.</summary>
    [Flags]
    private enum Role : byte
    {
        First = 1,

        /// <summary>A word of its own.</summary>
        Whole = 2,
    }

    /// <summary>Whether there is a word of one character.</summary>
    public bool HasWholeCharacters { get; private set; }

    public WordStarts Copy() => new(this);

    public void Add(ReadOnlySpan<char> word)
    {
        _roles[word[0]] |= Role.First;
        if (word.Length == 1)
        {
            _roles[word[0]] |= Role.Whole;
            HasWholeCharacters = true;
            return;
        }

        _pairs[MarkOf(word[0], word[1])] = true;
        _threes[MarkOf(word[0], word[1], word.Length > 2 ? word[2] : '\0')] = true;
    }

    /// <summary>The next place at which a word may begin; the last places always may.</summary>
    /// <param name="skips">Characters that may stand inside a word.</param>
    public int Find(ReadOnlySpan<char> text, int from, BitSet skips)
    {
        if (from >= text.Length)
            return from;

        // Without short cuts: the processor guesses them badly.
        var second = text[from];
        var isSkip = skips[second];
        for (; from + 1 < text.Length; from++)
        {
            var (first, wasSkip) = (second, isSkip);
            second = text[from + 1];
            isSkip = skips[second];
            if (_pairs[MarkOf(first, second)] | wasSkip | isSkip | (_roles[first] & Role.Whole) != 0
                && (from + 2 >= text.Length || MayBegin(skips, first, second, text[from + 2])))
                break;
        }

        return from;
    }

    private bool MayBegin(BitSet skips, char first, char second, char third)
    {
        var role = _roles[first];
        if (skips[first])
            return role != 0 || skips[second] || skips[third] || (_roles[second] & Role.Whole) != 0 || _pairs[MarkOf(second, third)];
        if ((role & Role.Whole) != 0)
            return true;
        if ((role & Role.First) == 0)
            return false;
        if (_pairs[MarkOf(first, second)]
            && (skips[third] || _threes[MarkOf(first, second, third)] || _threes[MarkOf(first, second, '\0')]))
            return true;
        return skips[second] && (skips[third] || _pairs[MarkOf(first, third)]);
    }

    private static int MarkOf(char first, char second) => (int)(((uint)first << 16 | second) * 0x9E3779B1u >> (32 - MarkBits));

    private static int MarkOf(char first, char second, char third) =>
        (int)(((ulong)first << 32 | (ulong)second << 16 | third) * 0x9E3779B97F4A7C15 >> (64 - MarkBits));
}
