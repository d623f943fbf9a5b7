namespace WordFilter;

// Search for forbidden and allowed words. Callers must hold the read lock.
internal sealed partial class FWFilter
{
    private const byte NoFlag = 0;
    private const byte ForbiddenFlag = 1;
    private const byte AllowedFlag = 2;
    private const byte RecheckFlag = 3;

    private static readonly BitSet s_noSkipCharacters = new(char.MaxValue + 1);

    /// <summary>Returns all forbidden ranges from left to right, regardless of the white list; null if there are none.</summary>
    private List<FWRange>? FindForbiddenRanges(ReadOnlySpan<char> input)
    {
        if (_blackWords is not { StartFilter: { } starts })
            return null;

        var skips = UseSkipWords ? _skipCharacters : s_noSkipCharacters;
        List<FWRange>? ranges = null;
        for (var pos = 0; pos < input.Length;)
        {
            pos = starts.FindWordStart(input, pos, skips);
            var length = SearchNextBlackKeyword(input, pos);
            if (length > 0)
                (ranges ??= []).Add(new FWRange(pos, length));
            pos += Math.Max(length, 1);
        }

        return ranges;
    }

    /// <summary>
    /// Removes the ranges that overlap with allowed words, and searches the rest of these ranges for shorter forbidden words.
    /// </summary>
    /// <param name="flags">A flag for each character; null if there were no ranges.</param>
    private List<FWRange>? RebuildFWRangeForWhiteWords(ReadOnlySpan<char> input, List<FWRange>? forbidden, out byte[]? flags)
    {
        flags = null;
        if (forbidden == null)
            return null;

        flags = new byte[input.Length];
        for (var pos = 0; pos < input.Length;)
        {
            var length = SearchNextWhiteKeyword(input, pos);
            flags.AsSpan(pos, length).Fill(AllowedFlag);
            pos += Math.Max(length, 1);
        }

        var rebuilt = new List<FWRange>();
        foreach (var range in forbidden)
        {
            var rangeFlags = flags.AsSpan(range.start, range.length);
            if (!rangeFlags.ContainsAnyExcept(NoFlag))
                rebuilt.Add(range);
            rangeFlags.Replace(NoFlag, RecheckFlag);
        }

        for (var pos = 0; pos < input.Length; pos++)
        {
            if (flags[pos] != RecheckFlag)
                continue;

            var length = SearchNextBlackKeyword(input, pos);
            if (length > 0)
            {
                flags.AsSpan(pos, length).Fill(ForbiddenFlag);
                rebuilt.Add(new FWRange(pos, length));
            }
        }

        rebuilt.Sort();
        return rebuilt;
    }

    /// <summary>
    /// Returns the length of the match at a position, or 0 if no forbidden word starts there. If the text continues like a longer
    /// forbidden word, that part is included, even if the longer word is incomplete.
    /// </summary>
    private int SearchNextBlackKeyword(ReadOnlySpan<char> input, int beginIndex)
    {
        var trie = _blackWords;
        if (trie == null)
            return 0;

        var node = WordTrie.Root;
        var pos = beginIndex;
        var seenEnd = false;
        while (pos < input.Length)
        {
            var next = trie.FindChild(node, input[pos]);
            if (next == WordTrie.None)
            {
                var skipped = GetSkipWordsLength(trie, node, input, pos);
                if (skipped == 0)
                    break;

                pos += skipped;
                next = trie.FindChild(node, input[pos]);
            }

            pos++;
            node = next;
            seenEnd |= trie.IsWordEnd(node);
        }

        return seenEnd ? pos - beginIndex : 0;
    }

    /// <summary>Returns the number of skip characters before the next character that continues the word; 0 if there is none.</summary>
    private int GetSkipWordsLength(WordTrie trie, int node, ReadOnlySpan<char> input, int index)
    {
        if (!UseSkipWords)
            return 0;

        for (var i = index; i - index < MaxSkipLength && i + 1 < input.Length && _skipCharacters[input[i]]; i++)
        {
            if (trie.FindChild(node, input[i + 1]) != WordTrie.None)
                return i + 1 - index;
        }

        return 0;
    }

    private int SearchNextWhiteKeyword(ReadOnlySpan<char> input, int beginIndex)
    {
        var length = SearchNextWhiteKeyword(_whiteWords, input, beginIndex);
        return length > 0 ? length : SearchNextWhiteKeyword(_tempWhiteWords, input, beginIndex);
    }

    private static int SearchNextWhiteKeyword(WordTrie? trie, ReadOnlySpan<char> input, int beginIndex)
    {
        if (trie == null)
            return 0;

        var node = WordTrie.Root;
        var pos = beginIndex;
        var seenEnd = false;
        for (; pos < input.Length; pos++)
        {
            node = trie.FindChild(node, input[pos]);
            if (node == WordTrie.None)
                break;

            seenEnd |= trie.IsWordEnd(node);
        }

        return seenEnd ? pos - beginIndex : 0;
    }

    private bool SearchNextBlackCharacter(char c) => _blackWords != null && _blackWords.IsWord(c);

    private bool SearchNextWhiteCharacter(char c) =>
        _whiteWords != null && (_whiteWords.IsWord(c) || (_tempWhiteWords != null && _tempWhiteWords.IsWord(c)));
}
