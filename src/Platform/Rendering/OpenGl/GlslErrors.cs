using System.Text.RegularExpressions;

namespace Platform;

/// <summary>Finds the first error in a driver's log of a shader, with its position in the source files.</summary>
internal static partial class GlslErrors
{
    /// <param name="sourceNames">File names, indexed by the source numbers in the log. The shader's own file has no name.</param>
    public static string FormatFirstError(string log, IReadOnlyList<string> sourceNames)
    {
        foreach (var line in log.EnumerateLines())
        {
            var match = ErrorPattern().Match(line.ToString());
            if (!match.Success)
                continue;

            var source = int.Parse(match.Groups["source"].ValueSpan);
            var file = source < sourceNames.Count && sourceNames[source].Length > 0 ? sourceNames[source] + ", " : "";
            return $"{file}line {match.Groups["line"].Value}: {match.Groups["text"].Value}";
        }

        return log.Trim();
    }

    /// <summary>
    /// Matches the formats of different drivers: "0:12(3): error: text", "0(12) : error C1503: text" or "ERROR: 0:12: text".
    /// </summary>
    [GeneratedRegex(@"^(?:ERROR: )?(?<source>\d{1,4})[:(](?<line>\d+)\)?(?:\(\d+\))? ?:(?: error[^:]*:)? *(?<text>.+)$")]
    private static partial Regex ErrorPattern();
}
