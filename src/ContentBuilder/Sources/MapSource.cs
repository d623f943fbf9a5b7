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

    public static IEnumerable<PackageFile> CreatePackageFiles(string relativePath, string sourcePath)
    {
        var map = new Lazy<WorldMap>(() => Create(sourcePath));
        var regions = new Lazy<WeatherRegions>(() => new WeatherRegions(map.Value.Data));
        for (var part = 0; part < PartNames.Length; part++)
        {
            var type = part;
            yield return CreatePackageFile(relativePath, sourcePath, PartNames[part], () => map.Value.Data.WriteFullData(type));
        }

        yield return CreatePackageFile(relativePath, sourcePath, "Template", static () => CityTemplates.Create().WriteFullData());
        yield return CreatePackageFile(relativePath, sourcePath, "Yards", CityTemplates.SerializeYards, ".json");
        yield return CreatePackageFile(relativePath, sourcePath, "ScaleItem", static () => CityZoom.Create().WriteFullData());
        yield return CreatePackageFile(
            relativePath, sourcePath, "Regions", () => regions.Value.RegionsToPng(), ".png", """{ "filter": "Point" }""");
        yield return CreatePackageFile(relativePath, sourcePath, "RegionBorders", () => regions.Value.DistancesToPng(), ".png");
        yield return CreatePackageFile(relativePath, sourcePath, "Bridges", () => map.Value.SerializeBridges(), ".json");
        foreach (var file in OverviewSource.CreatePackageFiles(sourcePath, () => map.Value.Overview))
            yield return file;
    }

    /// <param name="imageSettings">How to load an image, as JSON.</param>
    private static PackageFile CreatePackageFile(
        string relativePath, string sourcePath, string partName, Func<byte[]> createContent,
        string extension = ".bytes", string? imageSettings = null)
    {
        var name = $"{Path.GetFileNameWithoutExtension(relativePath)}_{partName}";
        var path = Path.Combine(Path.GetDirectoryName(relativePath)!, name + BundleWriter.Extension);
        return new PackageFile(path, sourcePath, Fingerprints.GetFingerprint(sourcePath), () => BundleWriter.Write(path,
        [
            .. imageSettings == null ? [] : new[] { (name + extension + ".json", Encoding.ASCII.GetBytes(imageSettings)) },
            (name + extension, createContent()),
        ]));
    }

    private static WorldMap Create(string source)
    {
        var plan = MapPlan.Read(source);
        lock (s_createLock)
            return WorldMap.Create(plan);
    }
}
