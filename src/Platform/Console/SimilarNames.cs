namespace Platform;

/// <summary>Suggests known names that resemble a misspelled name.</summary>
public static class SimilarNames
{
    private const int MaxSuggestions = 5;

    /// <summary>Returns a suffix for an error message, such as " (similar: Left, Lift)", or "" if no name is similar.</summary>
    public static string FormatHint(string name, IEnumerable<string> knownNames)
    {
        var similar = knownNames.Except([name])
            .Select(other => (Name: other, Changes: GetEditDistance(name.ToLowerInvariant(), other.ToLowerInvariant())))
            .Where(other => other.Changes <= (name.Length + 2) / 3 || other.Name.Contains(name, StringComparison.OrdinalIgnoreCase))
            .OrderBy(other => other.Name.EndsWith("." + name) ? 0 : other.Changes).ThenBy(static other => other.Name, StringComparer.Ordinal)
            .Take(MaxSuggestions).Select(static other => other.Name).ToArray();
        return similar.Length == 0 ? "" : $" (similar: {string.Join(", ", similar)})";
    }

    /// <summary>Levenshtein distance.</summary>
    private static int GetEditDistance(string from, string to)
    {
        // Distances between the current prefix of "from" and each prefix of "to".
        var row = Enumerable.Range(0, to.Length + 1).ToArray();
        for (var i = 0; i < from.Length; i++)
        {
            var diagonal = row[0]++;
            for (var j = 0; j < to.Length; j++)
            {
                var replaced = diagonal + (from[i] == to[j] ? 0 : 1);
                diagonal = row[j + 1];
                row[j + 1] = Math.Min(replaced, Math.Min(diagonal, row[j]) + 1);
            }
        }

        return row[^1];
    }
}
