using System.Runtime.CompilerServices;
using System.Text.RegularExpressions;
using GameEngine.Utils;

namespace Test;

/// <summary>
/// Finds an element by a path such as "Panel/OK": ">" stands before a name anywhere below, "/" before a child, "-" before a
/// sibling, "^" before the parent, and "," before a condition on the text, such as "text='Go.*'".
/// </summary>
internal static partial class UiPath
{
    private const string Separators = "/>-,^";
    private const int DeepestSearch = 50;

    /// <summary>In milliseconds: a slow pattern must not stop the game, but a busy machine makes no pattern slow.</summary>
    private const int LongestMatch = 2000;

    public static Transform? Find(Transform root, string path) => Find(root, ">" + path, 0);

    private static Transform? Find(Transform place, string path, int depth)
    {
        if (depth > DeepestSearch)
        {
            GameLogger.Error("嵌套溢出");
            return null;
        }

        // An endless path fails alone.
        RuntimeHelpers.EnsureSufficientExecutionStack();
        var end = path.AsSpan(1).IndexOfAny(Separators);
        var (name, rest) = end < 0 ? (path[1..], "") : (path[1..(end + 1)], path[(end + 1)..]);
        return path[0] switch
        {
            '>' => FindAmong(Below(place), name, rest, depth),
            '/' => FindAmong(ChildrenOf(place), name, rest, depth),
            '-' when place.Parent != null => FindAmong(ChildrenOf(place.Parent).Where(other => other != place), name, rest, depth),
            '^' when place.Parent != null => GoOn(place.Parent, rest, depth),
            ',' when HasText(place, name) => GoOn(place, rest, depth),
            _ => null,
        };
    }

    private static Transform? GoOn(Transform place, string rest, int depth) => rest == "" ? place : Find(place, rest, depth);

    private static Transform? FindAmong(IEnumerable<Transform> places, string name, string rest, int depth)
    {
        foreach (var place in places)
        {
            if (place.Name != name)
                continue;

            // Each vain try counts as a step deeper, so that no search is endless.
            var found = GoOn(place, rest, depth++);
            if (found != null)
                return found;
        }

        return null;
    }

    private static bool HasText(Transform place, string condition)
    {
        var label = place.SceneObject.GetComponent<Text>();
        return label != null && condition.Contains("text")
            && Regex.IsMatch(label.Content, Quoted().Match(condition).Value, RegexOptions.None, TimeSpan.FromMilliseconds(LongestMatch));
    }

    private static IEnumerable<Transform> ChildrenOf(Transform place) => Enumerable.Range(0, place.ChildCount).Select(place.GetChild);

    /// <summary>All below, the nearest first.</summary>
    private static IEnumerable<Transform> Below(Transform place)
    {
        var next = new Queue<Transform>(ChildrenOf(place));
        while (next.TryDequeue(out var found))
        {
            yield return found;
            foreach (var child in ChildrenOf(found))
                next.Enqueue(child);
        }
    }

    [GeneratedRegex("""(?<=text.*=\s*['"]).*(?=['"])""", RegexOptions.None, LongestMatch)]
    private static partial Regex Quoted();
}
