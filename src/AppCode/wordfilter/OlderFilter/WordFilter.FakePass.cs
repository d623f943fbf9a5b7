using System.Text.Json;

namespace WordFilter;

public static partial class WordFilter
{
    private static FWPattern[] s_fakeRegexes = [];

    /// <summary>Downloads the patterns for <see cref="IsFakePass"/>. If any of them is invalid, the old patterns remain.</summary>
    public static void RefreshFakeRegexes(string url) => RequestUrlHelper.Instance.CoriutineRequestUrl(
        url, false, static text => s_fakeRegexes = ParseFakeRegexes(text) ?? s_fakeRegexes, null, null, null, null);

    /// <summary>Whether any of the downloaded patterns matches a part of the message.</summary>
    public static bool IsFakePass(string message)
    {
        foreach (var regex in s_fakeRegexes)
        {
            if (regex.FindMatch(message) != null)
                return true;
        }

        return false;
    }

    /// <summary>
    /// Parses a JSON array of objects whose "reg" property is a pattern such as "/abc/u". Returns null if any element is invalid.
    /// </summary>
    internal static FWPattern[]? ParseFakeRegexes(string text)
    {
        text = text.Replace("""
            "reg":"\/
            """, """
            "reg":"
            """).Replace("""
            \/u"}
            """, """
            "}
            """);
        try
        {
            using var json = JsonDocument.Parse(text);
            return [.. json.RootElement.EnumerateArray().Select(static row => new FWPattern(row.GetProperty("reg").GetString()!))];
        }
        catch (Exception exception) when (exception is
            JsonException or InvalidOperationException or KeyNotFoundException or ArgumentException)
        {
            return null;
        }
    }
}
