namespace Platform;

/// <summary>The 32 named layers that cameras and rays choose from.</summary>
public static class Layers
{
    private static readonly string[] s_names = new string[32];

    static Layers() => s_names[0] = "Default";

    /// <summary>Names a layer; the game does so once at start.</summary>
    public static void SetName(int layer, string name) => s_names[layer] = name;

    public static string NameOf(int layer) => (uint)layer < 32 ? s_names[layer] ?? "" : "";

    /// <summary>The layer's number, or -1 for an unknown name.</summary>
    public static int IndexOf(string name) => Array.IndexOf(s_names, name);

    /// <summary>One bit for each of the named layers; unknown names add none.</summary>
    public static int MaskOf(params ReadOnlySpan<string> names)
    {
        var mask = 0;
        foreach (var name in names)
        {
            if (IndexOf(name) is >= 0 and var layer)
                mask |= 1 << layer;
        }

        return mask;
    }
}
