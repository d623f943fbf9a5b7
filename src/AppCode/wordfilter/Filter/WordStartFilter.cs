namespace WordFilter;

/// <summary>
/// Quickly rules out positions at which no word begins, which are nearly all positions in clean text. False positives are possible, so the
/// words still have to be compared. The tables take 320 KB, so they are only worthwhile for a long list that is kept.
/// </summary>
internal sealed class WordStartFilter
{
    private const int HashBits = 20;

    private readonly BitSet _prefixPairs;
    private readonly BitSet _prefixTriples;
    private readonly CharacterRole[] _characterRoles;

    public WordStartFilter()
    {
        (_prefixPairs, _prefixTriples) = (new BitSet(1 << HashBits), new BitSet(1 << HashBits));
        _characterRoles = new CharacterRole[char.MaxValue + 1];
    }

    private WordStartFilter(WordStartFilter source)
    {
        (_prefixPairs, _prefixTriples) = (source._prefixPairs.Copy(), source._prefixTriples.Copy());
        _characterRoles = [.. source._characterRoles];
        HasSingleCharacterWords = source.HasSingleCharacterWords;
    }

    public bool HasSingleCharacterWords { get; private set; }

    public WordStartFilter Copy() => new(this);

    public void Add(ReadOnlySpan<char> word)
    {
        _characterRoles[word[0]] |= CharacterRole.FirstCharacter;
        if (word.Length == 1)
        {
            _characterRoles[word[0]] |= CharacterRole.WholeWord;
            HasSingleCharacterWords = true;
            return;
        }

        _prefixPairs[Hash(word[0], word[1])] = true;
        _prefixTriples[Hash(word[0], word[1], word.Length > 2 ? word[2] : '\0')] = true;
    }

    /// <summary>Returns the next position at which a word may begin. The last character is never ruled out.</summary>
    /// <param name="skipCharacters">Characters that players may insert into a word.</param>
    public int FindWordStart(ReadOnlySpan<char> text, int position, BitSet skipCharacters)
    {
        if (position >= text.Length)
            return position;

        // Use | instead of ||, since the CPU would often mispredict the additional branches.
        var second = text[position];
        var isSkip = skipCharacters[second];
        for (; position + 1 < text.Length; position++)
        {
            var (first, wasSkip) = (second, isSkip);
            second = text[position + 1];
            isSkip = skipCharacters[second];
            if (_prefixPairs[Hash(first, second)] | wasSkip | isSkip | (_characterRoles[first] & CharacterRole.WholeWord) != 0
                && (position + 2 >= text.Length || MayStartWord(skipCharacters, first, second, text[position + 2])))
                break;
        }

        return position;
    }

    private bool MayStartWord(BitSet skipCharacters, char first, char second, char third)
    {
        var role = _characterRoles[first];
        if (skipCharacters[first])
            return role != 0 || skipCharacters[second] || skipCharacters[third]
                || (_characterRoles[second] & CharacterRole.WholeWord) != 0 || _prefixPairs[Hash(second, third)];
        if ((role & CharacterRole.WholeWord) != 0)
            return true;
        if ((role & CharacterRole.FirstCharacter) == 0)
            return false;
        if (_prefixPairs[Hash(first, second)]
            && (skipCharacters[third] || _prefixTriples[Hash(first, second, third)] || _prefixTriples[Hash(first, second, '\0')]))
            return true;
        return skipCharacters[second] && (skipCharacters[third] || _prefixPairs[Hash(first, third)]);
    }

    private static int Hash(char first, char second) => (int)(((uint)first << 16 | second) * 0x9E3779B1u >> (32 - HashBits));

    private static int Hash(char first, char second, char third) =>
        (int)(((ulong)first << 32 | (ulong)second << 16 | third) * 0x9E3779B97F4A7C15 >> (64 - HashBits));

    /// <summary>How a character occurs in the words.</summary>
    [Flags]
    private enum CharacterRole : byte
    {
        FirstCharacter = 1,

        /// <summary>The character alone is a word.</summary>
        WholeWord = 2,
    }
}
