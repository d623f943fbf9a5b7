namespace Platform;

/// <summary>The 32 named layers by which cameras and raycasts select objects.</summary>
public static class Layers
{
    private static readonly string[] s_names = new string[32];

    static Layers() => s_names[0] = "Default";

    /// <summary>Names a layer. All names are set at startup.</summary>
    public static void SetName(int layer, string name) => s_names[layer] = name;

    public static string NameOf(int layer) => (uint)layer < (uint)s_names.Length ? s_names[layer] ?? "" : "";

    /// <summary>Returns the layer's index, or -1 if the name is unknown.</summary>
    public static int IndexOf(string name) => Array.IndexOf(s_names, name);

    /// <summary>Returns a mask with the bits of the given layers. Unknown names are ignored.</summary>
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
