using System.Collections;
using GameEngine.Utils;
using Plugins.Utils;

namespace WordFilter;

/// <summary>Gives scripts access to the text filter. All text counts as clean until <see cref="Init"/> is called.</summary>
[LuaVisible]
public static class FWFilterAdapter
{
    private const string WordListBundlePath = "Data/tcmisc.assetbundle";
    private const string WordListPath = "Data/tcmisc.dat";
    private const string RegexBundlePath = "Data/trmisc.assetbundle";
    private const string RegexPath = "Data/trmisc.dat";

    private static FWFilter? s_filter;

    public static bool UseConvertNumber
    {
        get => s_filter?.UseConvertNumber ?? false;
        set => s_filter?.UseConvertNumber = value;
    }

    public static bool UseConvertChinese
    {
        get => s_filter?.UseConvertChinese ?? false;
        set => s_filter?.UseConvertChinese = value;
    }

    public static bool UseWhiteWords
    {
        get => s_filter?.UseWhiteWords ?? false;
        set => s_filter?.UseWhiteWords = value;
    }

    public static int MaxSkipLength
    {
        get => s_filter?.MaxSkipLength ?? 0;
        set => s_filter?.MaxSkipLength = value;
    }

    public static bool UseSkipWords => s_filter?.UseSkipWords ?? false;

    public static string? SkipList => s_filter?.SkipList;

    public static string? FilterUrl { get; private set; }

    public static string? RegexUrl { get; private set; }

    public static string? SecretKey { get; private set; }

    /// <summary>The files that contain the downloaded lists.</summary>
    internal static string[] CachedListPaths => [$"{FileUtils.resRoot}/{WordListPath}", $"{FileUtils.resRoot}/{RegexPath}"];

    /// <summary>Creates the filter. Further calls have no effect.</summary>
    /// <param name="skipList">The characters that may be inserted into forbidden words; null for the default list.</param>
    public static void Init(
        bool useConvertNumber, bool useConvertChinese, bool useWhiteWords,
        bool useSkipWords, int maxSkipLength, string? skipList)
    {
        if (s_filter != null)
            return;

        s_filter = new FWFilter
        {
            UseConvertNumber = useConvertNumber,
            UseConvertChinese = useConvertChinese,
            UseWhiteWords = useWhiteWords,
        };
        if (useSkipWords)
            s_filter.InitSkipWords(true, maxSkipLength, skipList ?? FWFilter.DEFAULT_SKIP_LIST);
    }

    /// <summary>Returns the first forbidden part of the input; null if the input is clean.</summary>
    /// <param name="extraWhiteWords">Words that are allowed in this call only.</param>
    public static string? IsForbidden(string? input, bool useRegices, string[]? extraWhiteWords)
    {
        if (s_filter == null)
            return null;

        s_filter.SetTempWhiteWords(extraWhiteWords);
        var forbidden = s_filter.IsForbidden(input, useRegices);
        s_filter.SetTempWhiteWords(null);
        return forbidden;
    }

    /// <param name="replaceChar">Its first character replaces each forbidden character. Defaults to an asterisk.</param>
    /// <param name="replaceString">Replaces each forbidden part as a whole. If null, <paramref name="replaceChar"/> is used.</param>
    /// <param name="extraWhiteWords">Words that are allowed in this call only.</param>
    public static string? ReplaceForbidden(
        string? input, string? replaceChar, string? replaceString, bool useRegices, string[]? extraWhiteWords)
    {
        if (s_filter == null)
            return input;

        var mask = string.IsNullOrEmpty(replaceChar) ? '*' : replaceChar[0];
        s_filter.SetTempWhiteWords(extraWhiteWords);
        var masked = s_filter.ReplaceForbidden(input, mask, replaceString, useRegices);
        s_filter.SetTempWhiteWords(null);
        return masked;
    }

    public static bool IsRegicesMatched(string? input) => s_filter?.IsRegicesMatched(input) ?? false;

    public static string? ToNormalString(string? input) => ToNormalString(input, UseConvertNumber, UseConvertChinese);

    public static string? ToNormalString(string? input, bool useConvertNumber, bool useConvertChinese) =>
        FWFilter.ToNormalString(input, useConvertNumber, useConvertChinese);

    public static void SetBlackWords(string[]? blackWords) => s_filter?.SetBlackWords(blackWords);

    public static void AddBlackWord(string? blackWord) => s_filter?.AddBlackWord(blackWord);

    public static void AddBlackWords(string[]? blackWords) => s_filter?.AddBlackWords(blackWords);

    public static void ClearBlackWords() => s_filter?.ClearBlackWords();

    public static void SetWhiteWords(string[]? whiteWords) => s_filter?.SetWhiteWords(whiteWords);

    public static void AddWhiteWord(string? whiteWord) => s_filter?.AddWhiteWord(whiteWord);

    public static void AddWhiteWords(string[]? whiteWords) => s_filter?.AddWhilteWords(whiteWords);

    public static void ClearWhiteWords() => s_filter?.ClearWhiteWords();

    public static void SetRegices(string[]? regices) => s_filter?.SetRegices(regices);

    public static void AddRegex(string? regexString) => s_filter?.AddRegex(regexString);

    public static void AddRegices(string[]? regices) => s_filter?.AddRegices(regices);

    public static void ClearRegices() => s_filter?.ClearRegices();

    public static void InitSkipWords(bool useSkipWords, int maxSkipLength, string? skipList) =>
        s_filter?.InitSkipWords(useSkipWords, maxSkipLength, skipList);

    /// <summary>Does nothing. The filter remains usable.</summary>
    public static void Dispose() => s_filter?.Dispose();

    /// <summary>Adds both lists to the filter. Downloads them first if the server has newer versions.</summary>
    /// <param name="filterUrl">The URL of the forbidden words; null or empty if there is no server.</param>
    /// <param name="regexUrl">The URL of the forbidden patterns; null or empty if there is no server.</param>
    /// <param name="secretKey">The secret with which the lists are encrypted.</param>
    public static void StartSyncHttpData(string? filterUrl, string? regexUrl, string? secretKey)
    {
        FilterUrl = filterUrl;
        RegexUrl = regexUrl;
        SecretKey = secretKey;
        CoroutineHelper.Instance.StartCoroutine(StartDownloadFilter());
        CoroutineHelper.Instance.StartCoroutine(StartDownloadRegex());
    }

    /// <summary>Decrypts a list. Returns null if that fails.</summary>
    public static string? DecryptData(byte[]? data) => WordListCipher.Decrypt(data, SecretKey);

    private static IEnumerator StartDownloadFilter()
    {
        var list = new WordListSync("filter", WordListPath, WordListBundlePath, FilterUrl ?? "", SecretKey);
        yield return list.Run();

        // Adding thousands of words would block the main thread for too long.
        if (s_filter is { } filter)
            Task.Run(() => filter.AddBlackWords(list.Lines));
    }

    private static IEnumerator StartDownloadRegex()
    {
        var list = new WordListSync("regex", RegexPath, RegexBundlePath, RegexUrl ?? "", SecretKey);
        yield return list.Run();

        // The filter survives a restart of the game, so it may already contain this list.
        s_filter?.AddNewRegices(list.Lines);
    }
}
