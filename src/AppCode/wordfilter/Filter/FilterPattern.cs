using System.Text.RegularExpressions;

namespace WordFilter;

/// <summary>
/// A regular expression from the word lists. Some patterns can backtrack for minutes on certain input. After the first timeout, such a
/// pattern is replaced with a non-backtracking version, which runs in linear time but uses too much memory to be the default. Patterns that
/// don't support this get a longer timeout instead.
/// </summary>
/// <exception cref="ArgumentException">The text is not a valid regular expression.</exception>
internal sealed class FilterPattern(string text)
{
    private const string MatchNothingPattern = "(?!)";

    private static readonly TimeSpan s_timeout = TimeSpan.FromMilliseconds(20);
    private static readonly TimeSpan s_longTimeout = TimeSpan.FromMilliseconds(200);

    private Regex _regex = new(RemoveEmptyAlternatives(text), RegexOptions.None, s_timeout);
    private bool _hasTimedOut;

    public override string ToString() => text;

    /// <summary>Returns the leftmost match; null if there is none or the search times out.</summary>
    public FWRange? FindMatch(ReadOnlySpan<char> input)
    {
        try
        {
            foreach (var match in _regex.EnumerateMatches(input))
                return new FWRange(match.Index, match.Length);

            return null;
        }
        catch (RegexMatchTimeoutException) when (_hasTimedOut)
        {
            return null;
        }
        catch (RegexMatchTimeoutException)
        {
            GameConsole.Warn($"The pattern '{text}' of the forbidden words takes too long for some texts.");
            _hasTimedOut = true;
            _regex = CreateFallbackRegex();
            return FindMatch(input);
        }
    }

    private Regex CreateFallbackRegex()
    {
        var pattern = _regex.ToString();
        try
        {
            return new Regex(pattern, RegexOptions.NonBacktracking, s_longTimeout);
        }
        catch (NotSupportedException)
        {
            return new Regex(pattern, RegexOptions.None, s_longTimeout);
        }
    }

    /// <summary>
    /// Removes empty alternatives, such as in "one|" or "one||two". These are typos that would match any text. Inside groups they are kept,
    /// since they may be intended.
    /// </summary>
    private static string RemoveEmptyAlternatives(string text)
    {
        ArgumentNullException.ThrowIfNull(text);
        var alternatives = new List<string>();
        var (start, depth, isInClass) = (0, 0, false);
        for (var i = 0; i < text.Length; i++)
        {
            if (text[i] == '\\')
                i++;
            else if (isInClass || text[i] == '[')
                isInClass = text[i] != ']';
            else if (text[i] == '(')
                depth++;
            else if (text[i] == ')')
                depth--;
            else if (text[i] == '|' && depth == 0)
            {
                alternatives.Add(text[start..i]);
                start = i + 1;
            }
        }

        alternatives.Add(text[start..]);
        return string.Join('|', alternatives.Where(static alternative => alternative != "").DefaultIfEmpty(MatchNothingPattern));
    }
}
