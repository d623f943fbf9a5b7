using System.Text;
using Artwork.Maps;

namespace ContentBuilder;

/// <summary>The bundles with the data and the terrain blocks of the overview map, which are made from the world map's plan.</summary>
internal static class OverviewSource
{
    private const string DataBundle = "Data/BigMap3D/BigMap3DParamData";

    /// <summary>The texture of the whole land, which all blocks share.</summary>
    private const string LandTextureBundle = "scene/BigMap3D/LandPicture";

    private static readonly string s_sceneBundlePrefix = $"scene/BigMap3D/SceneRes/SceneType_{OverviewMap.SceneId}/{OverviewMap.SceneId}_";

    public static IEnumerable<PackageFile> CreatePackageFiles(string sourcePath, Func<OverviewMap> getMap)
    {
        yield return CreatePackageFile(sourcePath, DataBundle, () => [("data.bytes", getMap().CreateData().WriteFullData())]);
        yield return CreatePackageFile(
            sourcePath, s_sceneBundlePrefix + "fog_base", static () => [("fog.bytes", OverviewMap.SerializeHazeSettings())]);
        yield return CreatePackageFile(sourcePath, LandTextureBundle, () =>
        [
            ("LandPicture.jpg.json", """{ "mipmaps": true }"""u8.ToArray()), ("LandPicture.jpg", getMap().PaintLand()),
        ]);
        for (var i = 0; i < OverviewMap.BlocksPerSide * OverviewMap.BlocksPerSide; i++)
        {
            var block = i;
            yield return CreatePackageFile(sourcePath, $"{s_sceneBundlePrefix}sub_{block:00}", () =>
            [
                ("Ground.obj", getMap().BuildGroundMesh(block)),
                ("Land.object", Encoding.UTF8.GetBytes($$"""
                    {
                      "layer": "SliceScene",
                      "components": { "MeshRenderer": { "mesh": "Ground.obj", "sharedMaterial": "{{s_sceneBundlePrefix}}sub_stay:Land" } }
                    }
                    """)),
            ]);
        }
    }

    private static PackageFile CreatePackageFile(
        string sourcePath, string bundlePath, Func<IEnumerable<(string Name, byte[] Content)>> createFiles)
    {
        bundlePath += BundleWriter.Extension;
        return new PackageFile(
            bundlePath, sourcePath, Fingerprints.GetFingerprint(sourcePath), () => BundleWriter.Write(bundlePath, createFiles()));
    }
}
