using System.Runtime.CompilerServices;
using System.Text.RegularExpressions;
using GameEngine.Utils;

namespace Test;

/// <summary>
/// Finds an element by a path such as "Panel/OK". The character before a name selects where to look for it: ">" for all
/// descendants, "/" for children and "-" for siblings. "^" selects the parent, and "," is followed by a regular expression for
/// the element's text, such as "text='Go.*'".
/// </summary>
internal static partial class UIPath
{
    private const string Separators = "/>-,^";
    private const int MaxFailures = 50;

    /// <summary>Maximum milliseconds for matching a pattern. Simple patterns must succeed on a busy machine, too.</summary>
    private const int MatchTimeoutMilliseconds = 2000;

    public static Transform? Find(Transform root, string path) => Find(root, ">" + path, 0);

    private static Transform? Find(Transform element, string path, int failures)
    {
        if (failures > MaxFailures)
        {
            GameLogger.Error("嵌套溢出");
            return null;
        }

        // Throws for an extremely long path, which would otherwise crash the game with a stack overflow.
        RuntimeHelpers.EnsureSufficientExecutionStack();
        var end = path.AsSpan(1).IndexOfAny(Separators);
        var (name, rest) = end < 0 ? (path[1..], "") : (path[1..(end + 1)], path[(end + 1)..]);
        return path[0] switch
        {
            '>' => FindAmong(GetDescendants(element), name, rest, failures),
            '/' => FindAmong(GetChildren(element), name, rest, failures),
            '-' when element.Parent != null =>
                FindAmong(GetChildren(element.Parent).Where(other => other != element), name, rest, failures),
            '^' when element.Parent != null => FollowPath(element.Parent, rest, failures),
            ',' when HasText(element, name) => FollowPath(element, rest, failures),
            _ => null,
        };
    }

    private static Transform? FollowPath(Transform element, string remainingPath, int failures) =>
        remainingPath == "" ? element : Find(element, remainingPath, failures);

    private static Transform? FindAmong(IEnumerable<Transform> elements, string name, string remainingPath, int failures)
    {
        foreach (var element in elements)
        {
            if (element.Name != name)
                continue;

            // Count the failed attempts to limit them, since there can be extremely many in a deep hierarchy.
            var found = FollowPath(element, remainingPath, failures++);
            if (found != null)
                return found;
        }

        return null;
    }

    private static bool HasText(Transform element, string condition)
    {
        var label = element.SceneObject.GetComponent<Text>();
        return label != null && condition.Contains("text")
            && Regex.IsMatch(label.Content, QuotedTextRegex().Match(condition).Value,
                RegexOptions.None, TimeSpan.FromMilliseconds(MatchTimeoutMilliseconds));
    }

    private static IEnumerable<Transform> GetChildren(Transform element) =>
        Enumerable.Range(0, element.ChildCount).Select(element.GetChild);

    /// <summary>Returns all descendants in breadth-first order.</summary>
    private static IEnumerable<Transform> GetDescendants(Transform element)
    {
        var next = new Queue<Transform>(GetChildren(element));
        while (next.TryDequeue(out var found))
        {
            yield return found;
            foreach (var child in GetChildren(found))
                next.Enqueue(child);
        }
    }

    [GeneratedRegex("""(?<=text.*=\s*['"]).*(?=['"])""", RegexOptions.None, MatchTimeoutMilliseconds)]
    private static partial Regex QuotedTextRegex();
}
