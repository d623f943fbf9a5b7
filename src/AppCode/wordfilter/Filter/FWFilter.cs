using System.Buffers;

namespace WordFilter;

/// <summary>
/// Finds forbidden words in players' text, even if they are disguised with look-alike characters or inserted symbols. Any thread can change
/// the word lists while others use the filter. A check uses the lists that were current when it began.
/// </summary>
internal sealed partial class FWFilter : IDisposable
{
    /// <summary>White space and symbols that players insert into forbidden words to disguise them.</summary>
    public const string DEFAULT_SKIP_LIST =
        " \t\r\n" +
        "~!@#$%^&*()_+-=【】、[]{}|;':\"，。、《》？" +
        "αβγδεζηθικλμνξοπρστυφχψωΑΒΓΔΕΖΗΘΙΚΛΜΝΞΟΠΡΣΤΥΦΧΨΩ" +
        "。，、；：？！…—·ˉ¨‘’“”々～‖∶＂＇｀｜〃〔〕〈〉《》「」『』．〖〗【】（）［］｛｝" +
        "≈≡≠＝≤≥＜＞≮≯∷±＋－×÷／∫∮∝∞∧∨∑∏∪∩∈∵∴⊥∥∠⌒⊙≌∽√§№☆★○●◎◇◆□℃‰€■△▲※→←↑↓〓¤°＃＆＠＼︿＿￣―♂♀" +
        "┌┍┎┐┑┒┓─┄┈├┝┞┟┠┡┢┣│┆┊┬┭┮┯┰┱┲┳┼┽┾┿╀╁╂╃└┕┖┗┘┙┚┛━┅┉┤┥┦┧┨┩┪┫┃┇┋┴┵┶┷┸┹┺┻╋╊╉╈╇╆╅╄";

    private readonly ReaderWriterLockSlim _lock = new();

    private WordTrie? _blackWords;
    private WordTrie? _whiteWords;
    private WordTrie? _tempWhiteWords;
    private BitSet _skipCharacters = new(char.MaxValue + 1);
    private FilterPattern[]? _patterns;

    public bool UseConvertChinese { get; set; }

    public bool UseConvertNumber { get; set; }

    /// <summary>Whether text is normalized before it is checked. This requires both conversions.</summary>
    public bool UseConvert => UseConvertChinese && UseConvertNumber;

    public bool UseSkipWords { get; set; }

    /// <summary>Maximum skip characters between two characters of a forbidden word.</summary>
    public int MaxSkipLength { get; set; }

    public string? SkipList { get; private set; }

    public bool UseWhiteWords { get; set; }

    public static string? CharacterToNormalString(char c, bool useConvertNumber, bool useConvertChinese) =>
        TextNormalizer.GetReplacementTable(useConvertNumber, useConvertChinese)[c];

    public static string? ToNormalString(string? input, bool useConvertNumber, bool useConvertChinese)
    {
        if (string.IsNullOrEmpty(input))
            return input;

        var buffer = ArrayPool<char>.Shared.Rent(input.Length * 2);
        try
        {
            var table = TextNormalizer.GetReplacementTable(useConvertNumber, useConvertChinese);
            return new string(buffer, 0, TextNormalizer.Write(input, table, buffer));
        }
        finally
        {
            ArrayPool<char>.Shared.Return(buffer);
        }
    }

    public string? CharacterToNormalString(char c) => CharacterToNormalString(c, UseConvertNumber, UseConvertChinese);

    public string? ToNormalString(string? input) => ToNormalString(input, UseConvertNumber, UseConvertChinese);

    /// <summary>Returns the first forbidden part of the input in normalized form; null if the input is clean.</summary>
    public string? IsForbidden(string? input, bool useRegices)
    {
        if (string.IsNullOrEmpty(input))
            return null;

        _lock.EnterReadLock();
        try
        {
            return UseConvert ? IsForbiddenConvert(input, useRegices) : IsForbiddenNotConvert(input, useRegices);
        }
        finally
        {
            _lock.ExitReadLock();
        }
    }

    /// <summary>Does nothing. The filter remains usable.</summary>
    public void Dispose()
    {
    }

    public bool IsRegicesMatched(string? input)
    {
        if (input == null)
            return false;

        _lock.EnterReadLock();
        try
        {
            return FindPatternMatches(input, null, firstOnly: true) != null;
        }
        finally
        {
            _lock.ExitReadLock();
        }
    }

    private string? IsForbiddenConvert(string input, bool useRegices)
    {
        foreach (var c in _blackWords?.StartFilter is { HasSingleCharacterWords: true } ? input : "")
        {
            if (SearchNextBlackCharacter(c) && !(UseWhiteWords && SearchNextWhiteCharacter(c)))
                return c.ToString();
        }

        var buffer = ArrayPool<char>.Shared.Rent(input.Length * 2);
        try
        {
            var length = TextNormalizer.Write(input, TextNormalizer.GetReplacementTable(true, true), buffer);
            return IsForbiddenNotConvert(buffer.AsSpan(0, length), useRegices);
        }
        finally
        {
            ArrayPool<char>.Shared.Return(buffer);
        }
    }

    private string? IsForbiddenNotConvert(ReadOnlySpan<char> input, bool useRegices)
    {
        var ranges = FindForbiddenRanges(input);
        if (UseWhiteWords && _whiteWords != null)
            ranges = RebuildFWRangeForWhiteWords(input, ranges, out _);
        if (ranges is [var first, ..])
            return input.Slice(first.start, first.length).ToString();

        return useRegices && FindPatternMatches(input, null, firstOnly: true) is [var match]
            ? input.Slice(match.start, match.length).ToString()
            : null;
    }

    /// <summary>Adds the first match of each pattern to the ranges, in the order of the patterns.</summary>
    private List<FWRange>? FindPatternMatches(ReadOnlySpan<char> input, List<FWRange>? ranges, bool firstOnly = false)
    {
        foreach (var pattern in _patterns ?? [])
        {
            if (pattern.FindMatch(input) is not { } match)
                continue;

            (ranges ??= []).Add(match);
            if (firstOnly)
                break;
        }

        return ranges;
    }
}

/// <summary>A range of characters in the searched text.</summary>
internal readonly record struct FWRange(int start, int length) : IComparable<FWRange>
{
    public int CompareTo(FWRange other) => start.CompareTo(other.start);
}
