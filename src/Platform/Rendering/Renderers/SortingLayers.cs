namespace Platform;

/// <summary>The named layers that sort canvases and renderers. Sorting orders only count within a layer.</summary>
public static class SortingLayers
{
    public const string Default = "Default";

    private static readonly List<string> s_names = [Default];

    /// <summary>Names the layers from back to front. Called once at startup.</summary>
    public static void SetNames(params ReadOnlySpan<string> names)
    {
        s_names.Clear();
        s_names.AddRange(names);
        if (!s_names.Contains(Default))
            s_names.Insert(0, Default);
    }

    /// <summary>Returns the layer's index, from back to front. Unknown names return the index of "Default".</summary>
    public static int IndexOf(string name) => s_names.IndexOf(name) is >= 0 and var index ? index : s_names.IndexOf(Default);
}
