namespace Platform;

/// <summary>Helps who has misspelt a name.</summary>
public static class SimilarNames
{
    private const int Most = 5;

    /// <summary>The end of an error's text: " (similar: Left, Lift)", or nothing when no known name is like the given one.</summary>
    public static string Hint(string name, IEnumerable<string> known)
    {
        var similar = known.Except([name])
            .Select(other => (Name: other, Changes: CountChanges(name.ToLowerInvariant(), other.ToLowerInvariant())))
            .Where(other => other.Changes <= (name.Length + 2) / 3 || other.Name.Contains(name, StringComparison.OrdinalIgnoreCase))
            .OrderBy(static other => other.Changes).ThenBy(static other => other.Name, StringComparer.Ordinal)
            .Take(Most).Select(static other => other.Name).ToArray();
        return similar.Length == 0 ? "" : $" (similar: {string.Join(", ", similar)})";
    }

    /// <summary>How many letters must be added, taken away or replaced to turn one text into the other.</summary>
    private static int CountChanges(string from, string to)
    {
        // The numbers for the beginnings of "to", after each letter of "from".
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
