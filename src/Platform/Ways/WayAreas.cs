namespace Platform;

/// <summary>The 32 named kinds of ground that searches choose from.</summary>
public static class WayAreas
{
    private static readonly string[] s_names = new string[32];

    static WayAreas() => s_names[0] = "Walkable";

    /// <summary>Names a kind; the game does so once at start.</summary>
    public static void SetName(int area, string name) => s_names[area] = name;

    /// <summary>The kind's number, or -1 for an unknown name.</summary>
    public static int IndexOf(string name) => Array.IndexOf(s_names, name);
}
