using System.Text.Json;

namespace WordFilter;

public static partial class WordFilter
{
    private static FWPattern[] s_fakeRegexes = [];

    /// <summary>Fetches the expressions of <see cref="IsFakePass"/>. The old ones stay until all new ones are good.</summary>
    public static void RefreshFakeRegexes(string url) => RequestUrlHelper.Instance.CoriutineRequestUrl(
        url, false, static text => s_fakeRegexes = ParseFakeRegexes(text) ?? s_fakeRegexes, null, null, null, null);

    /// <summary>Whether one of the fetched expressions matches anywhere in the message.</summary>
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
    /// Reads a JSON array of objects whose "reg" holds a pattern between slashes with the flag u. One bad element spoils
    /// the whole list.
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
