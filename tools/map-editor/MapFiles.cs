/// <summary>The files of a map. It has three parts: the terrain, the states with the cities, and the resource points.</summary>
internal static class MapFiles
{
    public const int Parts = 3;
    public const int Resources = 2;

    private static readonly string[] s_names = ["Render", "Logic", "Res"];

    /// <summary>The folder of the map files in the project, which is the working folder.</summary>
    public static string Folder => Path.GetFullPath("Assets/Resources/Data/GridScene");

    /// <summary>
    /// Throws if the terrain or the states are missing. Resource points may be missing, but only if their binary file is missing, too.
    /// </summary>
    public static void EnsureExists(int map, int version)
    {
        string[] required = [PathOf(0, map, 0), PathOf(1, map, 0)];
        if (!required.Any(File.Exists))
            throw new MapException($"There is no map {map} in {Folder}. A new one needs a size: new MapEditor(map: {map}, size: 200)");
        if (File.Exists(GamePathOf(Resources, map, version)))
            required = [.. required, PathOf(Resources, map, version)];
        if (required.FirstOrDefault(static file => !File.Exists(file)) is { } missing)
            throw new MapException($"{missing} is missing. Nothing was changed.");
    }

    /// <summary>Returns the path of the XML file, which the editor reads.</summary>
    public static string PathOf(int part, int map, int version) => $"{Folder}/GridSceneXMLData_{NameOf(part, map, version)}.xml";

    /// <summary>Returns the path of the binary file, which the game reads.</summary>
    public static string GamePathOf(int part, int map, int version) => $"{Folder}/GridSceneParamData_{NameOf(part, map, version)}.bytes";

    private static string NameOf(int part, int map, int version) =>
        s_names[part] + (map == 0 ? "" : part == Resources ? $"_{map}_{version}" : $"_{map}");
}
