namespace WordFilter;

/// <summary>
/// Quickly rules out positions at which no word begins, which are nearly all positions in clean text. False positives are possible, so the
/// words still have to be compared. The tables take 320 KB, so they are only worthwhile for a long list that is kept.
/// </summary>
internal sealed class PrefixFilter
{
    private const int HashBits = 20;

    private readonly BitSet _pairs;
    private readonly BitSet _triples;
    private readonly Role[] _roles;

    public PrefixFilter()
    {
        (_pairs, _triples) = (new BitSet(1 << HashBits), new BitSet(1 << HashBits));
        _roles = new Role[char.MaxValue + 1];
    }

    private PrefixFilter(PrefixFilter source)
    {
        (_pairs, _triples) = (source._pairs.Copy(), source._triples.Copy());
        _roles = [.. source._roles];
        HasSingleCharacterWords = source.HasSingleCharacterWords;
    }

    /// <summary>Whether any word has only one character.</summary>
    public bool HasSingleCharacterWords { get; private set; }

    public PrefixFilter Copy() => new(this);

    public void Add(ReadOnlySpan<char> word)
    {
        _roles[word[0]] |= Role.First;
        if (word.Length == 1)
        {
            _roles[word[0]] |= Role.Whole;
            HasSingleCharacterWords = true;
            return;
        }

        _pairs[Hash(word[0], word[1])] = true;
        _triples[Hash(word[0], word[1], word.Length > 2 ? word[2] : '\0')] = true;
    }

    /// <summary>Returns the next position at which a word may begin. The last character is never ruled out.</summary>
    /// <param name="skips">Characters that players may insert into a word.</param>
    public int FindWordStart(ReadOnlySpan<char> text, int from, BitSet skips)
    {
        if (from >= text.Length)
            return from;

        // Use | instead of ||, since the CPU would often mispredict the additional branches.
        var second = text[from];
        var isSkip = skips[second];
        for (; from + 1 < text.Length; from++)
        {
            var (first, wasSkip) = (second, isSkip);
            second = text[from + 1];
            isSkip = skips[second];
            if (_pairs[Hash(first, second)] | wasSkip | isSkip | (_roles[first] & Role.Whole) != 0
                && (from + 2 >= text.Length || MayBegin(skips, first, second, text[from + 2])))
                break;
        }

        return from;
    }

    private bool MayBegin(BitSet skips, char first, char second, char third)
    {
        var role = _roles[first];
        if (skips[first])
            return role != 0 || skips[second] || skips[third] || (_roles[second] & Role.Whole) != 0 || _pairs[Hash(second, third)];
        if ((role & Role.Whole) != 0)
            return true;
        if ((role & Role.First) == 0)
            return false;
        if (_pairs[Hash(first, second)]
            && (skips[third] || _triples[Hash(first, second, third)] || _triples[Hash(first, second, '\0')]))
            return true;
        return skips[second] && (skips[third] || _pairs[Hash(first, third)]);
    }

    private static int Hash(char first, char second) => (int)(((uint)first << 16 | second) * 0x9E3779B1u >> (32 - HashBits));

    private static int Hash(char first, char second, char third) =>
        (int)(((ulong)first << 32 | (ulong)second << 16 | third) * 0x9E3779B97F4A7C15 >> (64 - HashBits));

    /// <summary>How a character occurs in the words.</summary>
    [Flags]
    private enum Role : byte
    {
        First = 1,

        /// <summary>The character alone is a word.</summary>
        Whole = 2,
    }
}
