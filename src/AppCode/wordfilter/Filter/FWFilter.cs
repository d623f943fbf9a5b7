using System.Buffers;

namespace WordFilter;

/// <summary>
/// Finds forbidden words in text that players type, also when they are disguised by look-alikes and by signs between
/// the letters. Any thread may change the lists while others check: a check sees the words present when it began.
/// </summary>
internal sealed partial class FWFilter : IDisposable
{
    private readonly ReaderWriterLockSlim _lock = new();

    private WordTree? _blackWords;
    private WordTree? _whiteWords;
    private WordTree? _tempWhiteWords;
    private BitSet _skips = new(char.MaxValue + 1);

    public bool UseConvertChinese { get; set; }

    public bool UseConvertNumber { get; set; }

    /// <summary>Whether text is brought to its normal form before it is checked; needs both conversions.</summary>
    public bool UseConvert => UseConvertChinese && UseConvertNumber;

    public bool UseSkipWords { get; set; }

    /// <summary>The longest run of skip characters that a forbidden word may hold between two of its characters.</summary>
    public int MaxSkipLength { get; set; }

    public string? SkipList { get; private set; }

    public bool UseWhiteWords { get; set; }

    public static string? CharacterToNormalString(char c, bool useConvertNumber, bool useConvertChinese) =>
        NormalForm.Table(useConvertNumber, useConvertChinese)[c];

    public static string? ToNormalString(string? input, bool useConvertNumber, bool useConvertChinese)
    {
        if (string.IsNullOrEmpty(input))
            return input;

        var buffer = ArrayPool<char>.Shared.Rent(input.Length * 2);
        try
        {
            var table = NormalForm.Table(useConvertNumber, useConvertChinese);
            return new string(buffer, 0, NormalForm.Write(input, table, buffer));
        }
        finally
        {
            ArrayPool<char>.Shared.Return(buffer);
        }
    }

    public string? CharacterToNormalString(char c) => CharacterToNormalString(c, UseConvertNumber, UseConvertChinese);

    public string? ToNormalString(string? input) => ToNormalString(input, UseConvertNumber, UseConvertChinese);

    /// <summary>The first forbidden stretch of a text, in its normal form; none when the text is clean.</summary>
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

    /// <summary>Releases nothing: the filter keeps working.</summary>
    public void Dispose()
    {
    }

    private string? IsForbiddenConvert(string input, bool useRegices)
    {
        foreach (var c in _blackWords?.Starts is { HasWholeCharacters: true } ? input : "")
        {
            if (SearchNextBlackCharacter(c) && !(UseWhiteWords && SearchNextWhiteCharacter(c)))
                return c.ToString();
        }

        var buffer = ArrayPool<char>.Shared.Rent(input.Length * 2);
        try
        {
            var length = NormalForm.Write(input, NormalForm.Table(true, true), buffer);
            return IsForbiddenNotConvert(buffer.AsSpan(0, length), useRegices);
        }
        finally
        {
            ArrayPool<char>.Shared.Return(buffer);
        }
    }

    private string? IsForbiddenNotConvert(ReadOnlySpan<char> input, bool useRegices)
    {
        var ranges = FindRanges(input);
        if (UseWhiteWords && _whiteWords != null)
            ranges = RebuildFWRangeForWhiteWords(input, ranges, out _);
        if (ranges is [var first, ..])
            return input.Slice(first.start, first.length).ToString();

        return useRegices && FindMatches(input, null, isOneEnough: true) is [var match]
            ? input.Slice(match.start, match.length).ToString()
            : null;
    }
}
