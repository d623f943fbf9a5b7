using System.Text;
using Artwork.Maps;

namespace ContentBuilder;

/// <summary>
/// A file "Name.map", the plan of a world map. It becomes the bundles "Name_Render", "Name_Logic" and "Name_Res", and further ones for city
/// templates, the zoom into cities, the weather's regions and the overview map.
/// </summary>
internal static class MapSource
{
    public static readonly string[] PartNames = ["Render", "Logic", "Res"];

    /// <summary>The game's map data uses shared tables, so only one map can be made at a time.</summary>
    private static readonly Lock s_createLock = new();

    public static IEnumerable<PackageFile> Read(string relativePath, string source)
    {
        var map = new Lazy<WorldMap>(() => Create(source));
        var regions = new Lazy<WeatherRegions>(() => new WeatherRegions(map.Value.Data));
        for (var part = 0; part < PartNames.Length; part++)
        {
            var type = part;
            yield return Pack(relativePath, source, PartNames[part], () => map.Value.Data.WriteFullData(type));
        }

        yield return Pack(relativePath, source, "Template", static () => CityTemplates.Create().WriteFullData());
        yield return Pack(relativePath, source, "Yards", CityTemplates.WriteYards, ".json");
        yield return Pack(relativePath, source, "ScaleItem", static () => CityZoom.Create().WriteFullData());
        yield return Pack(relativePath, source, "Regions", () => regions.Value.RegionsToPng(), ".png", """{ "filter": "Point" }""");
        yield return Pack(relativePath, source, "RegionBorders", () => regions.Value.DistancesToPng(), ".png");
        yield return Pack(relativePath, source, "Bridges", () => map.Value.WriteBridges(), ".json");
        foreach (var file in OverviewSource.Read(source, () => map.Value.Overview))
            yield return file;
    }

    /// <param name="settings">How to load an image, as JSON.</param>
    private static PackageFile Pack(
        string relativePath, string source, string part, Func<byte[]> write, string extension = ".bytes", string? settings = null)
    {
        var name = $"{Path.GetFileNameWithoutExtension(relativePath)}_{part}";
        var path = Path.Combine(Path.GetDirectoryName(relativePath)!, name + BundleWriter.Extension);
        return new PackageFile(path, source, Fingerprints.OfFiles(source), () => BundleWriter.Write(path,
        [
            .. settings == null ? [] : new[] { (name + extension + ".json", Encoding.ASCII.GetBytes(settings)) },
            (name + extension, write()),
        ]));
    }

    private static WorldMap Create(string source)
    {
        var plan = MapPlan.Read(source);
        lock (s_createLock)
            return WorldMap.Create(plan);
    }
}
