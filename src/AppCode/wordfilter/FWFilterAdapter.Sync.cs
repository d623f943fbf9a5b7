using System.Collections;
using GameEngine.Utils;
using Plugins.Utils;

namespace WordFilter;

// Word lists that are downloaded from content servers.
public static partial class FWFilterAdapter
{
    private const string FilterBundlePath = "Data/tcmisc.assetbundle";
    private const string FilterPath = "Data/tcmisc.dat";
    private const string RegexBundlePath = "Data/trmisc.assetbundle";
    private const string RegexPath = "Data/trmisc.dat";

    public static string? FilterUrl { get; private set; }

    public static string? RegexUrl { get; private set; }

    public static string? SecretKey { get; private set; }

    /// <summary>The files that contain the downloaded lists.</summary>
    internal static string[] CachedLists => [$"{FileUtils.resRoot}/{FilterPath}", $"{FileUtils.resRoot}/{RegexPath}"];

    /// <summary>Downloads newer versions of both lists, if any, and adds them to the filter.</summary>
    /// <param name="filterUrl">The URL of the forbidden words; null or empty if there is no server, like
    /// <paramref name="regexUrl"/>.</param>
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
        var list = new WordListSync("filter", FilterPath, FilterBundlePath, FilterUrl ?? "", SecretKey);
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
