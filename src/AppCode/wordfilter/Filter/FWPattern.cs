using System.Text.RegularExpressions;

namespace WordFilter;

/// <summary>
/// A regular expression of the lists. Some keep a text busy for minutes: the first time, such a one is exchanged for its form that
/// needs time by the text's length only. That form costs too much memory for all. A pattern that has none gets more time instead.
/// </summary>
/// <exception cref="ArgumentException">The text is no regular expression.</exception>
internal sealed class FWPattern(string text)
{
    private const string Nothing = "(?!)";

    private static readonly TimeSpan s_limit = TimeSpan.FromMilliseconds(20);
    private static readonly TimeSpan s_slowLimit = TimeSpan.FromMilliseconds(200);

    private Regex _regex = new(WithoutSlips(text), RegexOptions.None, s_limit);
    private bool _isSlow;

    public override string ToString() => text;

    /// <summary>The leftmost match; none also for a text that takes too long.</summary>
    public FWRange? FindMatch(ReadOnlySpan<char> input)
    {
        try
        {
            foreach (var match in _regex.EnumerateMatches(input))
                return new FWRange(match.Index, match.Length);

            return null;
        }
        catch (RegexMatchTimeoutException) when (_isSlow)
        {
            return null;
        }
        catch (RegexMatchTimeoutException)
        {
            GameConsole.Warn($"The pattern '{text}' of the forbidden words takes too long for some texts.");
            _isSlow = true;
            _regex = MakeSlow();
            return FindMatch(input);
        }
    }

    private Regex MakeSlow()
    {
        var pattern = _regex.ToString();
        try
        {
            return new Regex(pattern, RegexOptions.NonBacktracking, s_slowLimit);
        }
        catch (NotSupportedException)
        {
            return new Regex(pattern, RegexOptions.None, s_slowLimit);
        }
    }

    /// <summary>
    /// Drops the empty choices of slips such as "one|", "one||two" or a bar alone, which would fit every text. Within brackets they can be
    /// meant.
    /// </summary>
    private static string WithoutSlips(string text)
    {
        ArgumentNullException.ThrowIfNull(text);
        var choices = new List<string>();
        var (start, depth, isSet) = (0, 0, false);
        for (var i = 0; i < text.Length; i++)
        {
            if (text[i] == '\\')
                i++;
            else if (isSet || text[i] == '[')
                isSet = text[i] != ']';
            else if (text[i] == '(')
                depth++;
            else if (text[i] == ')')
                depth--;
            else if (text[i] == '|' && depth == 0)
            {
                choices.Add(text[start..i]);
                start = i + 1;
            }
        }

        choices.Add(text[start..]);
        return string.Join('|', choices.Where(static choice => choice != "").DefaultIfEmpty(Nothing));
    }
}
