using System.Text.RegularExpressions;

namespace Platform;

/// <summary>Finds the first mistake in what a card's driver says about a shader, and where a person finds it.</summary>
internal static partial class GlslFault
{
    /// <param name="sources">The names of the files by number; the shader's own has none.</param>
    public static string Describe(string log, IReadOnlyList<string> sources)
    {
        foreach (var line in log.EnumerateLines())
        {
            var match = Place().Match(line.ToString());
            if (!match.Success)
                continue;

            var source = int.Parse(match.Groups["source"].ValueSpan);
            var file = source < sources.Count && sources[source].Length > 0 ? sources[source] + ", " : "";
            return $"{file}line {match.Groups["line"].Value}: {match.Groups["text"].Value}";
        }

        return log.Trim();
    }

    /// <summary>"0:12(3): error: text", "0(12) : error C1503: text" or "ERROR: 0:12: text", as the drivers like it.</summary>
    [GeneratedRegex(@"^(?:ERROR: )?(?<source>\d{1,4})[:(](?<line>\d+)\)?(?:\(\d+\))? ?:(?: error[^:]*:)? *(?<text>.+)$")]
    private static partial Regex Place();
}
