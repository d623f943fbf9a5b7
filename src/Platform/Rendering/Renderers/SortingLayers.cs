namespace Platform;

/// <summary>The named layers that order canvases and renderers before their own numbers do.</summary>
public static class SortingLayers
{
    public const string Default = "Default";

    private static readonly List<string> s_names = [Default];

    /// <summary>Names the layers from back to front; the game does so once at start.</summary>
    public static void SetNames(params ReadOnlySpan<string> names)
    {
        s_names.Clear();
        s_names.AddRange(names);
        if (!s_names.Contains(Default))
            s_names.Insert(0, Default);
    }

    /// <summary>The layer's place from back to front; unknown names count as "Default".</summary>
    public static int IndexOf(string name) => s_names.IndexOf(name) is >= 0 and var index ? index : s_names.IndexOf(Default);
}
