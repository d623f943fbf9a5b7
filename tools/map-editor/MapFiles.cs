/// <summary>The files of a map, one for each part: its ground, its states with the cities, and its resource points.</summary>
internal static class MapFiles
{
    public const int Parts = 3;
    public const int Resources = 2;

    private static readonly string[] s_names = ["Render", "Logic", "Res"];

    /// <summary>Below the working folder, which is the project's.</summary>
    public static string Folder => Path.GetFullPath("Assets/Resources/Data/GridScene");

    /// <summary>
    /// Throws when the ground or the states are missing. A version of the resource points that the game doesn't have either begins empty.
    /// </summary>
    public static void Need(int map, int version)
    {
        string[] needed = [PathOf(0, map, 0), PathOf(1, map, 0)];
        if (!needed.Any(File.Exists))
            throw new MapException($"There is no map {map} in {Folder}. A new one needs a size: new MapEditor(map: {map}, size: 200)");
        if (File.Exists(GamePathOf(Resources, map, version)))
            needed = [.. needed, PathOf(Resources, map, version)];
        if (needed.FirstOrDefault(static file => !File.Exists(file)) is { } missing)
            throw new MapException($"{missing} is missing. Nothing was changed.");
    }

    public static string PathOf(int part, int map, int version) => $"{Folder}/GridSceneXMLData_{NameOf(part, map, version)}.xml";

    /// <summary>The file that the game reads.</summary>
    public static string GamePathOf(int part, int map, int version) => $"{Folder}/GridSceneParamData_{NameOf(part, map, version)}.bytes";

    private static string NameOf(int part, int map, int version) =>
        s_names[part] + (map == 0 ? "" : part == Resources ? $"_{map}_{version}" : $"_{map}");
}
