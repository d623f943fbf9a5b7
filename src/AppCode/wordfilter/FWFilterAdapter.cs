namespace WordFilter;

/// <summary>The scripts' way to the one filter of the process. Before its start, every text is clean.</summary>
[LuaVisible]
public static partial class FWFilterAdapter
{
    private static FWFilter? s_Filter;

    public static bool UseConvertNumber
    {
        get => s_Filter?.UseConvertNumber ?? false;
        set => s_Filter?.UseConvertNumber = value;
    }

    public static bool UseConvertChinese
    {
        get => s_Filter?.UseConvertChinese ?? false;
        set => s_Filter?.UseConvertChinese = value;
    }

    public static bool UseWhiteWords
    {
        get => s_Filter?.UseWhiteWords ?? false;
        set => s_Filter?.UseWhiteWords = value;
    }

    public static int MaxSkipLength
    {
        get => s_Filter?.MaxSkipLength ?? 0;
        set => s_Filter?.MaxSkipLength = value;
    }

    public static bool UseSkipWords => s_Filter?.UseSkipWords ?? false;

    public static string? SkipList => s_Filter?.SkipList;

    /// <summary>Makes the filter; a later call changes nothing.</summary>
    /// <param name="skipList">The skip characters; none for the built-in list.</param>
    public static void Init(
        bool useConvertNumber, bool useConvertChinese, bool useWhiteWords,
        bool useSkipWords, int maxSkipLength, string? skipList)
    {
        if (s_Filter != null)
            return;

        s_Filter = new FWFilter
        {
            UseConvertNumber = useConvertNumber,
            UseConvertChinese = useConvertChinese,
            UseWhiteWords = useWhiteWords,
        };
        if (useSkipWords)
            s_Filter.InitSkipWords(true, maxSkipLength, skipList ?? FWFilter.DEFAULT_SKIP_LIST);
    }

    /// <summary>The first forbidden stretch of a text, or none.</summary>
    /// <param name="extraWhiteWords">Allowed words that count for this call only.</param>
    public static string? IsForbidden(string? input, bool useRegices, string[]? extraWhiteWords)
    {
        if (s_Filter == null)
            return null;

        s_Filter.SetTempWhiteWords(extraWhiteWords);
        var forbidden = s_Filter.IsForbidden(input, useRegices);
        s_Filter.SetTempWhiteWords(null);
        return forbidden;
    }

    /// <param name="replaceChar">Its first character masks; none for a star.</param>
    /// <param name="replaceString">Stands for each whole forbidden stretch in place of the character.</param>
    /// <param name="extraWhiteWords">Allowed words that count for this call only.</param>
    public static string? ReplaceForbidden(
        string? input, string? replaceChar, string? replaceString, bool useRegices, string[]? extraWhiteWords)
    {
        if (s_Filter == null)
            return input;

        var mask = string.IsNullOrEmpty(replaceChar) ? '*' : replaceChar[0];
        s_Filter.SetTempWhiteWords(extraWhiteWords);
        var masked = s_Filter.ReplaceForbidden(input, mask, replaceString, useRegices);
        s_Filter.SetTempWhiteWords(null);
        return masked;
    }

    public static bool IsRegicesMatched(string? input) => s_Filter?.IsRegicesMatched(input) ?? false;

    public static string? ToNormalString(string? input) => ToNormalString(input, UseConvertNumber, UseConvertChinese);

    public static string? ToNormalString(string? input, bool useConvertNumber, bool useConvertChinese) =>
        FWFilter.ToNormalString(input, useConvertNumber, useConvertChinese);

    public static void SetBlackWords(string[]? blackWords) => s_Filter?.SetBlackWords(blackWords);

    public static void AddBlackWord(string? blackWord) => s_Filter?.AddBlackWord(blackWord);

    public static void AddBlackWords(string[]? blackWords) => s_Filter?.AddBlackWords(blackWords);

    public static void ClearBlackWords() => s_Filter?.ClearBlackWords();

    public static void SetWhiteWords(string[]? whiteWords) => s_Filter?.SetWhiteWords(whiteWords);

    public static void AddWhiteWord(string? whiteWord) => s_Filter?.AddWhiteWord(whiteWord);

    public static void AddWhiteWords(string[]? whiteWords) => s_Filter?.AddWhilteWords(whiteWords);

    public static void ClearWhiteWords() => s_Filter?.ClearWhiteWords();

    public static void SetRegices(string[]? regices) => s_Filter?.SetRegices(regices);

    public static void AddRegex(string? regexString) => s_Filter?.AddRegex(regexString);

    public static void AddRegices(string[]? regices) => s_Filter?.AddRegices(regices);

    public static void ClearRegices() => s_Filter?.ClearRegices();

    public static void InitSkipWords(bool useSkipWords, int maxSkipLength, string? skipList) =>
        s_Filter?.InitSkipWords(useSkipWords, maxSkipLength, skipList);

    /// <summary>Releases nothing: the filter keeps answering.</summary>
    public static void Dispose() => s_Filter?.Dispose();
}
