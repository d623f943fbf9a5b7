using System.Collections;
using GameEngine.Utils;
using Plugins.Utils;

namespace WordFilter;

// The word lists that content servers keep for the filter.
public static partial class FWFilterAdapter
{
    private const string FilterBundlePath = "Data/tcmisc.assetbundle";
    private const string FilterPath = "Data/tcmisc.dat";
    private const string RegexBundlePath = "Data/trmisc.assetbundle";
    private const string RegexPath = "Data/trmisc.dat";

    public static string? FilterUrl { get; private set; }

    public static string? RegexUrl { get; private set; }

    public static string? SecretKey { get; private set; }

    /// <summary>The files that hold what the servers have sent.</summary>
    internal static string[] CachedLists => [$"{FileUtils.resRoot}/{FilterPath}", $"{FileUtils.resRoot}/{RegexPath}"];

    /// <summary>Fetches both lists if there are newer ones, and adds them to the filter.</summary>
    /// <param name="filterUrl">The address of the forbidden words; empty or none without a server, as the next one.</param>
    /// <param name="secretKey">The text that the lists are decrypted with.</param>
    public static void StartSyncHttpData(string? filterUrl, string? regexUrl, string? secretKey)
    {
        FilterUrl = filterUrl;
        RegexUrl = regexUrl;
        SecretKey = secretKey;
        CoroutineHelper.Instance.StartCoroutine(StartDownloadFilter());
        CoroutineHelper.Instance.StartCoroutine(StartDownloadRegex());
    }

    /// <summary>The text of an encrypted list, or none when it does not decrypt.</summary>
    public static string? DecryptData(byte[]? data) => WordListCipher.Decrypt(data, SecretKey);

    private static IEnumerator StartDownloadFilter()
    {
        var list = new WordListSync("filter", FilterPath, FilterBundlePath, FilterUrl ?? "", SecretKey);
        yield return list.Run();

        // Thousands of words: not on the main thread.
        if (s_filter is { } filter)
            Task.Run(() => filter.AddBlackWords(list.Lines));
    }

    private static IEnumerator StartDownloadRegex()
    {
        var list = new WordListSync("regex", RegexPath, RegexBundlePath, RegexUrl ?? "", SecretKey);
        yield return list.Run();

        // The filter stays when the game starts again, and the same list comes once more.
        s_filter?.AddNewRegices(list.Lines);
    }
}
