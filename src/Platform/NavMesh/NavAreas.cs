namespace Platform;

/// <summary>Names of the 32 area types of navigation meshes. Searches can be limited to some of them.</summary>
public static class NavAreas
{
    private static readonly string[] s_names = new string[32];

    static NavAreas() => s_names[0] = "Walkable";

    /// <summary>Names an area type. All names are set at startup.</summary>
    public static void SetName(int area, string name) => s_names[area] = name;

    /// <summary>Returns the area type's index, or -1 if the name is unknown.</summary>
    public static int IndexOf(string name) => Array.IndexOf(s_names, name);
}
