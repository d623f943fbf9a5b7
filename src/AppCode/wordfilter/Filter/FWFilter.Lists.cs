namespace WordFilter;

// The word lists. Each change is prepared beside the live list and then put in its place, so that no check has to wait.
internal sealed partial class FWFilter
{
    private const int BlackTreeCapacity = 3000;

    // Held by the one thread that prepares a change, and taken before the lock of the checks. Expressions have their own:
    // they arrive on the main thread just when another one is busy with the words.
    private readonly Lock _preparingWords = new();
    private readonly Lock _preparingRegices = new();

    public void SetBlackWords(IEnumerable<string?>? blackWords) =>
        SetWords(ref _blackWords, new WordTree(BlackTreeCapacity, hasStarts: true), blackWords, keepSkips: false);

    public void AddBlackWord(string? blackWord) => AddWord(ref _blackWords, blackWord, keepSkips: false);

    public void AddBlackWords(IEnumerable<string?>? blackWords) => AddWords(ref _blackWords, blackWords, keepSkips: false);

    public void ClearBlackWords() => ClearWords(ref _blackWords);

    public void SetWhiteWords(IEnumerable<string?>? whiteWords) =>
        SetWords(ref _whiteWords, new WordTree(), whiteWords, keepSkips: true);

    public void AddWhiteWord(string? whiteWord) => AddWord(ref _whiteWords, whiteWord, keepSkips: true);

    public void AddWhilteWords(IEnumerable<string?>? whiteWords) => AddWords(ref _whiteWords, whiteWords, keepSkips: true);

    public void ClearWhiteWords()
    {
        ClearWords(ref _whiteWords);
        SetTempWhiteWords(null);
    }

    /// <summary>Allows further words until they are set again; none drops them. They need a white list to count.</summary>
    public void SetTempWhiteWords(IEnumerable<string?>? whiteWords)
    {
        // Set around every check with such words, so it must not wait for a long list that is being prepared.
        var tree = whiteWords == null ? null : new WordTree();
        if (tree != null)
            Fill(tree, whiteWords, keepSkips: false);
        if (tree != _tempWhiteWords)
            Replace(ref _tempWhiteWords, tree);
    }

    public void SetRegices(IEnumerable<string?>? regices)
    {
        lock (_preparingRegices)
            Replace(ref _patterns, Compile(regices));
    }

    public void AddRegex(string? regexString) => AddRegices([regexString]);

    public void AddRegices(IEnumerable<string?>? regices)
    {
        lock (_preparingRegices)
            Replace(ref _patterns, [.. _patterns ?? [], .. Compile(regices)]);
    }

    /// <summary>Adds those patterns of a list that the filter doesn't hold yet.</summary>
    public void AddNewRegices(IEnumerable<string> regices)
    {
        var known = (_patterns ?? []).Select(static pattern => pattern.ToString()).ToHashSet();
        AddRegices(regices.Where(regex => !known.Contains(regex)));
    }

    public void ClearRegices()
    {
        if (_patterns != null)
            SetRegices(null);
    }

    /// <summary>Sets which characters may stand inside a forbidden word. Words that are in the lists stay as they are.</summary>
    public void InitSkipWords(bool useSkipWords, int maxSkipLength, string? skipList)
    {
        var skips = _skips;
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
            _skips = skips;
        }
        finally
        {
            _lock.ExitWriteLock();
        }
    }

    private static FWPattern[] Compile(IEnumerable<string?>? patterns)
    {
        var regices = new List<FWPattern>();
        foreach (var pattern in patterns ?? [])
        {
            try
            {
                if (pattern != null)
                    regices.Add(new FWPattern(pattern));
            }
            catch (ArgumentException exception)
            {
                // One bad pattern of a list must not cost the others.
                GameConsole.Warn($"The pattern '{pattern}' of the forbidden words is left out: {exception.Message}");
            }
        }

        return [.. regices];
    }

    private void SetWords(ref WordTree? target, WordTree tree, IEnumerable<string?>? words, bool keepSkips)
    {
        lock (_preparingWords)
        {
            Fill(tree, words, keepSkips);
            Replace(ref target, tree);
        }
    }

    private void AddWords(ref WordTree? target, IEnumerable<string?>? words, bool keepSkips)
    {
        lock (_preparingWords)
            SetWords(ref target, target?.Copy() ?? new WordTree(hasStarts: !keepSkips), words, keepSkips);
    }

    /// <summary>Puts a single word into the live tree when it has room: copying it for every word would cost too much.</summary>
    private void AddWord(ref WordTree? target, string? word, bool keepSkips)
    {
        lock (_preparingWords)
        {
            if (word == null || target == null || !target.HasRoomFor(word.Length * 2))
            {
                AddWords(ref target, [word], keepSkips);
                return;
            }

            _lock.EnterWriteLock();
            try
            {
                AddKeyWordTo(target, word, keepSkips);
            }
            finally
            {
                _lock.ExitWriteLock();
            }
        }
    }

    private void ClearWords(ref WordTree? target)
    {
        lock (_preparingWords)
        {
            if (target != null)
                Replace(ref target, new WordTree(hasStarts: target.Starts != null));
        }
    }

    private void Replace<T>(ref T target, T value)
    {
        _lock.EnterWriteLock();
        try
        {
            target = value;
        }
        finally
        {
            _lock.ExitWriteLock();
        }
    }

    private void Fill(WordTree tree, IEnumerable<string?>? words, bool keepSkips)
    {
        foreach (var word in words ?? [])
        {
            if (word != null)
                AddKeyWordTo(tree, word, keepSkips);
        }
    }

    /// <summary>Adds a word in the form in which text is checked; a single character stays as it is typed.</summary>
    private void AddKeyWordTo(WordTree tree, string word, bool keepSkips)
    {
        if (word.Length == 1)
        {
            tree.Add(word);
            return;
        }

        var forms = NormalForm.Table(UseConvertNumber, UseConvertChinese);
        var skips = _skips;
        var form = word.Length <= 64 ? stackalloc char[128] : new char[word.Length * 2];
        var length = 0;
        foreach (var c in word)
        {
            var replacement = forms[c];
            if (replacement == null)
            {
                if (keepSkips || !skips[c])
                    form[length++] = c;
                continue;
            }

            foreach (var r in replacement)
            {
                if (!skips[r])
                    form[length++] = r;
            }
        }

        tree.Add(form[..length]);
    }
}
