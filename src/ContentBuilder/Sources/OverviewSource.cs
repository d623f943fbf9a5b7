using System.Text;
using Artwork.Maps;

namespace ContentBuilder;

/// <summary>The bundles of the overview map, which are made from the world map's plan: its data and the blocks of its terrain.</summary>
internal static class OverviewSource
{
    private const string DataBundle = "Data/BigMap3D/BigMap3DParamData";

    /// <summary>The texture of the whole land, which all blocks share.</summary>
    private const string LandTextureBundle = "scene/BigMap3D/LandPicture";

    private static readonly string s_sceneBundlePrefix = $"scene/BigMap3D/SceneRes/SceneType_{OverviewMap.SceneId}/{OverviewMap.SceneId}_";

    public static IEnumerable<PackageFile> Read(string source, Func<OverviewMap> map)
    {
        yield return Pack(source, DataBundle, () => [("data.bytes", map().CreateData().WriteFullData())]);
        yield return Pack(source, s_sceneBundlePrefix + "fog_base", static () => [("fog.bytes", OverviewMap.WriteHaze())]);
        yield return Pack(source, LandTextureBundle, () =>
        [
            ("LandPicture.jpg.json", """{ "mipmaps": true }"""u8.ToArray()), ("LandPicture.jpg", map().PaintLand()),
        ]);
        for (var i = 0; i < OverviewMap.BlocksPerSide * OverviewMap.BlocksPerSide; i++)
        {
            var block = i;
            yield return Pack(source, $"{s_sceneBundlePrefix}sub_{block:00}", () =>
            [
                ("Ground.obj", map().BuildGround(block)),
                ("Land.object", Encoding.UTF8.GetBytes($$"""
                    {
                      "layer": "SliceScene",
                      "components": { "MeshRenderer": { "mesh": "Ground.obj", "sharedMaterial": "{{s_sceneBundlePrefix}}sub_stay:Land" } }
                    }
                    """)),
            ]);
        }
    }

    private static PackageFile Pack(string source, string path, Func<IEnumerable<(string Name, byte[] Content)>> files)
    {
        path += BundleWriter.Extension;
        return new PackageFile(path, source, Fingerprints.OfFiles(source), () => BundleWriter.Write(path, files()));
    }
}
