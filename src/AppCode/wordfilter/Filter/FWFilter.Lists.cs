namespace WordFilter;

// Changes to the word lists. Most of them build a new list first and then swap it in so that checks don't have to wait.
internal sealed partial class FWFilter
{
    private const int BlackWordTrieCapacity = 3000;

    // These locks serialize changes and are always acquired before _lock. The patterns have their own lock, because the main thread adds
    // them while another thread is still preparing the words.
    private readonly Lock _wordChangeLock = new();
    private readonly Lock _patternChangeLock = new();

    public void SetBlackWords(IEnumerable<string?>? blackWords) =>
        SetWords(ref _blackWords, new WordTrie(BlackWordTrieCapacity, hasStartFilter: true), blackWords, keepSkipCharacters: false);

    public void AddBlackWord(string? blackWord) => AddWord(ref _blackWords, blackWord, keepSkipCharacters: false);

    public void AddBlackWords(IEnumerable<string?>? blackWords) => AddWords(ref _blackWords, blackWords, keepSkipCharacters: false);

    public void ClearBlackWords() => ClearWords(ref _blackWords);

    public void SetWhiteWords(IEnumerable<string?>? whiteWords) =>
        SetWords(ref _whiteWords, new WordTrie(), whiteWords, keepSkipCharacters: true);

    public void AddWhiteWord(string? whiteWord) => AddWord(ref _whiteWords, whiteWord, keepSkipCharacters: true);

    public void AddWhilteWords(IEnumerable<string?>? whiteWords) => AddWords(ref _whiteWords, whiteWords, keepSkipCharacters: true);

    public void ClearWhiteWords()
    {
        ClearWords(ref _whiteWords);
        SetTempWhiteWords(null);
    }

    /// <summary>Replaces the additional allowed words; null removes them. They have no effect without a white list.</summary>
    public void SetTempWhiteWords(IEnumerable<string?>? whiteWords)
    {
        // Don't wait for _wordChangeLock here, since this is called for every check that has additional words.
        var trie = whiteWords == null ? null : new WordTrie();
        if (trie != null)
            AddWordsToTrie(trie, whiteWords, keepSkipCharacters: false);
        if (trie != _tempWhiteWords)
            Replace(ref _tempWhiteWords, trie);
    }

    public void SetRegices(IEnumerable<string?>? regices)
    {
        lock (_patternChangeLock)
            Replace(ref _patterns, CompilePatterns(regices));
    }

    public void AddRegex(string? regexString) => AddRegices([regexString]);

    public void AddRegices(IEnumerable<string?>? regices)
    {
        lock (_patternChangeLock)
            Replace(ref _patterns, [.. _patterns ?? [], .. CompilePatterns(regices)]);
    }

    /// <summary>Adds the patterns that aren't in the filter yet.</summary>
    public void AddNewRegices(IEnumerable<string> regices)
    {
        var existing = (_patterns ?? []).Select(static pattern => pattern.ToString()).ToHashSet();
        AddRegices(regices.Where(regex => !existing.Contains(regex)));
    }

    public void ClearRegices()
    {
        if (_patterns != null)
            SetRegices(null);
    }

    /// <summary>Sets the characters that players may insert into forbidden words. Words that were added before aren't updated.</summary>
    public void InitSkipWords(bool useSkipWords, int maxSkipLength, string? skipList)
    {
        var skips = _skipCharacters;
        if (useSkipWords)
        {
            skips = new BitSet(char.MaxValue + 1);
            foreach (var c in skipList ?? "")
                skips[c] = true;
        }

        _lock.EnterWriteLock();
        try
        {
            UseSkipWords = useSkipWords;
            MaxSkipLength = maxSkipLength;
            SkipList = skipList;
            _skipCharacters = skips;
        }
        finally
        {
            _lock.ExitWriteLock();
        }
    }

    private static FilterPattern[] CompilePatterns(IEnumerable<string?>? patterns)
    {
        var regices = new List<FilterPattern>();
        foreach (var pattern in patterns ?? [])
        {
            try
            {
                if (pattern != null)
                    regices.Add(new FilterPattern(pattern));
            }
            catch (ArgumentException exception)
            {
                // Skip invalid patterns so that the others in the list still work.
                GameConsole.Warn($"The pattern '{pattern}' of the forbidden words is ignored: {exception.Message}");
            }
        }

        return [.. regices];
    }

    private void SetWords(ref WordTrie? currentTrie, WordTrie newTrie, IEnumerable<string?>? words, bool keepSkipCharacters)
    {
        lock (_wordChangeLock)
        {
            AddWordsToTrie(newTrie, words, keepSkipCharacters);
            Replace(ref currentTrie, newTrie);
        }
    }

    private void AddWords(ref WordTrie? currentTrie, IEnumerable<string?>? words, bool keepSkipCharacters)
    {
        lock (_wordChangeLock)
            SetWords(ref currentTrie, currentTrie?.Copy() ?? new WordTrie(hasStartFilter: !keepSkipCharacters), words, keepSkipCharacters);
    }

    /// <summary>Adds a word to the current trie if its table has space, since copying the trie for each word would be too slow.</summary>
    private void AddWord(ref WordTrie? currentTrie, string? word, bool keepSkipCharacters)
    {
        lock (_wordChangeLock)
        {
            if (word == null || currentTrie == null || !currentTrie.HasCapacityFor(word.Length * 2))
            {
                AddWords(ref currentTrie, [word], keepSkipCharacters);
                return;
            }

            _lock.EnterWriteLock();
            try
            {
                AddKeyWordTo(currentTrie, word, keepSkipCharacters);
            }
            finally
            {
                _lock.ExitWriteLock();
            }
        }
    }

    private void ClearWords(ref WordTrie? currentTrie)
    {
        lock (_wordChangeLock)
        {
            if (currentTrie != null)
                Replace(ref currentTrie, new WordTrie(hasStartFilter: currentTrie.StartFilter != null));
        }
    }

    private void Replace<T>(ref T target, T newValue)
    {
        _lock.EnterWriteLock();
        try
        {
            target = newValue;
        }
        finally
        {
            _lock.ExitWriteLock();
        }
    }

    private void AddWordsToTrie(WordTrie trie, IEnumerable<string?>? words, bool keepSkipCharacters)
    {
        foreach (var word in words ?? [])
        {
            if (word != null)
                AddKeyWordTo(trie, word, keepSkipCharacters);
        }
    }

    /// <summary>
    /// Adds the normalized form of a word, since text is normalized before it is checked. Single characters are added unchanged.
    /// </summary>
    /// <param name="keepSkipCharacters">Whether to keep skip characters that normalization doesn't replace.</param>
    private void AddKeyWordTo(WordTrie trie, string word, bool keepSkipCharacters)
    {
        if (word.Length == 1)
        {
            trie.Add(word);
            return;
        }

        var replacements = TextNormalizer.GetReplacementTable(UseConvertNumber, UseConvertChinese);
        var skips = _skipCharacters;
        var normalized = word.Length <= 64 ? stackalloc char[128] : new char[word.Length * 2];
        var length = 0;
        foreach (var c in word)
        {
            var replacement = replacements[c];
            if (replacement == null)
            {
                if (keepSkipCharacters || !skips[c])
                    normalized[length++] = c;
                continue;
            }

            foreach (var r in replacement)
            {
                if (!skips[r])
                    normalized[length++] = r;
            }
        }

        trie.Add(normalized[..length]);
    }
}
